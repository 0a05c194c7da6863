#pragma once

#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/PuzzleSteps.h"
#include "puzzle/board/UnitAlign.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleServerData.h"
#include "tests/battle/Party.h"

#include <map>
#include <memory>
#include <picojson.h>
#include <set>
#include <string>
#include <vector>

// The master data and the player of a small battle: five cards, one of each attribute and weapon, without skills,
// against two waves of two enemies. A test changes the rows that it is about.
class BattleWorld {
public:
    BattleWorld()
    {
        for (int i = 0; i < 5; ++i) {
            const std::string card = cardId(i), attribute = std::to_string(i + 1);
            row("character_data", card,
                R"({"skill_id": "null", "leader_skill_id": "null", "get_item": "null",
                "default_hp": 1000, "default_atk": 100, "default_heal": 50, "max_level": 50, "type_1": )"
                    + std::to_string(i) + R"(, "region_1": )" + attribute + "}");
        }
        row("quest_data", "QS0001", "{}");
        row("area_data", "AR0001", R"({"quest_id": "QS0001", "battle_count": 2, "group_01": 1, "group_02": 1,
            "area_bgm": "null", "boss_bgm": "null", "gi_bt_balance": "100", "go_bt_balance": "100",
            "syo_bt_balance": "100", "ka_bt_balance": "100", "gu_bt_balance": "100"})");
        for (const char* enemy : {"EN0001", "EN0002"}) {
            row("enemy_data", enemy, R"({"base_id": "CH0001", "attack_turn": 2, "hp": 500, "atk": 300, "def": 10,
                "exp": 7, "drop_coin": 5, "drop_treasure": "null", "drop_character": "null", "drop_item": "null"})");
            for (int slot = 1; slot <= 5; ++slot)
                row("enemy_data", enemy, R"({"skill_id_0)" + std::to_string(slot) + R"(": "null"})");
        }
        row("battle_pattern", "BP0001", R"({"group": 1, "probability": 100000, "placement": 1, "enemy_01": "EN0001",
            "enemy_02": "EN0002", "enemy_03": "null", "enemy_04": "null", "enemy_05": "null"})");
    }

    virtual ~BattleWorld() = default;

    static std::string cardId(int member) { return "CH000" + std::to_string(member + 1); }

    // Sets these fields of a row: row("skill_data", "SK1", R"({"kind": 2})").
    BattleWorld& row(const std::string& table, const std::string& id, const std::string& fields)
    {
        picojson::value parsed;
        const std::string error = picojson::parse(parsed, fields);
        if (!error.empty())
            throw std::invalid_argument(id + ": " + error);
        for (const auto& [key, value] : parsed.get<picojson::object>())
            m_tables[table][id][key] = value;
        return *this;
    }

    // Into the stores and the hand-over record. The guest leads with the fifth card.
    virtual void load(int seed) const
    {
        static const std::set<std::string> CHARACTER = {"character_data", "skill_data", "leader_skill_data",
            "strange_data", "production_data", "skill_voice_set_data", "voice_set_data", "limit_break_data"};
        picojson::object character, scenario;
        for (const auto& [table, rows] : m_tables) {
            picojson::object all;
            for (const auto& [id, fields] : rows)
                all[id] = picojson::value(fields);
            (CHARACTER.contains(table) ? character : scenario)[table] = picojson::value(all);
        }
        const picojson::value master(
            picojson::object{{"character", picojson::value(character)}, {"scenario", picojson::value(scenario)}});
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(master.serialize());

        Party{{{cardId(0), 1}, {cardId(1), 1}, {cardId(2), 1}, {cardId(3), 1}}, {cardId(4), 1}, "QS0001", "AR0001",
            region}
            .load(seed);
    }

    int region = 1; // the player's

private:
    std::map<std::string, std::map<std::string, picojson::object>> m_tables;
};

// A battle as a test sees and plays it, whoever has set it up.
class RunningBattle {
public:
    static constexpr float FRAME = 1.0f / 60;

    RunningBattle(PuzzleManager* battle, PuzzleSteps& leading) : manager(battle), steps(leading) {}
    virtual ~RunningBattle() = default;

    PuzzleMyTeam& team() const { return *manager->getMyTeam(); }
    PuzzleMyChr& member(int index) const { return *team().getMyChr(index); }
    PuzzleEnemyTeam& enemies() const { return *manager->getEnemyTeam(); }
    PuzzleEnemyChr& enemy(int index) const { return *enemies().getEnemyMonsFromIndex(index); }
    UnitManager& board() const { return *manager->getUnitManager(); }

    // One frame after the other until this holds. False when it does not for a long time: the battle hangs.
    template <class Test>
    bool runUntil(Test test, int frames = 20000)
    {
        for (; frames > 0; --frames) {
            runFrame();
            if (test())
                return true;
        }
        return false;
    }
    bool isPlayersTurn() const
    {
        return steps.getStep() == PuzzleSteps::PLAYER_TURN && !Unit::getTouchOneActionEnd()
               && !manager->skillEffect().isCutInProgress() && !enemies().checkAllHpZero()
               && board().isAllUnitState(Unit::IDLE);
    }
    // From the enemies' entrance to their end, changes of decks included.
    static bool isInWave(int step)
    {
        return (step >= PuzzleSteps::ENEMIES_ENTER && step <= PuzzleSteps::DECK_BANNER)
               || step == PuzzleSteps::NEXT_TURN;
    }
    bool isInWave() const { return isInWave(steps.getStep()); }
    // With pictures a victory stands still at its tip until the player taps it.
    bool isOver() const
    {
        const int step = steps.getStep();
        return step == PuzzleSteps::WON || step == PuzzleSteps::LOST
               || (step == PuzzleSteps::SHOW_VICTORY && manager->view().isBusy());
    }
    bool toPlayer()
    {
        return runUntil([this] { return isPlayersTurn() || isOver(); });
    }

    // As a finger goes that rests long enough on each tile. The drops begin to vanish with the next frame.
    void drag(const std::vector<UnitTile>& way)
    {
        board().getTileUnit(way[0].x, way[0].y)->touchBegin(Unit::centreOf(way[0]));
        for (size_t i = 1; i < way.size(); ++i) {
            Unit::touchMove(Unit::centreOf(way[i]));
            for (int swapFrame = 0; swapFrame < 7; ++swapFrame)
                board().myUpdate(0);
        }
        Unit::touchEnd(Unit::centreOf(way.back()));
    }

    const engine::Ref<PuzzleManager> manager;
    PuzzleSteps& steps;

private:
    virtual void runFrame() = 0;
};

// One without a screen, led by hand.
class Battle : public RunningBattle {
public:
    // The world loads itself into the stores and the hand-over record.
    template <class World>
    explicit Battle(const World& world, int seed = 1, std::unique_ptr<PuzzleView> view = nullptr, int tutorialNo = 0)
        : Battle(
            world, seed, [&](PuzzleManager&) { return view ? std::move(view) : std::make_unique<PuzzleView>(); },
            tutorialNo)
    {}
    // For a view that knows its battle.
    template <class World, std::invocable<PuzzleManager&> MakeView>
    Battle(const World& world, int seed, MakeView makeView, int tutorialNo = 0)
        : RunningBattle(engine::Ref<PuzzleManager>::adopt(new PuzzleManager()), m_steps),
          m_steps(*manager)
    {
        world.load(seed);
        manager->setSaving(false);
        manager->initGame(makeView(*manager), tutorialNo);
        manager->initGameMyTeam();
        manager->initGameEnemyTeam();
        manager->initGameDungeon();
        manager->initGameNode();
        manager->initGameDrop();
        manager->initGameNode2();
    }

    float frame = FRAME; // seconds

private:
    void runFrame() override { m_steps.movePazzleAction(frame); }

    PuzzleSteps m_steps;
};
