#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"

// The plain buttons of lists and screens, by size.

// An area to press, over a picture of the screen.
class CCBScenePartsButtonInvisible : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonInvisible* create();

    engine::Button* getButtonObj() const { return m_ccbButton; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Button> m_ccbButton;
};

class CCBScenePartsButtonSmall : public CCBScenePartsButtonInvisible {
public:
    static CCBScenePartsButtonSmall* create();

    void setString(std::string_view text);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbButtonText;
};

class CCBScenePartsButtonMiddle : public CCBScenePartsButtonSmall {
public:
    static CCBScenePartsButtonMiddle* create();

    virtual engine::Button* getCCBButton() { return getButtonObj(); }
};

// An entry of the support and shop menus. In the shop it has a sign, which the screen shows, and tells how many there
// are.
class CCBScenePartsButtonBig : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonBig* create();

    void setString(std::string_view text);
    void setCapaticyCount(int count, bool visible);

    engine::Ref<engine::Sprite> m_icoStaminaMax, m_icoBoxExtension, m_icoFriendExtension, m_icoDeckExtension;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbButtonText, m_ccbCapacityCount;
    engine::Ref<engine::Node> m_ccbCapacity;
};

// Leads to the empty screen.
class CCBScenePartsToEmptyButton : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsToEmptyButton* create();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedToEmpty(engine::Object* sender, unsigned event);
};

// Keeps touches on it from what lies below.
class CCBScenePartsTouchThroughSprite : public engine::Sprite, public engine::TouchHandler {
public:
    static CCBScenePartsTouchThroughSprite* create();

    void enter() override;
    void exit() override;
    bool touchBegan(engine::Touch* touch) override;
};
