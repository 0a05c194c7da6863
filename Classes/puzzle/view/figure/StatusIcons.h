#pragma once

#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "engine/core/Object.h"
#include "engine/math/Geometry.h"

#include <map>

// Icons of the states that lie on somebody, in a column by their numbers. The owner calls show() for each state that
// there is, in every frame, and then place().
class StatusIcons {
public:
    explicit StatusIcons(engine::Node* layer) : m_layer(layer) {}
    ~StatusIcons() { clear(); }
    StatusIcons(const StatusIcons&) = delete;
    StatusIcons& operator=(const StatusIcons&) = delete;

    // Whose skill it is names the layout.
    static constexpr char TEAM_SKILL[] = "interface/obj/CCBSkillIcon%03d";
    static constexpr char ENEMY_SKILL[] = "interface/obj/CCBEnemySkillIcon%03d";
    static constexpr char FINISHER[] = "interface/obj/CCBFinisherIcon%02d";
    void show(const char* layout, int number, bool on, int turns = 0); // 0: without a number
    void place(engine::Point first, float step);
    void clear();

private:
    engine::Ref<engine::Node> m_layer;
    std::map<int, engine::Ref<CCBSkillIconBase>> m_icons;
};
