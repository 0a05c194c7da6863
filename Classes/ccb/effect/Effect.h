#pragma once

#include "engine/node/Node.h"
#include "util/Delegating.h"

class Effect;
struct EffectStatus;

class EffectDelegate {
public:
    virtual ~EffectDelegate() = default;
    virtual void notificationEffectEnd(Effect* effect) {} // it is still in the scene
};

// A short effect of the battle: pictures, particles and layouts that a table names for each type. It leaves the scene
// by itself when the longest of them is over; taken out before, it tells nobody.
class Effect : public engine::Node, public Delegating<EffectDelegate> {
public:
    static Effect* create();

    Effect* setEffectNode(engine::Node* parent, int z, int tag, int type, engine::Point place);
    // The recovery drop that flies to the HP bar.
    Effect* setPazToTrgNode(engine::Node* parent, int z, int tag, engine::Point from, engine::Point to);
    // Only builds it. Answers its seconds, or -1 when it has no end of its own.
    float initWithType(int type, engine::Node* parent, int z, int tag, engine::Point place, engine::Point second = {},
        engine::Point third = {});

    int getType() const { return m_type; } // -1 before it is set
    void exit() override;

private:
    float addPart(const EffectStatus& status, engine::Point second, engine::Point third); // its seconds
    void attach(engine::Node*, engine::Object* part);
    void actionEnd();

    int m_type = -1;
};
