#pragma once

#include "ccb/parts/card/TeamPanels.h"
#include "ccb/scene/card/CardGridScreen.h"

class CCBScenePartsPopCompStatus;

// The two ways to fill a team from the box. Both work on the shown one of the LocalTeams; the screens of other teams
// derive from them and override what is protected.

// Chooses the card for one place, after comparing it with the one that stands there.
class CCBSceneTeamSelect : public CardGridScreen {
public:
    static CCBSceneTeamSelect* create();
    CCBSceneTeamSelect();

    void pressedButtonTop(engine::Object* sender, unsigned event) override;
    void backScene() override; // also from its dialog

protected:
    using CardGridScreen::CardGridScreen;

    virtual int currentMember() const { return LocalTeams::m_selectMemberId; }
    virtual bool putMember(int inventoryId); // NO_CARD empties the place; false when that would take the leader away

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void held(ThumbnailSprite* thumbnail) override;
    void answerButton(const std::string& name) override;

private:
    engine::Ref<CCBScenePartsPopCompStatus> m_ccbScenePartsPopStatus;
    bool m_isLesson = false;
};

// Fills a whole team: each tap puts a card into the first empty place, or takes it out again. Only OK keeps the result.
class CCBSceneTeamSelectAll : public CardGridScreen, CCBScenePartsTeamMemberSelectPanelDelegater {
public:
    static CCBSceneTeamSelectAll* create();
    CCBSceneTeamSelectAll();

    CCBScenePartsTeamMemberSelectPanel* getTeamMemberSelectPanel() const { return m_ccbTeamMemberSelectPanel; }
    void backScene() override; // asks first when the team has changed

protected:
    using CardGridScreen::CardGridScreen;

    virtual SaveTeamData storedTeam() const { return LocalTeams::shownTeam(); }
    virtual bool storeTeam(); // m_team; false when it lacks a leader
    virtual int totalCost() const { return teamCost(m_team); }
    virtual int costLimit() const { return teamCostLimit(); }
    // Marks a card that is not in m_team, and answers whether it could join if there were room.
    virtual bool markOutsider(ThumbnailSprite* card, int freeCost) const;

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void answerButton(const std::string& name) override;

    SaveTeamData m_team;

private:
    void teamMemberSelectPanelThumbnailTapEvent(CCBScenePartsTeamMemberSelectPanel* panel) override;
    void teamMemberSelectPanelPressedOK(CCBScenePartsTeamMemberSelectPanel* panel) override;
    void setPlace(int place, int inventoryId);
    void refresh();

    engine::Ref<CCBScenePartsTeamMemberSelectPanel> m_ccbTeamMemberSelectPanel;
};
