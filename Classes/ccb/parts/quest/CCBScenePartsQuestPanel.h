#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Label.h"

#include <array>

struct MasterLeaderSkillData;
struct SaveTeamData;

// The base of the panels that show a team before a quest: the leader, three members and the guest. A thumbnail's user
// data is its place, and the guest's carries its card as a CCSaveCharacterData.
class QuestTeamPanel : public ScenePart {
public:
    static constexpr int GUEST_PLACE = 5;

protected:
    static constexpr int PLACES = 4; // of the player's own cards

    void bindLayout(engine::LayoutBindings& layout) override;
    void showTeam(const SaveTeamData& team, const engine::Dictionary* guest, ThumbnailSpriteDelegate* delegate);
    virtual ThumbnailSprite* createEmptyPlace(int place) const;

    std::array<engine::Ref<engine::Node>, PLACES> m_places;
    engine::Ref<engine::Node> m_ccbNodeGuestPos;
};

// The start check that a panel is a page of.
class QuestPanelOwner : public ThumbnailSpriteDelegate {
public:
    virtual int getAreaConditions() const = 0;
    virtual void setChallengeFlag(int team, bool canStart) = 0;

    virtual void pressedChangeVo(int team) = 0;
};

// One team of the start check with the leader skills that will act. It tells its owner of a team that misses the area's
// conditions.
class CCBScenePartsQuestPanel : public QuestTeamPanel {
public:
    static CCBScenePartsQuestPanel* create();

    using Node::init;
    void init(const SaveTeamData* team, int teamIndex, QuestPanelOwner* owner);
    void initMatchless(const SaveTeamData* team, int teamIndex, QuestPanelOwner* owner); // one of three teams
    void refresh(const SaveTeamData* team, int teamIndex);

    static int makeRegion(int attributeFlags); // the first main attribute, from 0; -1 for none
    // The leader skill that the card has in the chosen quest.
    static void setLeaderSkillData(const std::string& serialId, MasterLeaderSkillData* out);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showVoice(int place);
    void showSkills(const SaveTeamData& team, const engine::Dictionary* guest);
    void pressedChangeVo(engine::Object* sender, unsigned event);

    engine::Ref<engine::TextLabel> m_ccbLabelLeaderSkillName, m_ccbLabelLeaderSkillText;
    engine::Ref<engine::TextLabel> m_ccbLabelFriendSkillName, m_ccbLabelFriendSkillText;
    std::array<engine::Ref<engine::Node>, 3> m_unitMarks; // which of three teams it is

    QuestPanelOwner* m_owner = nullptr;
    engine::Ref<engine::Sprite> m_voiceIcon;
    bool m_isMatchless = false;
    int m_teamIndex = -1;
};
