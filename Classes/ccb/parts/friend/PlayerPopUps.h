#pragma once

#include "ccb/parts/card/StatusPopUp.h"

using CCBScenePartsPopFriendStatusDelegate = CCBScenePartsPopStatusDelegate;
using CCBScenePartsPopHelpStatusDelegate = CCBScenePartsPopStatusDelegate;

// The pop-up of a friend: name and id over the leader, and four buttons.
class CCBScenePartsPopFriendStatus : public CCBScenePartsPopStatus {
public:
    static CCBScenePartsPopFriendStatus* create();

    void setParameter(int inventoryId) override; // the plain name, and a mark for the highest level
    void setParameter(CharacterParameter* card, const std::string& userName, const std::string& userId);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    bool m_showsFavourite = true; // the card's own mark

private:
    engine::Ref<engine::TextLabel> m_ccbLabelUserName;
    engine::Ref<engine::BitmapLabel> m_ccbLabelUserId;
};

// The same for a helper, with three buttons whose parts its screen may change.
class CCBScenePartsPopHelpStatus : public CCBScenePartsPopFriendStatus {
public:
    static CCBScenePartsPopHelpStatus* create();
    CCBScenePartsPopHelpStatus() { m_showsFavourite = false; }

    engine::Node* getButtonTop() const { return m_frames[TOP]; }
    engine::Node* getButtonMiddle() const { return m_frames[MIDDLE]; }
    engine::Node* getButtonBottom() const { return m_frames[BOTTOM]; }
    engine::Button* getControlButtonTop() const { return m_buttons[TOP]; }
    engine::Button* getControlButtonMiddle() const { return m_buttons[MIDDLE]; }
    engine::Button* getControlButtonBottom() const { return m_buttons[BOTTOM]; }
    engine::BitmapLabel* getLabelTopButton() const { return m_captions[TOP]; }
    engine::BitmapLabel* getLabelMiddleButton() const { return m_captions[MIDDLE]; }
    engine::BitmapLabel* getLabelBottomButton() const { return m_captions[BOTTOM]; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Node>, PLACES> m_frames; // each holds a button and its caption
};
