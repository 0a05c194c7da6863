/*
 * Plays the same full-board drag turn after turn in one battle whose enemies are too strong to
 * fall, and times a whole turn.
 */
#include "bench/support/Ratios.h"
#include "tests/battle/Battle.h"

// What it costs to simulate a battle: a drag over 20 drops, its cascades, the attacks and the enemies' answer.

namespace {

std::vector<UnitTile> longWay()
{
    std::vector<UnitTile> way;
    // Odd rows run backwards, so neighbouring steps always touch: i = 4 gives {4, 0}, i = 5 gives
    // {4, 1}.
    for (int i = 0; i < 20; ++i)
        way.push_back({i / 5 % 2 ? 4 - i % 5 : i % 5, i / 5});
    return way;
}

void turn(benchmark::State& state)
{
    BattleWorld world;
    for (const char* enemy : {"EN0001", "EN0002"})
        world.row("enemy_data", enemy, R"({"hp": 2000000000, "atk": 1, "attack_turn": 1})");
    Battle battle(world);
    battle.toPlayer();
    const std::vector<UnitTile> way = longWay();
    for (auto _ : state) {
        // The enemies strike back, so lost HP must not add up over the rounds.
        battle.team().setHp(battle.team().getHpMax());
        battle.drag(way);
        battle.toPlayer();
    }
    if (battle.isOver() || battle.manager->getBattleTurn() < state.iterations())
        state.SkipWithError("not every turn was played");
}

BENCHMARK(turn);

}

int main(int argc, char** argv)
{
    const Ratios ratios(argc, argv);
    ratios.tell("turn", "frame", 0.05);
}
