// The packed world, as the game looks things up in it.
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"
#include "puzzle/enemyskill/EnemySkill.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "puzzle/skill/ActiveSkill.h"
#include "tests/phone/Shipped.h"

#include <gmock/gmock.h>
#include <set>

namespace {

// Checks that the packed world holds together when read through the master data manager. The tests
// start from whole tables, or from ids written into them, and follow what the rows name: a card to
// its skills and recipe, an area to its quest, patterns, enemies and drops. The world is loaded
// once for the suite and shared through a const manager, so the tests can run in any order. Where
// the battle code knows certain skill kinds, the data is held against them.
class World : public testing::Test {
protected:
    static void SetUpTestSuite() { loadShippedWorld(); }

    const QNMasterDataManager& master = *QNMasterDataManager::sharedMasterDataManager();
};

}

TEST_F(World, CardsGrowAndHaveWhatTheyName)
{
    EXPECT_GE(master.getCharacterDataSize(), 60);
    // Filled by the loop and read after it, where attributes 1, 2, 4, 8 and 16 each need a card of
    // rarity 0 and one of rarity 4.
    std::set<std::pair<int, int>> kinds; // attribute and rarity
    for (const auto& [id, row] : master.getCharacterDatas()) {
        MasterCharacterData card;
        ASSERT_TRUE(master.getCharacterData(id, &card));
        kinds.emplace(card.region, card.rarity);
        MasterSkillData skill;
        MasterLeaderSkillData leader;
        MasterProductionData production;
        if (QNCommon::isNormalSkill(card.skill_id)) {
            ASSERT_TRUE(master.getSkillData(card.skill_id, &skill)) << id;
            EXPECT_TRUE(master.getProductionData(skill.production_id, &production)) << id;
            EXPECT_EQ(std::string::npos, skill.text.find('$')) << skill.text;
        }
        if (QNCommon::isLeaderSkill(card.leader_skill_id)) {
            EXPECT_TRUE(master.getLeaderSkillData(card.leader_skill_id, &leader)) << id;
            EXPECT_EQ(std::string::npos, leader.text.find('$')) << leader.text;
        }
        for (const int stat : {0, 1}) {
            // Strictly less, so a card whose max_level is 1 fails too: it would be compared with
            // itself.
            EXPECT_LT(QNCommon::calcStatusParameter(id, 1, 0, stat),
                QNCommon::calcStatusParameter(id, card.max_level, 0, stat))
                << id;
        }

        MasterCompositionData recipe;
        MasterCharacterData evolved;
        MasterItemData item;
        // Cards without a recipe leave the loop here, so a check meant for all cards has to stand
        // above this line.
        if (!master.getCompositionData(id, &recipe))
            continue;
        ASSERT_TRUE(master.getCharacterData(recipe.evo_character_id, &evolved)) << id;
        EXPECT_GT(evolved.rarity, card.rarity) << id;
        EXPECT_TRUE(master.getItemData(recipe.material[0], &item)) << id;
    }
    for (int attribute = 1; attribute <= 16; attribute *= 2)
        EXPECT_TRUE(kinds.contains({attribute, 0}) && kinds.contains({attribute, 4})) << attribute;
}

// So that each can be tried in a battle.
TEST_F(World, HasEveryKindOfSkillThatTheBattleKnows)
{
    // Kinds 0 to 99 are tried. A kind of 100 or more would go unseen, so raise this before adding
    // one.
    static constexpr int KINDS = 100;

    std::set<int> cardKinds, enemyKinds;
    const auto add = [&](const std::string& skillId) {
        if (const MasterSkillData* skill = master.findSkill(skillId))
            cardKinds.insert(skill->kind);
    };
    const auto addEnemyKinds = [&](const std::string& enemyId) {
        MasterEnemyData enemy;
        MasterEnemySkillData skill;
        master.getEnemyData(enemyId, &enemy);
        for (const auto& slot : enemy.skill) {
            if (master.getEnemySkillData(slot.id, &skill))
                enemyKinds.insert(skill.kind);
        }
    };
    for (const auto& [id, row] : master.getCharacterDatas()) {
        const std::string& skillId = json::text(json::object(row), "skill_id");
        add(skillId);
        // A random skill counts for its own kind and for those it can draw. This goes one step
        // deep: a drawn skill's own table is not opened.
        MasterRandomSkillTable drawn;
        master.getRandomSkillData(skillId, &drawn);
        for (const auto& other : drawn.elements)
            add(other.value_1);
    }
    // Enemy skills are gathered from the ordinary areas alone, so a kind used just in advanced or
    // special ones counts as missing.
    for (const auto& [areaId, row] : master.getAreaDatas()) {
        MasterAreaData area;
        master.getAreaData(areaId, &area);
        for (const int group : area.group) {
            for (const auto& [patternId, slots] : master.getBattlePatternDataFromGroupId(group)) {
                for (const auto& [slot, enemyRow] : json::object(slots))
                    addEnemyKinds(json::text(json::object(enemyRow), "enemy_id"));
            }
        }
    }
    for (int kind = 0; kind < KINDS; ++kind) {
        const bool isKnown =
            ActiveSkillKind::find(kind) || kind == ActiveSkillKind::RANDOM || kind == ActiveSkillKind::CURE_AND_MORE;
        EXPECT_EQ(isKnown, cardKinds.contains(kind)) << kind;
        // Holds one way, unlike the check above: a known kind that no enemy has gives 1 <= 0 and
        // fails, while an enemy's kind that find() does not know gives 0 <= 1 and passes.
        EXPECT_LE(EnemySkillKind::find(kind) != nullptr, enemyKinds.contains(kind)) << kind;
    }
}

// Asks leaderSkills() for each moment given and merges the kinds. The lists may differ in type,
// hence the generic lambda; a kind that acts at two moments is kept once.
template <class... Moment>
static std::set<int> leaderKinds(const Moment&... moment)
{
    std::set<int> kinds;
    const auto add = [&](const auto& skills) {
        for (const auto& skill : skills)
            kinds.insert(skill.kind);
    };
    (add(leaderSkills(moment)), ...);
    return kinds;
}

TEST_F(World, HasEveryKindOfLeaderSkillThatTheBattleKnows)
{
    // No battle rolls a finisher, so a card with one of these would promise what never happens.
    static const std::set<int> FOR_FINISHERS = {25, 31};

    std::set<int> kinds;
    for (const auto& [id, row] : master.getCharacterDatas()) {
        if (const auto* skill = master.findLeaderSkill(json::text(json::object(row), "leader_skill_id")))
            kinds.insert(skill->kind);
    }
    bool voiced = false;
    // Exactly one side may be true. Kind 25 is for finishers, so no card may have it; any other
    // kind listed here needs a card. A card's kind that belongs to none of these moments is not
    // noticed.
    for (const int kind : leaderKinds(BattleBegin(), TurnBegin(), AttackBefore{0, voiced}, AttackAfter(), TeamDamaged(),
             WaveAdvance{false, voiced}, TurnEnd{0, false, voiced}, DamageTaken()))
        EXPECT_NE(FOR_FINISHERS.contains(kind), kinds.contains(kind)) << kind;
}

TEST_F(World, EveryAreaHasItsBattles)
{
    // The families differ in their tables and in the lookups for patterns and enemies, so those go
    // in as member pointers; areas, quests and cards are looked up alike for all three.
    const struct {
        const picojson::object& areas;
        bool (QNMasterDataManager::*select)(int group, std::string* id) const;
        bool (QNMasterDataManager::*pattern)(const std::string& id, MasterBattlePattenData* data) const;
        bool (QNMasterDataManager::*enemy)(const std::string& id, MasterEnemyData* data) const;
    } families[] = {
        {master.getAreaDatas(), &QNMasterDataManager::randSelectBattlePatternData,
            &QNMasterDataManager::getBattlePatternData, &QNMasterDataManager::getEnemyData},
        {master.getAdvancedAreaDatas(), &QNMasterDataManager::randSelectAdvancedBattlePatternData,
            &QNMasterDataManager::getAdvancedBattlePatternData, &QNMasterDataManager::getAdvancedEnemyData},
        {master.getSpecialAreaDatas(), &QNMasterDataManager::randSelectSpecialBattlePatternData,
            &QNMasterDataManager::getSpecialBattlePatternData, &QNMasterDataManager::getSpecialEnemyData},
    };
    for (const auto& family : families) {
        EXPECT_FALSE(family.areas.empty());
        for (const auto& [id, row] : family.areas) {
            MasterAreaData area;
            ASSERT_TRUE(master.getAreaCommonData(id, &area));
            MasterQuestData quest;
            EXPECT_NE(QNMasterDataManager::QUEST_NONE, QNMasterDataManager::getQuestCommonData(area.quest_id, &quest));
            for (int wave = 0; wave < area.battle_count; ++wave) {
                std::string patternId;
                MasterBattlePattenData pattern;
                // Asks for one pattern of the wave's group, so the others in it are not checked in
                // this run.
                std::invoke(family.select, master, area.group[wave], &patternId);
                ASSERT_TRUE(std::invoke(family.pattern, master, patternId, &pattern)) << id << " wave " << wave;
                MasterEnemyData enemy;
                MasterCharacterData card;
                ASSERT_TRUE(std::invoke(family.enemy, master, pattern.enemy[0].id, &enemy)) << patternId;
                EXPECT_TRUE(master.getCharacterData(enemy.base_id, &card)) << enemy.name;
                // The text "null" stands for no drop; anything else has to be a card.
                EXPECT_EQ(enemy.drop_character == "null" || master.findCharacter(enemy.drop_character), true);
            }
        }
    }
}

// Ranks follow each other without a gap, as the header's gauge and the result screen count them.
TEST_F(World, RanksRiseWithExperience)
{
    MasterUserRankExpData rank, next;
    ASSERT_TRUE(master.getUserRankExpData("UR000001", &rank));
    EXPECT_EQ(0, rank.accumulate_exp);
    // rank trails next by one and moves on after the checks. If a rank has necessary_exp 10,
    // diff_exp 5 and accumulate_exp 30, the next must have necessary_exp 15 and accumulate_exp 45.
    for (int number = 2; number <= master.getUserRankExpDataNum(); ++number, rank = next) {
        ASSERT_TRUE(master.getUserRankExpData(engine::format("UR%06d", number), &next));
        EXPECT_GT(next.necessary_exp, rank.necessary_exp);
        EXPECT_EQ(rank.accumulate_exp + next.necessary_exp, next.accumulate_exp);
        EXPECT_EQ(rank.necessary_exp + rank.diff_exp, next.necessary_exp);
        EXPECT_GE(next.max_stamina_num, rank.max_stamina_num);
    }
    // rank is now the last one, so its total experience, counted up from rank 1, must lead to the
    // number of ranks.
    EXPECT_EQ(master.getUserRankExpDataNum(), QNCommon::getNextRank(1, rank.accumulate_exp));
}

TEST_F(World, TheLibrariesNumbersHaveNoHole)
{
    for (const picojson::object& library : {master.getCharacterDatas(), master.getItemDatas()}) {
        std::set<int> numbers;
        for (const auto& [id, row] : library)
            numbers.insert(json::integer(json::object(row), "no"));
        // Together these three checks allow nothing but 1 to n. Numbers 1, 2, 2 give a set of two
        // for three rows; 1, 2, 4 give three but end at 4.
        EXPECT_EQ(library.size(), numbers.size());
        EXPECT_EQ(1, *numbers.begin());
        EXPECT_EQ(library.size(), *numbers.rbegin());
    }
}

// What the game names by itself.
TEST_F(World, HasWhatTheCodeNames)
{
    for (const char* card : {"CH21200000", "CH36000003", "CH14000017", "CH21600001", "CH12600002", "CH509670"})
        EXPECT_TRUE(master.findCharacter(card)) << card;
    MasterEnemyData enemy;
    ASSERT_TRUE(master.getEnemyData("EN000005", &enemy));
    // Unlike in the test of the areas, "null" will not do here: this enemy has to drop a card.
    EXPECT_TRUE(master.findCharacter(enemy.drop_character));
    MasterAreaData area;
    for (const char* id : {"AR10000011", "AR10000021", "SA41100100", "SA42100100"})
        EXPECT_TRUE(master.getAreaCommonData(id, &area)) << id;
    MasterMetaData about;
    master.getMetaData(&about);
    EXPECT_NE("", about.version);
    std::vector<MasterProductData> products;
    EXPECT_GT(master.getProducts(products), 0);
}
