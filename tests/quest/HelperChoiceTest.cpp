/*
 * Tests the two screens before a battle: the choice of a helper and the start check of the team.
 * The helper tests fill FriendHelpList::guestList by hand, open the screen through a play script
 * and read the rows back as texts, so that order and selection can be compared exactly. The choice
 * travels on in DungeonSelect, which the start check and its panel read in turn. Much of this
 * state is static and outlives a screen, so a test sets what it depends on before opening one.
 */
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/parts/friend/CCBScenePartsListFriendList.h"
#include "ccb/parts/quest/CCBScenePartsQuestPanel.h"
#include "ccb/scene/quest/CCBSceneQuestFriendHelp.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "engine/layout/LayoutReader.h"
#include "framework/QNMasterDataManager.h"
#include "records/FriendList.h"
#include "tests/quest/SettingOut.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

class HelperChoice : public SettingOut {
public:
    // The sort order is static and would otherwise carry over from the test before.
    HelperChoice() { CCBSceneQuestFriendHelp::keepSortTarget = SortTargetButtonList::favourite; }

    // As if the server had just sent them: named by their place, each stronger than the one before.
    static void offer(int friends, int guests)
    {
        // Friends take the first places and guests the rest. All leaders are copies of the
        // player's own card 0 and differ only in level, from 1 upwards, so a higher number in the
        // name also means more HP. The help stays open for 7000 seconds from now.
        FriendHelpList::guestList.clear();
        SaveCharacterData leader;
        save().getCharacterDataFromInventoryId(0, &leader);
        for (int i = 0; i < friends + guests; ++i) {
            leader.lv = i + 1;
            FriendHelpList::guestList.push_back({.userId = std::to_string(i),
                .name = "人" + std::to_string(i),
                .friendType = i < friends,
                .leader = leader,
                .finishTime = QNCommon::getServerClock() + 7000,
                .point = 5});
        }
        // Marks the list as fresh; with an old time the screen would ask the server and replace
        // these helpers.
        FriendListManager::lastReloadTime = QNCommon::getServerClock();
    }
    static std::vector<std::string> names() // from the top
    {
        // The screen shows other texts too, and only the offered names begin with this character.
        std::vector<std::string> names = finder::texts();
        std::erase_if(names, [](const std::string& text) { return !text.starts_with("人"); });
        return names;
    }
};

TEST_F(HelperChoice, OffersFriendsWhoseHelpIsOpenAndFiveGuestsAndAsksTheServerOnlyWhenTheyAreTooFewOrTooOld)
{
    const auto loads = watch("load/userfriendlist");
    // Helpers 0 and 1 are friends, 2 to 9 guests. Friend 0 has run out and is missing, friend 1
    // comes first although he is the weakest, and of the guests the first five in the list, 2 to
    // 6, follow with the strongest on top. Guests 7 to 9 are left out in spite of their higher
    // levels.
    offer(2, 8);
    FriendHelpList::guestList[0].finishTime = QNCommon::getServerClock() - 1;
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp"));
    EXPECT_THAT(names(), ElementsAre("人1", "人6", "人5", "人4", "人3", "人2"));
    EXPECT_TRUE(loads->empty());

    // Four guests are one too few, which costs a request although the list is fresh. Then 3601
    // seconds of age, just over an hour, cost the second.
    offer(3, 4);
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp"));
    EXPECT_EQ(1, loads->size());
    FriendListManager::lastReloadTime -= 3601;
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp"));
    EXPECT_EQ(2, loads->size());
}

TEST_F(HelperChoice, ARowCountsTheUnitThatHasBegunAsLeftButNotAsPassed)
{
    ASSERT_TRUE(play("open CCBSceneQuestStartCheck"));
    CCBScenePartsButtonFriend* const row = CCBScenePartsButtonFriend::readObjFile();
    // The row has to hang under the screen's root, because finder::named() looks for its labels
    // there.
    finder::screenRoot()->addChild(row);
    const auto text = [](const char* member) { return as<BitmapLabel>(finder::named(member))->text(); };
    const struct {
        int seconds;
        const char *left, *passed;
    } cases[] = {{-5, "0分", "0分前"}, {0, "0分", "0分前"}, {59, "1分", "0分前"}, {3599, "60分", "59分前"},
        {3600, "2時間", "1時間前"}, {86399, "24時間", "23時間前"}, {86400, "2日", "1日前"}};
    // Time left is the number of whole units plus one: 59 seconds give 1分, and 3600 seconds give 1
    // + 1 = 2時間. Time passed is the whole units alone: 3599 seconds give 59分前 and 86400 give 1日前.
    // Zero and negative spans show 0 for both.
    for (const auto& c : cases) {
        row->setFinishTime(QNCommon::getServerClock() + c.seconds);
        row->setLastPlayTime(QNCommon::getServerClock() - c.seconds);
        EXPECT_EQ(c.left, text("m_ccbTime") + text("m_ccbTimeLabelRight"));
        EXPECT_EQ(c.passed, text("m_ccbLastPlayTime") + text("m_ccbLastPlayTimeLabelRight"));
    }
}

TEST_F(HelperChoice, SortsByStepsOrByItsDialogAndARowStillMeansItsPlayer)
{
    // One friend and five guests. The first press moves the order one step on from favourite, to
    // rarity.
    offer(1, 5);
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp\n tap pressedSoat:\n wait text \"レアリティ\""));
    // With 1 the same button opens a dialog instead of stepping on. The back after it closes the
    // dialog only, so the helper screen must still be there. Sorted by HP, friend 0 falls to the
    // bottom: this order gives friends no precedence.
    save().getSaveOptionData()->listArrangement = 1;
    ASSERT_TRUE(play("tap pressedSoat:\n tap dialog_sort_hp\n back\n wait 1\n expect screen CCBSceneQuestFriendHelp"));
    save().getSaveOptionData()->listArrangement = 0;
    EXPECT_THAT(names(), ElementsAre("人5", "人4", "人3", "人2", "人1", "人0"));

    // The finger travels 60 points, which must count as scrolling and not as a tap on the row
    // under it. Afterwards 人3 is chosen from the third row, while his place in guestList is the
    // fourth; the id "3" at the end shows that the row kept its record through the sorting and the
    // visit to the status screen.
    ASSERT_TRUE(play("drag 200 200 200 260 0.3\n wait 1"));
    EXPECT_FALSE(finder::named("pressedButtonTop:")) << "a drag chooses nobody";
    ASSERT_TRUE(play("tap \"人3\"\n wait 0.3\n tap pressedButtonMiddle:\n wait screen CCBSceneStatus\n wait 1\n back\n"
                     "tap pressedButtonTop:\n wait screen CCBSceneQuestStartCheck"));
    EXPECT_EQ("3", DungeonSelect::geustData->text("userId"));
}

TEST_F(HelperChoice, TheReloadButtonRestsAfterItsUse)
{
    const auto loads = watch("load/userfriendlist");
    // Five guests are just enough for the screen to open without a request, so both loads counted
    // below come from the button.
    offer(0, 5);
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp\n tap pressedReloadButton:\n wait 2"));
    const Control* const button = as<Control>(finder::named("_reloadButton"));
    // A button that cannot be found counts as resting too.
    EXPECT_TRUE(!button || !button->isEnabled());
    ASSERT_TRUE(play("wait 9\n tap pressedReloadButton:\n wait 1"));
    EXPECT_EQ(2, loads->size());
}

TEST_F(HelperChoice, ForOneOfThreeTeamsLeavesOutTheOthersHelpersAndEndsWithTheScreen)
{
    // Six guests, of whom number 2 already helps team 0. Team 1 is therefore offered the other
    // five, and its choice goes into its own slot while geustData stays empty.
    offer(0, 6);
    DungeonSelect::setMatchLessGuestData(0, QNCommon::convertGuestUserData(FriendHelpList::guestList[2]));
    CCBSceneQuestFriendHelp::setMatchLessState(1);
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp"));
    EXPECT_THAT(names(), ElementsAre("人5", "人4", "人3", "人1", "人0"));
    ASSERT_TRUE(play("tap \"人4\"\n wait 0.3\n tap pressedButtonTop:"));
    EXPECT_EQ("4", DungeonSelect::getMatchLessGuestData(1)->text("userId"));
    EXPECT_FALSE(DungeonSelect::geustData);
    ASSERT_TRUE(play("open CCBSceneQuest"));
    EXPECT_FALSE(CCBSceneQuestFriendHelp::g_bMatchLessFlag);
}

TEST_F(HelperChoice, InTheTutorialTheNavigatorSpeaksAndOnlyTheWayOnWorks)
{
    changePlayer(&SavePlayerData::tutorial, 40);
    // The taps by position and the back must all come to nothing, which the expected screen at the
    // end confirms.
    ASSERT_TRUE(play("open CCBSceneQuestFriendHelp\n wait 1\n tap tutorialButton\n wait 1\n"
                     "tap 30 403\n tap 27 27\n back\n wait 1\n expect screen CCBSceneQuestFriendHelp"));
    // On the start check, too, the taps, the drag and the waits come before the one press that may
    // work. If one of them led elsewhere, the script would not find its way to the story.
    ASSERT_TRUE(play(std::string(CHOOSE_HELPER)
                     + "wait screen CCBSceneQuestStartCheck\n wait 1\n tap 30 403\n tap 27 27\n"
                       "tap 260 302\n drag 280 200 40 200 0.3\n wait 1\n tap pressedChallenge:\n"
                       "wait screen CCBSceneQuestStartAreaStory"));
}

TEST_F(HelperChoice, TheFriendListFollowsItsRecords)
{
    // Three rows of 60 and 134 around them make a height of 314. Sorted by HP, record 2 is the
    // strongest and moves to 60 * 3 + 48 = 228. Its tag and its leader's userData are still 2, so
    // both name the record and not the place in the list.
    offer(3, 0);
    FriendList::friendlist = FriendHelpList::guestList;
    CCBScenePartsListFriendList* const list = CCBScenePartsListFriendList::create();
    list->reloadContainer();
    EXPECT_EQ(60 * 3 + 134, list->contentSize().height);
    list->sortList(SortTargetButtonList::hp);
    EXPECT_EQ(60 * 3 + 48, list->getButtonTag(2)->y());
    EXPECT_EQ(2, list->getButtonTag(2)->getLeader()->userData());
    // An empty list removes its old rows as well, down to the last child.
    FriendList::friendlist.clear();
    list->reloadContainer();
    EXPECT_EQ(0, list->childCount());
}

// ---- The start check

using StartCheck = SettingOut;

TEST_F(StartCheck, TurnsOnAndOnAndSetsOutWithTheShownTeamAndItsVoice)
{
    const auto changes = watch("box/changeparty");
    // The last slot lies one step back from the first, so a single drag to the right reaches it
    // only if the teams go round in a circle.
    const int last = save().getTeamCount() - 1;
    // The voice is a place in the team. Only places 0 and 1 are filled here, so 3 points at nobody
    // and opening the screen sets it to 0.
    const SaveTeamData team{.leader = 1, .member1 = 2, .voice = 3};
    save().setTeamDataFromSlotId(last, &team);
    ASSERT_TRUE(play("open CCBSceneQuestStartCheck"));
    SaveTeamData repaired;
    save().getTeamDataFromSlotId(last, &repaired);
    EXPECT_EQ(0, repaired.voice) << "nobody stands at that place";

    ASSERT_TRUE(play("drag 40 200 280 200 0.3\n wait 1\n hold 50 263 0.6\n wait screen CCBSceneStatus\n wait 1\n back\n"
                     "wait 1\n tap 260 302\n wait 1\n tap 108 228\n back\n wait 1\n tap pressedChallenge:\n"
                     "wait screen CCBSceneQuestStartAreaStory"));
    // Turning to another team and changing its voice send nothing by themselves. Both go out in
    // one request when the player sets out, with voice 1 instead of the repaired 0.
    ASSERT_EQ(1, changes->size());
    const std::string slot = QNSaveDataManager::keyOf(last);
    EXPECT_EQ(slot, json::text(changes->front(), "select_party"));
    EXPECT_EQ(1, json::integer(json::object(json::object(changes->front(), "changeparty"), slot), "voice"));
    EXPECT_EQ(last, player().teamSlot);
}

TEST_F(StartCheck, KeepsATeamWithoutALeaderAtHome)
{
    // Slot 1 gets a team without a leader. The player turns to it and is turned away, and since he
    // never sets out, the stored slot stays 0.
    const SaveTeamData nobody;
    save().setTeamDataFromSlotId(1, &nobody);
    ASSERT_TRUE(play("open CCBSceneQuestStartCheck\n tap pressedNextTeam:\n wait 1\n tap pressedChallenge:\n"
                     "tap openDialogBadChallenge\n wait 0.5\n back\n wait screen CCBSceneQuestFriendHelp"));
    EXPECT_EQ(0, player().teamSlot);
}

TEST_F(StartCheck, APanelCountsTheAttributesOfTheTeamAndItsGuest)
{
    // Stands in for the screen that owns the panel and keeps its verdict. The flag starts as true,
    // so a panel that raises no objection counts as ready to start.
    struct Owner : QuestPanelOwner {
        int conditions = 0;
        bool canStart = true;
        int getAreaConditions() const override { return conditions; }
        void setChallengeFlag(int, bool flag) override { canStart = flag; }
        void pressedChangeVo(int) override {}
        void thumbnailTapEvent(ThumbnailSprite*, Touch*) override {}
        void thumbnailLongTapEvent(ThumbnailSprite*, Touch*) override {}
    };
    // A new player's first five cards are of five attributes.
    const struct {
        int conditions, members, guest;
        bool canStart;
    } cases[] = {{16, 1, 0, false}, {16, 1, 1, true}, {17, 2, 1, false}, {17, 2, 4, true}, {18, 3, 0, false},
        {18, 4, 0, true}, {3, 4, 0, false}, {3, 4, 4, true}, {3, 5, 0, true}, {2, 1, 0, true}};
    // A team of n members holds cards 0 to n - 1, hence n attributes, and the guest adds one only
    // if his card is not among them. Under condition 17, cards 0 and 1 with guest 1 make two
    // attributes and fail, while guest 4 makes three and passes. The rows for 16 turn at two
    // attributes, those for 18 at four and those for 3 at five.
    for (const auto& c : cases) {
        SaveTeamData team;
        for (int place = 0; place < c.members; ++place)
            team.*TEAM_PLACES[place] = place;
        GuestUserData guest;
        save().getCharacterDataFromInventoryId(c.guest, &guest.leader);
        // The panel is given only the team; it finds the guest through this static.
        DungeonSelect::geustData = QNCommon::convertGuestUserData(guest);
        Owner owner;
        owner.conditions = c.conditions;
        as<CCBScenePartsQuestPanel>(LayoutReader::read("interface/sceneparts/CCBScenePartsQuestPanel.ccbi"))
            ->init(&team, 0, &owner);
        EXPECT_EQ(c.canStart, owner.canStart) << c.conditions << " with " << c.members << " and card " << c.guest;
    }
}

TEST_F(StartCheck, TellsAnAreasRuleAndKeepsATeamThatBreaksItAtHome)
{
    // The area asks for three attributes. A leader alone with his guest has two at most, so slot 1
    // is held back, and turning back to slot 0 lets the player go.
    choose("QS1900001", "AR19000200");
    const SaveTeamData alone{.leader = 0};
    save().setTeamDataFromSlotId(1, &alone);
    EXPECT_TRUE(
        play("open CCBSceneQuestStartCheck\n wait text 3属性以上の部隊で進軍できます\n tap pressedNextTeam:\n wait 1\n"
             "tap pressedChallenge:\n tap openDialogBadChallenge\n wait 0.5\n tap pressedPrevTeam:\n wait 1\n"
             "tap pressedChallenge:\n wait screen CCBSceneQuestStartAreaStory"));
}

TEST_F(StartCheck, ShowsTheLeaderSkillThatActsInTheBattle)
{
    // A skill may change its name with the place: the first two do so only at home, the third
    // becomes a different one in each area, and the fourth becomes the same one in both.
    const struct {
        const char *own, *elsewhere, *atHome;
    } cases[] = {{"里帰り", "里帰り", "里の大歓迎"}, {"実家の味", "実家の味", "実家の大盛り"},
        {"風まかせ", "追い風", "弓の手ほどき"}, {"見よう見まね", "朝稽古", "朝稽古"}};
    const QNMasterDataManager* const master = QNMasterDataManager::sharedMasterDataManager();
    for (const auto& c : cases) {
        // Finds some card that leads with the wanted skill, so the table needs no card ids. A card
        // without a leader skill gives null and is passed over.
        const auto leadsWithIt = [&](const auto& entry) {
            const auto* const skill = master->findLeaderSkill(master->findCharacter(entry.first)->leader_skill_id);
            return skill && skill->name == c.own;
        };
        const auto card = std::ranges::find_if(master->getCharacterDatas(), leadsWithIt);
        ASSERT_NE(master->getCharacterDatas().end(), card) << c.own;
        const auto shownIn = [&](const char* quest, const char* area) {
            const std::string& own = master->findCharacter(card->first)->leader_skill_id;
            MasterLeaderDataForSpecificQuest inQuest, inArea;
            master->getLeaderSkillForSpecificQuest(own, quest, &inQuest);
            master->getLeaderSkillForSpecificQuest(own, area, &inArea);
            EXPECT_EQ(inQuest.value_2, inArea.value_2) << "the battle asks by the area";
            // setLeaderSkillData() is not told the place, so the area has to be chosen before the
            // call.
            choose(quest, area);
            MasterLeaderSkillData shown;
            CCBScenePartsQuestPanel::setLeaderSkillData(card->first, &shown);
            return shown.name;
        };
        EXPECT_EQ(c.elsewhere, shownIn("QS1010001", "AR10100100"));
        EXPECT_EQ(c.atHome, shownIn("SQ4210001", "SA42100200"));
    }
}
