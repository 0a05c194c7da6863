/*
 * Shows a team and its guest before a quest, with the leader skills that will act. QuestTeamPanel
 * places the thumbnails; CCBScenePartsQuestPanel adds the voice icon, the skill texts and the
 * check of the area's conditions. Everything passes through refresh(), which init() calls once the
 * owner is stored. The guest and the quest's id come from the static data of DungeonSelect, so
 * these have to be set before a refresh.
 */
#include "ccb/parts/quest/CCBScenePartsQuestPanel.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/card/CardLabels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "protocol/Quests.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "records/DungeonSelect.h"
#include "save/CCSaveCharacterData.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

#include <bit>
#include <set>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsQuestPanel);

// Without a guest, or for a guest without a leader, this gives a default card, so callers can pass
// null.
static SaveCharacterData guestCard(const Dictionary* guest)
{
    const Dictionary* const leader = guest ? guest->dictionary("leader") : nullptr;
    return leader ? QNCommon::leaderCard(*leader) : SaveCharacterData();
}

// ---- The row of cards

void QuestTeamPanel::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbNodeLeaderPos", m_places[0]);
    // Place 0 is the leader, so the numbers in the members' names, 1 to 3, are their places as
    // well.
    for (int place = 1; place < PLACES; ++place)
        layout.member("_ccbNodeMember" + std::to_string(place) + "Pos", m_places[place]);
    layout.member("_ccbNodeGuestPos", m_ccbNodeGuestPos);
}

ThumbnailSprite* QuestTeamPanel::createEmptyPlace(int) const
{
    return ThumbnailSprite::createWithEmptyFile();
}

void QuestTeamPanel::showTeam(const SaveTeamData& team, const Dictionary* guest, ThumbnailSpriteDelegate* delegate)
{
    static constexpr float SCALE = 0.78f;

    const auto show = [&](Node* holder, int place, ThumbnailSprite* card) {
        // A place without a card still gets a thumbnail, which can be pressed to fill it. A
        // subclass can return null from createEmptyPlace(), and then the holder is given none.
        ThumbnailSprite* const thumbnail = card ? card : createEmptyPlace(place);
        if (thumbnail) {
            thumbnail->setScale(SCALE);
            thumbnail->setDelegate(delegate);
            thumbnail->setUserData(place);
        }
        showThumbnail(holder, thumbnail);
    };
    // One index serves TEAM_PLACES and m_places, so both have to list the leader and the members
    // in the same order.
    for (int place = 0; place < PLACES; ++place) {
        CharacterParameter card;
        const bool isFilled = card.getCharacterParameterFromInventoryId(team.*TEAM_PLACES[place]);
        show(m_places[place], place, isFilled ? ThumbnailSprite::createWithCharacterParameter(&card) : nullptr);
    }
    // The record goes along with the guest's thumbnail, because the guest's card comes from the
    // guest data and not from an inventory id.
    CCSaveCharacterData* const record = CCSaveCharacterData::create(guestCard(guest));
    CharacterParameter card;
    const bool hasGuest = guest && card.getCharacterParameterFromSaveData(record->data);
    show(m_ccbNodeGuestPos, GUEST_PLACE,
        hasGuest ? ThumbnailSprite::createWithCharacterParameter(&card, record) : nullptr);
}

// ---- The page of the start check

void CCBScenePartsQuestPanel::bindLayout(LayoutBindings& layout)
{
    QuestTeamPanel::bindLayout(layout);
    layout.member("_ccbLabelLeaderSkillName", m_ccbLabelLeaderSkillName);
    layout.member("_ccbLabelLeaderSkillText", m_ccbLabelLeaderSkillText);
    layout.member("_ccbLabelFriendSkillName", m_ccbLabelFriendSkillName);
    layout.member("_ccbLabelFriendSkillText", m_ccbLabelFriendSkillText);
    layout.member("_ccbFirstUnit", m_unitMarks[0]);
    layout.member("_ccbSecondUnit", m_unitMarks[1]);
    layout.member("_ccbThirdUnit", m_unitMarks[2]);
    layout.control("pressedChangeVo:", &CCBScenePartsQuestPanel::pressedChangeVo);
}

void CCBScenePartsQuestPanel::init(const SaveTeamData* team, int teamIndex, QuestPanelOwner* owner)
{
    // The owner comes first: refresh() makes it the delegate of the thumbnails and asks it for the
    // area's conditions.
    m_owner = owner;
    refresh(team, teamIndex);
}

void CCBScenePartsQuestPanel::initMatchless(const SaveTeamData* team, int teamIndex, QuestPanelOwner* owner)
{
    // Has to be set before init(), since refresh() picks the guest and the unit mark by it.
    // Nothing resets it, so the panel stays matchless from here on.
    m_isMatchless = true;
    init(team, teamIndex, owner);
}

int CCBScenePartsQuestPanel::makeRegion(int attributeFlags)
{
    const unsigned main = QNCommon::getMainAttribute(attributeFlags);
    // The number of the lowest set bit: a mask of 4 (binary 100) gives 2. Zero is caught apart,
    // since countr_zero() would return the full width, 32, for it.
    return main ? std::countr_zero(main) : -1;
}

// Some areas ask for so many different attributes among all cards, the guest's too.
static bool meetsConditions(int conditions, const SaveTeamData& team, const Dictionary* guest)
{
    // A set, so that an attribute counts once however many cards have it. Cards of 0, 0, 0 and 2
    // with a guest of 1 make three.
    std::set<int> attributes;
    const auto count = [&](const SaveCharacterData& card) {
        if (const auto* const kind = findMasterCard(card.serialid))
            attributes.insert(CCBScenePartsQuestPanel::makeRegion(kind->region));
    };
    for (const auto place : TEAM_PLACES)
        count(storedCard(team.*place));
    count(guestCard(guest));
    // The -1 of makeRegion() marks a card without a main attribute and must not count as one: {-1,
    // 0, 2} makes two.
    attributes.erase(-1);
    return attributes.size() >= attributesNeeded(conditions);
}

void CCBScenePartsQuestPanel::refresh(const SaveTeamData* team, int teamIndex)
{
    m_teamIndex = teamIndex;
    // Wraps the index around three teams. The 3 is added because -1 % 3 is -1 in C++: index -1
    // gives 2, and 3 gives 0.
    const int unit = (teamIndex + 3) % 3;
    const Dictionary* const guest =
        m_isMatchless ? DungeonSelect::getMatchLessGuestData(unit) : DungeonSelect::geustData.get();
    showTeam(*team, guest, m_owner);
    // A team without a leader gets no voice icon, whatever its voice field says.
    showVoice(team->leader < 0 ? -1 : team->voice);
    showSkills(*team, guest);
    for (int mark = 0; mark < std::ssize(m_unitMarks); ++mark)
        showNode(m_unitMarks[mark], m_isMatchless && mark == unit);
    // This only withdraws the permission to start. A team that meets the conditions again is not
    // reported, so the owner has to set the flag back itself. It gets the team index as passed in,
    // not the wrapped unit.
    if (m_owner && !meetsConditions(m_owner->getAreaConditions(), *team, guest))
        m_owner->setChallengeFlag(teamIndex, false);
}

void CCBScenePartsQuestPanel::showVoice(int place)
{
    // The old icon is removed before the member is overwritten; otherwise it would stay on its
    // former place and the team would show two voices.
    if (m_voiceIcon)
        m_voiceIcon->removeFromParent();
    m_voiceIcon = Sprite::create("images/parts/icon_voice.png");
    if (!m_voiceIcon || place < 0 || place >= PLACES || !m_places[place])
        return;
    m_voiceIcon->setPosition(15, 15);
    m_places[place]->addChild(m_voiceIcon, 2);
}

void CCBScenePartsQuestPanel::setLeaderSkillData(const std::string& serialId, MasterLeaderSkillData* out)
{
    const MasterCharacterData* const card = master().findCharacter(serialId);
    // An unknown card and a card without a leader skill end alike, with SKILL_NONE_TEXT as both
    // name and text.
    if (!card || !master().getLeaderSkillData(card->leader_skill_id, out)) {
        out->name = out->text = SKILL_NONE_TEXT;
        return;
    }
    // The panel speaks of the whole quest, the battle of its area. The world has a row for each of them.
    MasterLeaderDataForSpecificQuest here;
    master().getLeaderSkillForSpecificQuest(card->leader_skill_id, DungeonSelect::questId, &here);
    const bool isReplaced = QNCommon::isLeaderSkill(here.value_2);
    // The id is taken by value on purpose: it can be out->skill_id, a field of the very struct
    // that the lookup fills.
    const auto become = [&](std::string id) { master().getLeaderSkillData(id, out); };
    if (isReplaced && (out->kind == LeaderSkill::RAISE_ATTACK_BY_AREA || out->kind == LeaderSkill::RAISE_HP_BY_AREA))
        become(here.value_2);
    // With a row for this quest its skill stands in; without one the skill's own skill_id does.
    if (out->kind == LeaderSkill::STAND_IN_BY_AREA)
        become(isReplaced ? here.value_2 : out->skill_id);
    if (out->kind == LeaderSkill::STAND_IN)
        become(out->skill_id);
}

static void showSkill(const SaveCharacterData& card, Label* name, Label* text)
{
    MasterLeaderSkillData skill;
    if (card.serialid != NO_ID)
        CCBScenePartsQuestPanel::setLeaderSkillData(card.serialid, &skill);
    showText(name, skill.name);
    // The name already says that there is no skill, so the text stays empty instead of repeating
    // it.
    showText(text, skill.text == SKILL_NONE_TEXT ? "" : skill.text);
}

void CCBScenePartsQuestPanel::showSkills(const SaveTeamData& team, const Dictionary* guest)
{
    showSkill(storedCard(team.leader), m_ccbLabelLeaderSkillName, m_ccbLabelLeaderSkillText);
    // Only a guest who is a friend brings a leader skill. No guest at all also goes this way, with
    // a default card; for a guest who is no friend the message below says that the skill won't
    // act.
    if (!guest || guest->integer("friend") != 0) {
        showSkill(guestCard(guest), m_ccbLabelFriendSkillName, m_ccbLabelFriendSkillText);
        return;
    }
    showText(m_ccbLabelFriendSkillName, "ゲストのリーダースキルは発動しません。");
    showText(m_ccbLabelFriendSkillText, "");
}

void CCBScenePartsQuestPanel::pressedChangeVo(Object*, unsigned)
{
    playSe(SE_TAP);
    if (m_owner)
        m_owner->pressedChangeVo(m_teamIndex);
}
