/*
 * Compares the formulas for growth, experience, prices, ranks, attributes and team sums with
 * worked numbers. The fixture loads a small world into the shared master data and save data, where
 * the formulas and the card and team objects look up cards by serial ID or inventory number. Both
 * managers outlive a test, and since the fixture is built anew for each one, the same data is
 * loaded again every time.
 */
#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "save/TeamParameter.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// A world of three cards, and a player who owns them.
class Formulas : public testing::Test {
protected:
    Formulas()
    {
        // CH1 has nearly all its fields, while CH2 leaves out its main attribute, its growth types
        // and its highest attack, to show what absent fields lead to. The text "null" stands for
        // having no skill.
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"character": {
            "character_data": {
                "CH1": {"name": "ナギ", "region_1": 1, "region_2": 2, "max_level": 50, "cost": 12, "price": 30, "exp": 90,
                    "default_hp": 100, "max_hp": 1099, "hp_grow_type": 100, "default_atk": 1234, "max_atk": 1234,
                    "atk_grow_type": 150, "default_heal": 10, "max_heal": 110, "heal_grow_type": 50, "rarity": 3,
                    "grow_type": 2, "skill_id": "SK1", "leader_skill_id": "null"},
                "CH2": {"region_2": 2, "max_level": 1, "cost": 5, "default_hp": 7, "max_hp": 99, "default_atk": 1234,
                    "skill_id": "null", "leader_skill_id": "LS1"}},
            "skill_data": {"SK1": {"name": "水刃", "use_turn": 10, "max_level": 6, "skill_grow_type": 1000}},
            "leader_skill_data": {"LS1": {"name": "導き"}},
            "limit_break_data": {"CH1": {"limit_break_flag": 1, "limit_count": 4, "hp_up_value": 6}},
            "limit_break_exp_data": {"1": {"exp_table_4": 5000}}},
            "user": {"user_rank_exp": {"UR000001": {}, "UR000002": {"accumulate_exp": 10},
                "UR000003": {"accumulate_exp": 30}}}})");
        // The key of an owned card is its inventory number: "0000" is card 0.
        QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(R"({
            "player": {"totalCost": 40},
            "character": {"0000": {"serialid": "CH1", "lv": 50, "skill_lv": 4, "hpPlus": 2, "atkPlus": 3},
                "0001": {"serialid": "CH2", "lv": 1}}})");
    }
};

TEST_F(Formulas, CardsGrowFromTheirFirstToTheirLastLevelAndBeyond)
{
    // Kind 0 is hp, 2 is healing, and 3 is no kind and gives 0. With growth type 100, hp rises in
    // a straight line: level 2 has 100 + 999 / 49 = 120.4, cut to 120. Beyond level 50 each level
    // adds hp_up_value, so level 52 has 1099 + 2 * 6 = 1111. Level 0 counts as level 1.
    const struct {
        int level, kind, expected;
    } cases[] = {{0, 0, 100}, {1, 0, 100}, {2, 0, 120}, {50, 0, 1099}, {52, 0, 1111}, {50, 2, 110}, {1, 3, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(c.expected, QNCommon::calcStatusParameter("CH1", c.level, 4, c.kind)) << c.level << " " << c.kind;
    // With a highest level of 1 there is no span of levels to divide by, and the first value
    // stands.
    EXPECT_EQ(7, QNCommon::calcStatusParameter("CH2", 1, 0, 0));
    EXPECT_EQ(0, QNCommon::calcStatusParameter("CH9", 1, 0, 0));
}

TEST_F(Formulas, ExperienceCountsLevelsAndLimitBreaks)
{
    EXPECT_EQ(0, QNCommon::calcNowLvNeedTotalExp(1, 50, 3, 2, 4));
    // Without a growth type no experience is asked for, whatever the level.
    EXPECT_EQ(0, QNCommon::calcNextLvNeedTotalExp(7, 50, 3, -1, 4));
    const int last = QNCommon::calcNextLvNeedTotalExp(49, 50, 3, 2, 4);
    EXPECT_EQ(31844, last);
    // Past the last ordinary level, the limit break table adds its 5000 to the sum so far. Where
    // the table has no fitting entry, the sum stays as it was and does not fall to 0.
    EXPECT_EQ(last + 5000, QNCommon::calcNextLvNeedTotalExp(50, 50, 3, 2, 4));
    EXPECT_EQ(last, QNCommon::calcNextLvNeedTotalExp(50, 50, 9, 2, 4));
    EXPECT_EQ(last, QNCommon::calcNextLvNeedTotalExp(50, 50, 3, 2, 0)) << "the table has no row 0";

    // The need grows with the square of the level: 1000 * (4 / 5)^2 = 640. One level earlier it is
    // 1000 * (3 / 5)^2 = 360, which leaves the 280 below. The divisor is the highest level less
    // one, so a highest level of 1 must be caught.
    EXPECT_EQ(640, QNCommon::calcNextSkillLvNeedTotalExp(4, 6, 1000));
    EXPECT_EQ(0, QNCommon::calcNextSkillLvNeedTotalExp(6, 6, 1000));
    EXPECT_EQ(0, QNCommon::calcNowSkillLvNeedTotalExp(1, 1, 1000));
    EXPECT_EQ(280, QNCommon::calcNextSkillLvNeedExp(4, 6, 1000));
}

TEST_F(Formulas, MaterialsOfTheSameAttributeGiveMore)
{
    // 15 * 3 is 45. The attributes 0x21 and 0x01 share a bit, which gives half as much again:
    // 67.5, rounded up to 68. With 0x02 no bit is shared and 45 remains.
    EXPECT_EQ(68, QNCommon::calcPowerUpMaterialExp(15, 3, 0x21, 0x01));
    EXPECT_EQ(45, QNCommon::calcPowerUpMaterialExp(15, 3, 0x21, 0x02));
    EXPECT_EQ(15, QNCommon::calcPowerUpMaterialSkillExp(10, 9, 0x01, 0x41));
    EXPECT_EQ(3 * (20 * 100 + 5 * 1000), QNCommon::calcNeedPowerUpCoin(20, 5, 3));
    EXPECT_EQ(30 * 50 + 50000, QNCommon::calcSellValue(30, 50, 5));
    // Rarities outside the table, here -1 and 8, give no rings.
    for (const auto& [rarity, rings] : {std::pair(-1, 0), {2, 3}, {7, 7}, {8, 0}})
        EXPECT_EQ(rings, QNCommon::calcGetRing(rarity)) << rarity;
}

TEST_F(Formulas, RanksEndWithTheTable)
{
    // Rank 2 takes 10 points in all and rank 3 takes 30, so 29 points reach only rank 2, and a
    // million stops at the last row. Rank 3 has no next row, hence the 0 below.
    EXPECT_EQ(1, QNCommon::getNextRank(1, 9));
    EXPECT_EQ(2, QNCommon::getNextRank(1, 29));
    EXPECT_EQ(3, QNCommon::getNextRank(1, 1'000'000));
    EXPECT_EQ(0, QNCommon::getNextUserRankAccumulateExpFormRank(3));
    EXPECT_EQ(10, QNCommon::getPreUserRankAccumulateExpFormRank(3));
}

TEST_F(Formulas, AttributesAreBits)
{
    // A main attribute has one of the bits 0 to 4, and as a sub-attribute the bit five places
    // higher: 0x20 is 0x01 << 5 and so has the ID 1 too. Of the two bits in 0x03 the higher one
    // decides.
    EXPECT_EQ(2, QNCommon::getRegionIdFromRegion(0x03));
    EXPECT_EQ(1, QNCommon::getRegionIdFromRegion(0x20));
    EXPECT_EQ(0, QNCommon::getRegionIdFromRegion(0));
    EXPECT_EQ(-1, QNCommon::getUnitRegionIDFromRegionID(0));
    // A drop colour covers main and sub-attribute alike: 0x10 | 0x200.
    EXPECT_EQ(0x210, QNCommon::getRegionFromDropColor(4));
    // A negative part means none and leaves the other as it is; it must not be joined bit by bit,
    // since -1 has all bits set.
    EXPECT_EQ(0x40, QNCommon::getMixRegion(-5, 0x40));
    EXPECT_EQ(0x01, QNCommon::getMixRegion(0x01, -1));
    EXPECT_EQ(0x41, QNCommon::getMixRegion(0x01, 0x40));
    EXPECT_EQ("水/聖", QNCommon::getAttributeString(0x01 | 0x200));
    // The slash stays without a main attribute, so that a sub-attribute is not taken for one.
    EXPECT_EQ("/火", QNCommon::getAttributeString(0x40));
    EXPECT_EQ((engine::Colour{204, 51, 255}), QNCommon::getPuzzleFontColorFromRegion(0x08));
    EXPECT_EQ(engine::WHITE, QNCommon::getPuzzleFontColorFromRegion(0));
    EXPECT_THAT(QNCommon::getUnitRegionLimitArray(6), ElementsAre(true, true, false, true, false, true));
    // A number without a limit of its own shuts nothing out.
    EXPECT_THAT(QNCommon::getUnitRegionLimitArray(99), testing::Each(true));
}

TEST_F(Formulas, TiesInListsAreBrokenByFurtherTargets)
{
    const auto order = [](SortTarget target) {
        std::vector<int> targets;
        // The list is asked rank by rank until none comes back, so each target's list has to end
        // with none.
        for (int rank = 0; QNCommon::getSortTargetPriority(target, rank) != SortTarget::none; ++rank)
            targets.push_back(static_cast<int>(QNCommon::getSortTargetPriority(target, rank)));
        return targets;
    };
    EXPECT_THAT(order(SortTarget::hp), ElementsAre(3, 2, 6, 7, 9, 1));
    EXPECT_THAT(order(SortTarget::itemsFirst), ElementsAre(10, 2, 6, 7, 0, 9, 1));
    EXPECT_THAT(order(SortTarget::awakeningMaterial), ElementsAre(12, 0, 6, 9, 2, 7, 1));
    EXPECT_THAT(order(SortTarget::level), ElementsAre(9));
    // 15 is no known target; its list is empty from the start.
    EXPECT_THAT(order(SortTarget(15)), ElementsAre());
}

TEST_F(Formulas, AnOwnedCardHasItsPlusPointsAndSkill)
{
    CharacterParameter card;
    EXPECT_FALSE(card.getCharacterParameterFromInventoryId(7));
    ASSERT_TRUE(card.getCharacterParameterFromInventoryId(0));
    EXPECT_EQ("ナギ", card.getName());
    // A plus point is worth 10 hp, or 5 attack in the next line: 2 * 10 and 3 * 5.
    EXPECT_EQ(1099 + 20, card.getHp());
    EXPECT_EQ(1234 + 15, card.getAtk());
    // Each skill level after the first saves a turn: 10 - (4 - 1) = 7.
    EXPECT_EQ(7, card.getSkillTurn());
    EXPECT_EQ(640, card.getSkillNextExp());
    // The card is at its last ordinary level, so the next one already needs the limit break's
    // 5000.
    EXPECT_EQ(31844 + 5000, card.getNextExp());
    EXPECT_EQ("なし", card.getLeaderSkillText());
    EXPECT_TRUE(card.isOverBaseLvMax());
    EXPECT_EQ(4, card.getLimitBreakMax());
    EXPECT_TRUE(card.getIsLimitBreakAbleFlag());
    EXPECT_EQ(2, card.getAttributeDueToCalcSortOrder());

    // The same object is filled again, now from master data alone: there is no inventory number,
    // and nothing of the first card may remain.
    card.getCharacterParameterFromSerialId("CH2");
    EXPECT_EQ(-1, card.getInventoryId());
    EXPECT_EQ(7, card.getHp());
    EXPECT_EQ(0, card.getSkillLv());
    EXPECT_EQ(-1, card.getSkillCompositionKind());
    EXPECT_EQ("導き", card.getLeaderSkillName());
    EXPECT_EQ(1, card.getAttributeOnWayfernSpec());
    EXPECT_EQ(1, card.getAttributeDueToCalcSortOrder()) << "a card without a main attribute stands with fire";
}

TEST_F(Formulas, ATeamAddsUpItsCards)
{
    // Card 9 is not owned, and the places not named here are empty, two cases that getParameter()
    // tells apart below.
    SaveTeamData team{.leader = 0, .member2 = 1, .member4 = 9};
    TeamParameter sums;
    sums.calcTeamParameterWithGuest(&team, {.serialid = "CH2", .lv = 1});
    EXPECT_EQ(40, sums.getTotalUserCost());
    // The guest's cost counts here, but not in calcTeamCost(), which gives 12 + 5 = 17.
    EXPECT_EQ(12 + 5 + 5, sums.getTotalCost());
    EXPECT_EQ(1249, sums.getAtkGi());
    // Each share is cut to a whole number before adding: 30 % of 1249 is 374.7 and gives 374, 10 %
    // of 1234 gives 123. CH2 counts twice, as member and as guest.
    EXPECT_EQ(374 + 123 + 123, sums.getAtkGo()) << "a sub-attribute adds 30 %, or 10 % alone";
    EXPECT_EQ(1249 + 620, sums.getTotalAtk());
    EXPECT_EQ(17, sums.calcTeamCost(&team));
    // An empty place gives null, while a place with an unknown card gives an object without a
    // name. Index 5 lies past the last place.
    EXPECT_EQ(nullptr, sums.getParameter(1));
    EXPECT_EQ("", sums.getParameter(4)->getName()) << "a card that the player does not own";
    EXPECT_EQ(nullptr, sums.getParameter(5));
    EXPECT_EQ("CH2", sums.getGuestParameter()->getSerialId());
}
