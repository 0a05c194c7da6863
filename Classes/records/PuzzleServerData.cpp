/*
 * Reads the waves and random seeds of a battle from a server reply, copies them, and stores them
 * in the battle save. parse() checks a reply completely before it appends anything, with
 * enemyIds() and readBattle() handling one wave each. serializeWrite() and serializeRead() share
 * one field order: the flag, the counted seeds, then the counted waves. A change to one must be
 * made in the other, or saved battles are misread.
 */
#include "records/PuzzleServerData.h"

#include "common/Json.h"
#include "common/ReadWriteBytes.h"

#include <algorithm>

using Codec = ReadWriteBytesXOR;

PuzzleBattleParam* PuzzleBattleParam::create()
{
    return engine::create<PuzzleBattleParam>();
}

void PuzzleServerData::clear()
{
    m_IsFlag = false;
    m_BattleRandomSeeds.clear();
    m_BattleParams.clear();
}

static std::vector<std::string> enemyIds(const picojson::object& battle)
{
    std::vector<std::string> ids;
    // When "new_enemy" is present it wins over "enemy", even if it yields no ids, in which case
    // readBattle() rejects the wave.
    if (json::has(battle, "new_enemy")) {
        const picojson::object& enemies = json::object(battle, "new_enemy");
        // Keys count from "1" and the first gap ends the list: "1", "2" and "4" give two ids.
        for (int i = 1; json::has(enemies, std::to_string(i)); ++i)
            ids.push_back(json::text(enemies, std::to_string(i)));
        return ids;
    }
    for (const picojson::value& id : json::array(battle, "enemy"))
        ids.push_back(json::text(id));
    return ids;
}

// Null when something is missing or of another type.
static PuzzleBattleParam* readBattle(const picojson::object& battle)
{
    const std::vector<std::string> enemies = enemyIds(battle);
    // The types are tested before any object is created; picojson holds numbers as double.
    if (enemies.empty() || std::ranges::any_of(enemies, &std::string::empty)
        || !json::find(battle, "battle_pattern").is<std::string>()
        || !json::find(battle, "drop_enemy_index").is<double>() || !json::find(battle, "drop_type").is<double>()) {
        return nullptr;
    }
    PuzzleBattleParam* const param = PuzzleBattleParam::create();
    param->setBattlePattern(json::text(battle, "battle_pattern"));
    param->setEnemyIDs(enemies);
    param->setDropEnemyIndex(json::integer(battle, "drop_enemy_index"));
    param->setDropType(json::integer(battle, "drop_type"));
    return param;
}

bool PuzzleServerData::parse(const picojson::object& serverEnemy)
{
    const int count = json::integer(serverEnemy, "battle_count");
    const picojson::array& seeds = json::array(serverEnemy, "battle_random_seed");
    const auto isNumber = [](const picojson::value& seed) { return seed.is<double>(); };
    // Each wave needs a seed. More seeds than waves are accepted, but a single one that is not a
    // number rejects the reply.
    if (count < 1 || std::ssize(seeds) < count || !std::ranges::all_of(seeds, isNumber))
        return false;

    // Collected apart from the members, so a bad wave 3 does not leave waves 1 and 2 behind.
    Params battles;
    for (int wave = 1; wave <= count; ++wave) {
        battles.push_back(readBattle(json::object(json::object(serverEnemy, "battle"), std::to_string(wave))));
        if (!battles.back())
            return false;
    }
    // Appends all seeds, including those beyond the battle count. Earlier contents stay unless the
    // caller clears them, and m_IsFlag is not touched here.
    for (const picojson::value& seed : seeds)
        m_BattleRandomSeeds.push_back(json::integer(seed));
    m_BattleParams.insert(m_BattleParams.end(), battles.begin(), battles.end());
    return true;
}

// The source must be another object, because the wave list is emptied before the source's is read.
void PuzzleServerData::copyServerData(const PuzzleServerData* from)
{
    m_IsFlag = from->m_IsFlag;
    m_BattleRandomSeeds = from->m_BattleRandomSeeds;
    m_BattleParams.clear();
    for (const PuzzleBattleParam* param : from->m_BattleParams) {
        // Each wave gets an object of its own, so that later changes to one battle's waves do not
        // reach the other's.
        m_BattleParams.push_back(PuzzleBattleParam::create());
        m_BattleParams.back()->copyBattleParam(param);
    }
}

void PuzzleServerData::serializeWrite(std::string* out) const
{
    Codec::SetBoolPtrBE(out, m_IsFlag);
    // Each list is preceded by its size, which tells serializeRead() where it ends.
    Codec::SetIntPtrBE(out, static_cast<int>(m_BattleRandomSeeds.size()));
    for (const int seed : m_BattleRandomSeeds)
        Codec::SetIntPtrBE(out, seed);
    Codec::SetIntPtrBE(out, static_cast<int>(m_BattleParams.size()));
    for (const PuzzleBattleParam* param : m_BattleParams) {
        Codec::SetStringPtrBE(out, param->getBattlePattern());
        Codec::SetIntPtrBE(out, static_cast<int>(param->getEnemyIDs().size()));
        for (const std::string& id : param->getEnemyIDs())
            Codec::SetStringPtrBE(out, id);
        Codec::SetIntPtrBE(out, param->getDropEnemyIndex());
        Codec::SetIntPtrBE(out, param->getDropType());
    }
}

void PuzzleServerData::serializeRead(ByteCursor& cursor)
{
    // The loops below append, so old seeds and waves have to go first.
    clear();
    m_IsFlag = Codec::GetBoolPtrBE(cursor);
    // The count comes from the saved bytes. A zero or negative one reads nothing, and the end of
    // the data stops a count that is too large.
    for (int count = Codec::GetIntPtrBE(cursor); count > 0 && !cursor.atEnd(); --count)
        m_BattleRandomSeeds.push_back(Codec::GetIntPtrBE(cursor));
    for (int count = Codec::GetIntPtrBE(cursor); count > 0 && !cursor.atEnd(); --count) {
        PuzzleBattleParam* param = PuzzleBattleParam::create();
        param->setBattlePattern(Codec::GetStringPtrBE(cursor));
        std::vector<std::string> ids;
        for (int enemies = Codec::GetIntPtrBE(cursor); enemies > 0 && !cursor.atEnd(); --enemies)
            ids.push_back(Codec::GetStringPtrBE(cursor));
        param->setEnemyIDs(std::move(ids));
        param->setDropEnemyIndex(Codec::GetIntPtrBE(cursor));
        param->setDropType(Codec::GetIntPtrBE(cursor));
        m_BattleParams.push_back(param);
    }
}
