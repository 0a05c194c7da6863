#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

// Small pictures with layouts of their own. Screens place, show and hide them.

// A star of a card's rarity. Its owner shows one of the two.
class CCBRareStarObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBRareStarObj* create();

    virtual engine::Sprite* getCcbSpriteStar() const { return m_star; }
    virtual void setCcbSpriteStar(engine::Sprite* star) { m_star = star; }
    virtual engine::Sprite* getCcbSpriteStarOff() const { return m_starOff; }
    virtual void setCcbSpriteStarOff(engine::Sprite* star) { m_starOff = star; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_star, m_starOff;
};

// The arrow to the next or the previous page.
class CCBTeamArrowObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBTeamArrowObj* create();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_sprite;
};

// Points at what the tutorial wants pressed.
class CCBTutorialArrowObj : public engine::Node {
public:
    static CCBTutorialArrowObj* create();
};

class CCBReviewIconDelegate {
public:
    virtual ~CCBReviewIconDelegate() = default;
};

// The mark of the review button. It has nothing to report.
class CCBReviewIcon : public engine::Node, public Delegating<CCBReviewIconDelegate> {
public:
    static CCBReviewIcon* create();
};
