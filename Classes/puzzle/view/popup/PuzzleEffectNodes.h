#pragma once

#include "ccb/effect/Effect.h"
#include "puzzle/PuzzleEffect.h"

#include <map>

class PuzzleManager;

// Puts the effects that the rules wait for on the field, and tells each one when it is over.
class PuzzleEffectNodes : public EffectDelegate {
public:
    PuzzleEffectNodes(const PuzzleManager& battle, engine::Node& field) : m_battle(battle), m_field(field) {}
    ~PuzzleEffectNodes() override;

    static void readAhead(); // the files of all that a battle shows
    void show(PuzzleEffect& effect);
    void showRecoveryDrop(PuzzleEffect& effect, engine::Point bar);
    void notificationEffectEnd(Effect* node) override;

private:
    Effect* nodeFor(PuzzleEffect& effect);
    engine::Point placeOf(const PuzzleEffect& effect) const;

    const PuzzleManager& m_battle;
    engine::Node& m_field;
    std::map<engine::Ref<Effect>, engine::Ref<PuzzleEffect>> m_running;
};
