#pragma once

#include "engine/layout/LayoutBindings.h"
#include "util/Delegating.h"

class CCBGuerrillaInfo;

class CCBGuerrillaInfoDelegate {
public:
    virtual ~CCBGuerrillaInfoDelegate() = default;
    virtual void pressedGuerrilla(CCBGuerrillaInfo* banner) = 0;
};

// The banner on the world map that tells of a quest which is open for a short time.
class CCBGuerrillaInfo : public engine::Node, public engine::LayoutBound, public Delegating<CCBGuerrillaInfoDelegate> {
public:
    static CCBGuerrillaInfo* create();

    void setAlive(bool alive); // shows or hides the node that holds it

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedGuerrilla(engine::Object* sender, unsigned event);
};
