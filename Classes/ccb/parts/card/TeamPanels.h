#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/ScenePart.h"
#include "ccb/scene/card/LocalTeams.h"
#include "engine/ui/Button.h"

class TeamParameter;

// One team in full: its cards, cost and sums, a chart of them and the leader's skill. Thumbnails carry their place in
// the team as user data.
class CCBScenePartsTeamPanel : public ScenePart {
public:
    static CCBScenePartsTeamPanel* create();
    static CCBScenePartsTeamPanel* createFromFile(); // null when the layout is missing

    using ScenePart::init;
    // One of three teams shows its badge, and the cost of all three.
    void init(const SaveTeamData& team, int index, ThumbnailSpriteDelegate* delegate, bool isThreeTeam = false);
    void refresh(const SaveTeamData& team, int index);
    engine::Node* getPlaceNode(int place) const { return m_places.at(place).thumbnailPos; }
    engine::Sprite* getCcbSpriteTeamPanel() const { return m_ccbSpriteTeamPanel; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    static constexpr int AXES = 6;
    struct Place {
        engine::Ref<engine::Node> thumbnailPos;
        engine::Ref<engine::BitmapLabel> level, cost;
    };
    struct Axis {
        engine::Ref<engine::Node> end;
        engine::Ref<engine::BitmapLabel> sum;
    };

    void showPlace(int place, CharacterParameter* card);
    void showChart(const TeamParameter& sums);
    void showLeaderSkill(CharacterParameter* leader);

    std::array<Place, SHOWN_PLACES> m_places;
    std::array<Axis, AXES> m_axes;
    std::array<engine::Ref<engine::Node>, 3> m_unitBadges;
    engine::Ref<engine::Node> m_ccbNodeChartCenter;
    engine::Ref<engine::BitmapLabel> m_ccbLabelTotalCost, m_ccbLabelTotalHp, m_ccbLabelPage;
    engine::Ref<engine::TextLabel> m_ccbLabelSkillName, m_ccbLabelSkillText;
    engine::Ref<engine::Sprite> m_ccbSpriteTeamPanel;

    ThumbnailSpriteDelegate* m_thumbnailDelegate = nullptr;
    bool m_isMatchlessTeamPanel = false;
};

class CCBScenePartsTeamMemberSelectPanel;

class CCBScenePartsTeamMemberSelectPanelDelegater {
public:
    virtual ~CCBScenePartsTeamMemberSelectPanelDelegater() = default;
    // Also for a long tap. The panel's getSelectedCastType() says which place it was.
    virtual void teamMemberSelectPanelThumbnailTapEvent(CCBScenePartsTeamMemberSelectPanel* panel) = 0;
    virtual void teamMemberSelectPanelPressedOK(CCBScenePartsTeamMemberSelectPanel* panel) = 0;
};

// The team that is being filled from a grid: its four places, of which the next to be filled is marked, and its cost.
class CCBScenePartsTeamMemberSelectPanel : public ScenePart, ThumbnailSpriteDelegate {
public:
    static CCBScenePartsTeamMemberSelectPanel* create();

    void setDelegater(CCBScenePartsTeamMemberSelectPanelDelegater* delegater) { m_delegater = delegater; }
    void refresh(const SaveTeamData& team, int cost, int limit);
    void setTouchEnable(bool on);
    int getSelectedCastType() const { return m_selectedCastType; } // the place tapped last

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void pressedOK(engine::Object* sender, unsigned event);

    std::array<engine::Ref<engine::Node>, SHOWN_PLACES> m_places;
    engine::Ref<engine::BitmapLabel> m_ccbLabelTotalCost;
    engine::Ref<engine::Button> m_okButton;

    CCBScenePartsTeamMemberSelectPanelDelegater* m_delegater = nullptr;
    int m_selectedCastType = -1;
    bool m_isTouchEnable = false;
};
