/*
 * Declares a panel for one team and the interface through which it reports what was touched. The
 * delegater gets the panel itself with each event and asks it for the team's number and the place
 * touched, so one delegater can serve several panels. init() has to run before refresh(), because
 * it sets the number by which the guest is found.
 */
#pragma once

#include "ccb/parts/quest/CCBScenePartsQuestPanel.h"
#include "engine/ui/Button.h"

class CCBScenePartsMatchlessQuestPanel;

// The functions share one signature apart from the last, so the panel can choose among them by
// member pointer.
class CCBScenePartsMatchlessQuestPanelDelegater {
public:
    using Panel = CCBScenePartsMatchlessQuestPanel;

    virtual ~CCBScenePartsMatchlessQuestPanelDelegater() = default;
    // The panel's getSelectedCastType() says which place it was.
    virtual void matchlessQuestPanelThumbnailTapEvent(Panel* panel) = 0;
    virtual void matchlessQuestPanelThumbnailLongTapEvent(Panel* panel) = 0;
    virtual void pressedChange(Panel* panel) = 0; // with the team before it
    virtual void pressedTeamStatus(Panel* panel) = 0;
    virtual void pressedTeamSelectAll(Panel* panel) = 0;
    virtual void completedAnimationMatchlessPanel(std::string_view timeline, Panel* panel) = 0;
};

// One of the three teams on the top of their quest, with its helper and the buttons that lead to its changes.
class CCBScenePartsMatchlessQuestPanel : public QuestTeamPanel, ThumbnailSpriteDelegate {
public:
    using Delegater = CCBScenePartsMatchlessQuestPanelDelegater;
    static constexpr char CHANGE_IN[] = "SceneChangeIn", CHANGE_OUT[] = "SceneChangeOut"; // its cards go, and come

    static CCBScenePartsMatchlessQuestPanel* create();

    using Node::init;
    // The using-declaration above keeps Node's own init() callable, which this overload would
    // otherwise hide.
    void init(const SaveTeamData* team, int teamNo, Delegater* delegater);
    void refresh(const SaveTeamData* team);
    void setTouchEnable(bool on);
    int getTeamNo() const { return m_teamNo; }
    int getSelectedCastType() const { return m_selectedCastType; } // the place touched last

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    ThumbnailSprite* createEmptyPlace(int place) const override;

private:
    using Event = void (Delegater::*)(CCBScenePartsMatchlessQuestPanel*);

    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    // The button handlers ignore sender and event and pass no thumbnail, so getSelectedCastType()
    // keeps its value through a button press.
    void pressedChange(engine::Object*, unsigned) { report(&Delegater::pressedChange); }
    void pressedTeamStatus(engine::Object*, unsigned) { report(&Delegater::pressedTeamStatus); }
    void pressedTeamSelectAll(engine::Object*, unsigned) { report(&Delegater::pressedTeamSelectAll); }
    void report(Event event, const ThumbnailSprite* touched = nullptr);

    engine::Ref<engine::Button> m_ccbTeamSelectAllButton, m_ccbTeamStatusButton, m_ccbChangeButton;
    engine::Ref<engine::BitmapLabel> m_ccbLabelTeamName;

    // A plain pointer that the panel does not own; while it is null, events are dropped.
    Delegater* m_delegater = nullptr;
    // The number is -1 until init(). The cast type starts at 0, which by itself does not show that
    // a place was touched.
    int m_teamNo = -1, m_selectedCastType = 0;
    bool m_touchEnabled = true;
};
