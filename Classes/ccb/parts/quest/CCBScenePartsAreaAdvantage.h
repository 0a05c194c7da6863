#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <array>

class CCBScenePartsAreaAdvantageDelegate {
public:
    virtual ~CCBScenePartsAreaAdvantageDelegate() = default;
    virtual void pressedMission(engine::Object* sender, unsigned event) = 0;
};

// A folding panel with two pictures of an area: which attributes have the advantage there, and who appears. It stays
// closed until its owner makes it alive.
class CCBScenePartsAreaAdvantage : public ScenePart, public Delegating<CCBScenePartsAreaAdvantageDelegate> {
public:
    enum State { OPENING, OPEN, CLOSED, CHANGING };

    static CCBScenePartsAreaAdvantage* create();
    // "images/advantage/L/adv_ar_10100100_l.png" of the kind "adv", the advantages; "app" is who appears.
    static std::string pictureFile(const char* kind, const std::string& areaId);

    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    void setAlive(bool alive);
    void setTouchEnable(bool on);

    void open(const std::string& areaId);
    void change(const std::string& areaId); // a closed panel remembers it for its button
    void close();
    void Idle() { m_nState = OPEN; }
    bool isClose() const { return m_nState == CLOSED; }
    int getNState() const { return m_nState; }
    void setNState(int state) { m_nState = state; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void become(State state, std::string_view timeline);
    void showPictures();
    void pressedButton(engine::Object* sender, unsigned event);
    void pressedMisson(engine::Object* sender, unsigned event);
    void changeAdv(engine::Node* sender); // in the middle of "Change"

    engine::Ref<engine::Node> m_ccbAdvNode, m_ccbAppNode;
    engine::Ref<engine::Button> m_ccbButtonObj, m_ccbMissonButtonObj;
    std::array<engine::Ref<engine::Sprite>, 3> m_ccbIcons;
    int m_nState = CLOSED;
    bool m_alive = false;
    std::string m_areaId, m_nextAreaId; // that is shown, and that was asked for last
};
