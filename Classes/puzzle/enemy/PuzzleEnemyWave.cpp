// Who comes in a wave, and who drops what.
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "protocol/Ids.h"
#include "protocol/Limits.h"
#include "protocol/Quests.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"
#include "records/DungeonSelect.h"
#include "util/QNRandom.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <utility>

using Pattern = MasterBattlePattenData;

// Comes from drawWave or, ready made, from serverWave; createEnemyMonster treats both alike.
// Something drops only if drop names a kind and dropEnemy is a position in enemies.
struct PuzzleEnemyTeam::Wave {
    Pattern pattern;
    std::vector<std::string> enemies; // by position
    int drop = DROP_NOTHING;
    int dropEnemy = -1;
};

// Each kind of quest has tables of its own.

static PuzzleEnemyData enemyRow(const std::string& id)
{
    PuzzleEnemyData row;
    row.id = id;
    // patternRow and drawPattern ask in the same order, advanced before special. The three must
    // agree, or an id drawn from one kind of table would be looked up in another.
    if (DungeonSelect::isAdvanced())
        master().getAdvancedEnemyData(id, &row);
    else if (DungeonSelect::isSpecial())
        master().getSpecialEnemyData(id, &row);
    else
        master().getEnemyData(id, &row);
    return row;
}

static Pattern patternRow(const std::string& id)
{
    Pattern row;
    if (DungeonSelect::isAdvanced())
        master().getAdvancedBattlePatternData(id, &row);
    else if (DungeonSelect::isSpecial())
        master().getSpecialBattlePatternData(id, &row);
    else
        master().getBattlePatternData(id, &row);
    return row;
}

static std::string drawPattern(int group)
{
    std::string id;
    if (DungeonSelect::isAdvanced())
        master().randSelectAdvancedBattlePatternData(group, &id);
    else if (DungeonSelect::isSpecial())
        master().randSelectSpecialBattlePatternData(group, &id);
    else
        master().randSelectBattlePatternData(group, &id);
    return id;
}

// From 1 to the sum of the chances, but to FULL_RATE at least: what lies above them is nothing.
static int drawChance(int64_t sum)
{
    // If the sum is a quarter of FULL_RATE, three draws in four lie above it.
    return QNCommon::getRandValue(0, static_cast<int>(std::max<int64_t>(sum, FULL_RATE)) - 1) + 1;
}

// Chances stay with the positions, whichever enemy stands there.
static int dropWeight(const Pattern::Enemy& slot, int drop)
{
    // DROP_NOTHING falls to the treasure chances too, so drawDropEnemy draws even then;
    // createEnemyMonster gives nothing for it.
    return drop == DROP_CARD ? slot.character_drop : drop == DROP_ITEM ? slot.item_drop : slot.treasure_drop;
}

static int drawDrop(const Pattern& pattern)
{
    // getChrDropPer scales cards and items, but not treasures.
    const int cards = rateOf(pattern.character_drop_total, DungeonSelect::getChrDropPer);
    const int items = rateOf(pattern.item_drop_total, DungeonSelect::getChrDropPer);
    const int64_t all = int64_t{cards} + items + pattern.treasure_drop_total;
    const int drawn = drawChance(all);
    // With 20 for cards, 30 for items and 10 for treasures, 1 to 20 is a card, 21 to 50 an item
    // and 51 to 60 a treasure.
    return drawn <= cards                    ? DROP_CARD
           : drawn <= int64_t{cards} + items ? DROP_ITEM
           : drawn <= all                    ? DROP_TREASURE
                                             : DROP_NOTHING;
}

// Adds up the chances in the shuffled order until they reach the draw. With order 2, 0, 1 and
// chances 10, 0, 30 for positions 0, 1, 2, a draw of 25 gives position 2 and 35 gives 0; above 40
// it is -1. Draws begin at 1, so a position with chance 0 is not chosen.
static int drawDropEnemy(const Pattern& pattern, int drop, const std::vector<int>& order)
{
    const auto weight = [&](int position) { return int64_t{dropWeight(pattern.enemy[position], drop)}; };
    int64_t sum = 0;
    for (const int position : order)
        sum += weight(position);
    const int drawn = drawChance(sum);
    int64_t reached = 0;
    for (const int position : order) {
        reached += weight(position);
        if (reached >= drawn)
            return position;
    }
    return -1;
}

// order[i] is the position of the i-th enemy. With a placement other than 0, or fewer than two
// enemies, they stay in line and nothing is drawn.
static std::vector<int> drawOrder(const Pattern& pattern, int enemies)
{
    std::vector<int> order(enemies);
    std::iota(order.begin(), order.end(), 0);
    if (pattern.placement != 0 || enemies < 2)
        return order;
    // The number of swaps is drawn as well, and swapping a position with itself still costs two
    // draws. Another way to shuffle would shift the draws for the drop that follow.
    for (int swaps = QNCommon::getRandValue(8, 64); swaps > 0; --swaps) {
        const int a = QNCommon::getRandValue(0, enemies - 1), b = QNCommon::getRandValue(0, enemies - 1);
        std::swap(order[a], order[b]);
    }
    return order;
}

PuzzleEnemyTeam::Wave PuzzleEnemyTeam::drawWave(int wave) const
{
    const auto& groups = m_battle.area().group;
    Wave result;
    // Waves beyond the last group use the last one again. There must be at least one group.
    result.pattern = patternRow(drawPattern(groups[std::clamp(wave, 0, static_cast<int>(groups.size()) - 1)]));
    std::vector<std::string> ids;
    for (const Pattern::Enemy& slot : result.pattern.enemy) {
        if (isNamed(slot.id))
            ids.push_back(slot.id);
    }
    const std::vector<int> order = drawOrder(result.pattern, static_cast<int>(ids.size()));
    result.enemies.resize(ids.size());
    // Ids A, B, C with order 2, 0, 1 end up as B, C, A.
    for (size_t i = 0; i < ids.size(); ++i)
        result.enemies[order[i]] = ids[i];
    // The kind comes first, as it picks the chances by which the enemy is drawn.
    result.drop = drawDrop(result.pattern);
    result.dropEnemy = drawDropEnemy(result.pattern, result.drop, order);
    return result;
}

PuzzleEnemyTeam::Wave PuzzleEnemyTeam::serverWave(const PuzzleBattleParam& param)
{
    Wave result;
    result.pattern = patternRow(param.getBattlePattern());
    result.enemies = param.getEnemyIDs();
    // HOMES has no places for more. If dropEnemy lies beyond the cut, nobody drops anything.
    if (result.enemies.size() > MOST_ENEMIES)
        result.enemies.resize(MOST_ENEMIES);
    result.drop = param.getDropType();
    result.dropEnemy = param.getDropEnemyIndex();
    return result;
}

// Where they stand, by their number
static constexpr engine::Point HOMES[MOST_ENEMIES][MOST_ENEMIES] = {
    {{94, 324}},
    {{53, 376}, {128, 304}},
    {{102, 391}, {138, 304}, {47, 322}},
    {{125, 358}, {101, 298}, {57, 371}, {32, 312}},
    {{122, 375}, {80, 329}, {121, 299}, {46, 367}, {32, 301}},
};

void PuzzleEnemyTeam::createEnemyMonster(int wave, int waveCount, bool playVoiceNow, bool matchless)
{
    const auto& seeds = DungeonSelect::stageRandomSeed;
    // A wave without a seed of its own leaves both flags set for a later one.
    if (wave < static_cast<int>(seeds.size())) {
        QNRandom::setSeed(seeds[wave]);
        // Used up by the first seeded wave. If a new battle begins as well, the stage seed set
        // below replaces the clock.
        if (std::exchange(m_isContinueRetry, false))
            turnRandom.setSeed(engine::wallSeconds());
        if (getIsNewBattleBegin())
            turnRandom.setSeed(seeds[wave]);
        setIsNewBattleBegin(false);
    }

    const PuzzleServerData& server = *DungeonSelect::puzzleServerData;
    // Waves beyond those the server gave are drawn here.
    const bool isServers = server.getIsFlag() && wave < static_cast<int>(server.getBattleParams().size());
    const Wave next = isServers ? serverWave(*server.getBattleParams()[wave]) : drawWave(wave);

    const int enemies = static_cast<int>(next.enemies.size());
    for (int i = 0; i < enemies; ++i) {
        const bool drops = i == next.dropEnemy;
        // m_enemies must be empty before the loop, since i has to be the enemy's place in it.
        m_enemies.push_back(std::make_unique<PuzzleEnemyChr>(*this, i));
        // The number of enemies picks the row: the second of three stands at HOMES[2][1], which is
        // 138, 304.
        m_enemies.back()->createEnemyMonsterObj(enemyRow(next.enemies[i]), HOMES[enemies - 1][i],
            {drops && next.drop == DROP_CARD, drops && next.drop == DROP_TREASURE, drops && next.drop == DROP_ITEM},
            m_battle.isTutorial());
    }

    // The boss speaks when the battle screen says so, others as they come.
    const bool isBoss = matchless || wave + 1 == waveCount;
    // Done after the loop, as bossVoice looks through the enemies just made. For a boss the file
    // waits here until playBossVoice is called.
    m_bossVoiceFile = isBoss || playVoiceNow ? bossVoice(next.pattern) : "";
    if (!isBoss)
        playBossVoice();
}

std::string PuzzleEnemyTeam::bossVoice(const Pattern& pattern) const
{
    static constexpr char ANYBODY[] = "EN999999";

    if (!isNamed(pattern.boss_voice_id))
        return "";
    // ANYBODY takes the first enemy that has a voice. Any other id settles it at the first match,
    // even if that enemy has none.
    for (const auto& enemy : m_enemies) {
        const PuzzleEnemyData& data = enemy->data();
        const bool speaks =
            pattern.boss_voice_id == ANYBODY ? isNamed(data.boss_voice) : data.id == pattern.boss_voice_id;
        if (speaks)
            return !isNamed(data.boss_voice) ? "" : QNCommon::getVoiceFileName(data.boss_voice);
    }
    return "";
}

void PuzzleEnemyTeam::playBossVoice()
{
    // The name is emptied as it is played, so a second call is silent.
    if (!m_bossVoiceFile.empty())
        view().playVoice(std::exchange(m_bossVoiceFile, {}));
}
