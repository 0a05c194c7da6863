/*
 * Checks the records around a battle: campaign rates, guests, results, the battles sent by the
 * server and the line-up of three teams. Much of this state is static and outlives a test, so the
 * tests begin by clearing or setting what they use. The server's battles go the whole way from
 * JSON through an object to bytes and back.
 */
#include "common/Json.h"
#include "common/ReadWriteBytes.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "records/PuzzleReward.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(DungeonSelect, CampaignsRaiseOneRate)
{
    // 100000 is the plain rate, so 150000 is half as much again and 200000 is double. Types -1 and
    // 2 leave both rates plain.
    const struct {
        int type, cards, coins;
    } cases[] = {
        {-1, 100000, 100000}, {0, 150000, 100000}, {1, 200000, 100000}, {2, 100000, 100000}, {3, 100000, 200000}};
    for (const auto& c : cases) {
        DungeonSelect::setCampaign(c.type);
        // The rates are read after this call, which brings them in line with the type just set.
        // They are static, so type 2 also shows that the raise of type 1 is taken back.
        DungeonSelect::reflectCampaignParam();
        EXPECT_EQ(c.cards, DungeonSelect::getChrDropPer) << c.type;
        EXPECT_EQ(c.coins, DungeonSelect::getCoinPer) << c.type;
    }
}

TEST(DungeonSelect, KeepsAGuestForEachTeam)
{
    DungeonSelect::clear();
    const auto guest = [](const char* id, int isFriend) {
        engine::Dictionary* result = engine::Dictionary::create();
        result->set("userId", id);
        result->set("friend", isFriend);
        result->set("friendpt", 10);
        return result;
    };
    DungeonSelect::setMatchLessGuestData(0, guest("a", 1));
    DungeonSelect::setMatchLessGuestData(1, guest("b", 0));
    // Guests have the places 0 to 2, so this one is dropped and his points are missing from the
    // total: 10 + 10 = 20.
    DungeonSelect::setMatchLessGuestData(3, guest("c", 1));
    EXPECT_EQ(nullptr, DungeonSelect::getMatchLessGuestData(2));
    EXPECT_EQ(nullptr, DungeonSelect::getMatchLessGuestData(3));
    EXPECT_EQ(20, DungeonSelect::getTotalGetFriendPtFromMatchLessGuest());
    int friends = 0;
    // Only guest a is a friend, which leaves 10 points and a count of 1.
    EXPECT_EQ(10, DungeonSelect::getTotalGetFriendPtByFriend(&friends));
    EXPECT_EQ(1, friends);
    // Guest b stands in team 1, so he is in another team for team 2 but not for team 1 itself.
    EXPECT_FALSE(DungeonSelect::isMatchLessOtherTeam(1, "b"));
    EXPECT_TRUE(DungeonSelect::isMatchLessOtherTeam(2, "b"));
    DungeonSelect::clear();
    EXPECT_EQ(nullptr, DungeonSelect::getMatchLessGuestData(0));
}

TEST(DungeonClearInfo, KeepsRecordsOfTheBattle)
{
    DungeonClearInfo::clear();
    // The first combo has to set both records, 3 then lowers the minimum and 8 raises the maximum.
    for (const int combo : {5, 3, 8})
        DungeonClearInfo::setComboCnt(combo);
    EXPECT_EQ(8, DungeonClearInfo::max_combo);
    EXPECT_EQ(3, DungeonClearInfo::min_combo);
    // Unlike combos, drops add up over the calls.
    DungeonClearInfo::addMaxDrops(3);
    DungeonClearInfo::addMaxDrops(4);
    EXPECT_EQ(7, DungeonClearInfo::max_drops);
    // One turn is clear, add, calculate, in this order; the last call takes the sum into the
    // records. A turn without damage counts and makes the minimum 0.
    for (const int damage : {70, 0}) {
        DungeonClearInfo::clearDamage();
        DungeonClearInfo::addDamage(damage);
        DungeonClearInfo::calcOneTurnDamage();
    }
    EXPECT_EQ(70, DungeonClearInfo::max_damage);
    EXPECT_EQ(0, DungeonClearInfo::min_damage);

    for (const bool lost : {true, false, true}) {
        DungeonClearInfo::getItemData.push_back(PuzzleAddItem::create());
        DungeonClearInfo::getItemData.back()->setIsLost(lost);
    }
    EXPECT_EQ(2, DungeonClearInfo::getItemLostCnt());
    DungeonClearInfo::clear();
    EXPECT_EQ(0, DungeonClearInfo::getItemLostCnt());
    // After clearing, -1 stands for no combo yet, which tells it from a combo of 0.
    EXPECT_EQ(-1, DungeonClearInfo::max_combo);
}

TEST(ServerBattle, IsReadCopiedAndStored)
{
    const auto reply = json::parse(R"({"battle_random_seed": [7, 8], "battle_count": 2, "battle": {
        "1": {"battle_pattern": "BP1", "enemy": ["EN1", "EN2"], "drop_enemy_index": 1, "drop_type": 2},
        "2": {"battle_pattern": "BP2", "enemy": ["EN1"], "drop_enemy_index": -1, "drop_type": -1,
              "new_enemy": {"1": "EN3", "2": "EN4", "4": "EN5"}}}})");
    PuzzleServerData data;
    // The reply holds no such flag; it is set by hand so that its way through the bytes can be
    // checked.
    data.setIsFlag(true);
    ASSERT_TRUE(data.parse(json::object(*reply)));
    std::string bytes;
    data.serializeWrite(&bytes);

    PuzzleServerData copy, read;
    copy.copyServerData(&data);
    copy.getBattleParams()[0]->setBattlePattern("other");
    ByteCursor cursor(bytes);
    read.serializeRead(cursor);
    // Reading must use up exactly what writing produced, or data stored behind it would be read
    // from the wrong place.
    EXPECT_TRUE(cursor.atEnd());
    EXPECT_TRUE(read.getIsFlag());
    EXPECT_THAT(read.getBattleRandomSeeds(), ElementsAre(7, 8));
    ASSERT_EQ(2, read.getBattleParams().size());
    EXPECT_EQ("BP1", read.getBattleParams()[0]->getBattlePattern());
    EXPECT_EQ(2, read.getBattleParams()[0]->getDropType());
    // new_enemy takes the place of enemy, so EN1 is gone. EN5 has the key 4, after a gap, and is
    // not taken.
    EXPECT_THAT(read.getBattleParams()[1]->getEnemyIDs(), ElementsAre("EN3", "EN4"));
    EXPECT_EQ(-1, read.getBattleParams()[1]->getDropEnemyIndex()) << "nobody drops anything";

    // A cut may fall inside a length or a text. What is read does not matter here, only that
    // reading comes back.
    for (size_t length = 0; length < bytes.size(); ++length) {
        ByteCursor cut(std::string_view(bytes).substr(0, length));
        read.serializeRead(cut); // must end
    }
}

TEST(ThreeTeams, CardsChangePlaces)
{
    MatchlessTeamsData::initMatchlessTeams();
    MatchlessTeamsData::m_currentSelectedTeamNo = 0;
    // The index runs through all teams with five places each: 7 is team 1, place 2, and 15 lies
    // just past the last place, 14.
    MatchlessTeamsData::setInvantoryIdBySameTypeIndex(0, 5);
    MatchlessTeamsData::setInvantoryIdBySameTypeIndex(7, 9);
    MatchlessTeamsData::setInvantoryIdBySameTypeIndex(15, 3);
    SaveMatchlessTeamsData before;
    MatchlessTeamsData::copyMatchlessTeamMember(&before);
    // A voice is no card, so changing it does not count as a change of members.
    MatchlessTeamsData::m_localMatchlessTeamsData.teams[1].voice = 3;
    EXPECT_FALSE(MatchlessTeamsData::isExitChangeMember(&before));

    // Card 9 already stands at 7, so the two cards swap: 9 comes to 0, and 5 goes to 7, which is
    // in team 1.
    MatchlessTeamsData::setMemberId(0, 0, 9);
    EXPECT_EQ(0, MatchlessTeamsData::existSameInventoryId(9));
    EXPECT_EQ(7, MatchlessTeamsData::existSameInventoryId(5));
    EXPECT_EQ(1, MatchlessTeamsData::getTeamIndexByInventoryId(5));
    EXPECT_TRUE(MatchlessTeamsData::isExitChangeMember(&before));
    MatchlessTeamsData::setMemberId(0, 0, 9);
    EXPECT_EQ(9, MatchlessTeamsData::getMemberId(0, 0)) << "onto itself";
    // Places end at 4. The card leaves its old place and finds no new one.
    MatchlessTeamsData::setMemberId(0, 5, 9);
    EXPECT_EQ(-1, MatchlessTeamsData::existSameInventoryId(9)) << "another place only takes the card away";

    // Team -1 comes round to the last team, so place 4 is index 2 * 5 + 4 = 14.
    MatchlessTeamsData::m_currentSelectedTeamNo = -1;
    MatchlessTeamsData::setMemberId(0, 4, 1);
    EXPECT_EQ(14, MatchlessTeamsData::existSameInventoryId(1));
    EXPECT_EQ(1, MatchlessTeamsData::getCurrentSelectedTeamData().member4);
    // -1 marks an empty place, and looking for it must not find one.
    EXPECT_EQ(-1, MatchlessTeamsData::existSameInventoryId(-1));
}
