#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

#include <array>
#include <deque>

class CCBGachaObj;

class CCBGachaObjDelegate {
public:
    virtual ~CCBGachaObjDelegate() = default;
    virtual void actionEnd(CCBGachaObj* stage) = 0; // the last soul has landed
};

// The shrine of a draw. The player pulls its guardian's jaw down like a lever, and a soul leaps out for each card and
// item of GachaResultData. The doors that open before it are of this class too, without a lever.
class CCBGachaObj : public engine::Node, public engine::LayoutBound, public Delegating<CCBGachaObjDelegate> {
public:
    static constexpr int LAST_STAGE = 4;

    static CCBGachaObj* create();

    void setStageNo(int stage) { m_stageNo = stage; }
    void setTouchEnable(bool enabled) { m_touchEnabled = enabled; }
    void makeJumpSoul();
    void setArrow();
    void setNoboriFromButtonType(int type); // the flag of that gacha, if its archive has one

    // The screen's finger.
    void touchBegan() { m_isDragging = false; }
    void touchMoved(engine::Point point);
    void touchEnded();

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    static constexpr float LEVER_UP = 112, LEVER_DOWN = 64;

    bool touchCollisionChack(engine::Point point) const;
    void setTriggerPostion(engine::Point point);
    void releaseTrigger(bool released);
    void triggerStart();
    void startJumpSoul(engine::Node*);
    void jumpSoul();
    void actionEnd();

    template <int number>
    void playSE(engine::Node*);
    template <int index>
    void stertfireObj(engine::Node*);
    void stertFireParticle(engine::Node*);
    void endFireEffect(engine::Node*);

    engine::Ref<engine::Sprite> m_ccbShitaAgo, m_ccbNoboriSprite;
    engine::Ref<engine::Sprite> m_ccbSpriteBg, m_ccbSpriteBgGacha, m_ccbSpriteBgGachaBlur;
    std::array<engine::Ref<engine::Node>, 3> m_fires;
    engine::Ref<engine::Node> m_ccbParticleNode, m_fireParticle, m_arrow;

    std::deque<engine::Ref<engine::Node>> m_souls; // that are still inside
    int m_stageNo = -1;
    bool m_touchEnabled = false, m_isDragging = false, m_isTriggered = false;
    bool m_isSilentSoul = false; // the fanfare of the last stage speaks for a single one
    float m_leverHeight = LEVER_UP, m_lastTouchY = 0;
    int m_lastDirection = 0; // -1 down, 1 up
};
