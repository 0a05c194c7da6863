#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"
#include "protocol/Quests.h"

#include <picojson.h>
#include <string>
#include <vector>

class ByteCursor;

// One wave whose enemies the server chose.
class PuzzleBattleParam : public engine::Object {
public:
    static PuzzleBattleParam* create();
    void copyBattleParam(const PuzzleBattleParam* from) { *this = *from; }

    PROPERTY(std::string, BattlePattern);
    PROPERTY(std::vector<std::string>, EnemyIDs);
    PROPERTY(int, DropEnemyIndex, -1);
    PROPERTY(int, DropType, DROP_NOTHING);
};

// What the server says about a battle: its random seeds and its waves.
class PuzzleServerData : public engine::Object {
public:
    using Seeds = std::vector<int>;
    using Params = std::vector<engine::Ref<PuzzleBattleParam>>;

    void clear();
    // Appends a reply's "server_enemy". False, and nothing appended, when no battle could be fought from it.
    bool parse(const picojson::object& serverEnemy);
    void copyServerData(const PuzzleServerData* from);

    // The block of the battle save.
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);

    PROPERTY(bool, IsFlag); // the server chose the enemies
    PROPERTY(Seeds, BattleRandomSeeds);
    PROPERTY(Params, BattleParams); // one for each wave
};
