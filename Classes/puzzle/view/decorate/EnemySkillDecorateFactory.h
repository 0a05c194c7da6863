#pragma once

#include "engine/core/Object.h"
#include "engine/node/Node.h"
#include "puzzle/SkillDecoration.h"
#include "puzzle/view/PlacedLayout.h"

#include <map>
#include <optional>
#include <string>

class CCBPuzzleEnemyFigure;
class PuzzleManager;

// Shows the skills of enemies. What the rules ask of PuzzleView by decorations, it does on the figures and the field.
class EnemySkillDecorateFactory {
public:
    EnemySkillDecorateFactory(PuzzleManager& battle, engine::Node* field) : m_battle(battle), m_field(field) {}

    void load(int type, int variation); // before the skill is used
    void decorate(const SkillDecoration& decoration);
    void restore(const SkillDecoration& decoration); // what lasts, without its entrance
    void remove(const SkillDecoration& decoration);
    void release() { m_loaded.clear(); }
    void update(); // every frame

private:
    CCBPuzzleEnemyFigure* figure(int enemy) const;
    void callAll();

    PuzzleManager& m_battle;
    engine::Ref<engine::Node> m_field;
    std::optional<PlacedLayout> m_call;                        // of a concerted attack
    std::map<std::string, engine::Ref<engine::Node>> m_loaded; // keeps their pictures
};
