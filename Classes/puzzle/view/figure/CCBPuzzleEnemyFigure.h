#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"
#include "puzzle/view/decorate/ChargeMark.h"
#include "puzzle/view/decorate/ShieldMark.h"
#include "puzzle/view/figure/PuzzleEnemyFigure.h"
#include "puzzle/view/figure/PuzzleEnemyHpBar.h"
#include "puzzle/view/figure/PuzzleEnemyStatusIcon.h"

#include <optional>
#include <string>

// An enemy on the field with a picture from its card. It stands on its place.
class CCBPuzzleEnemyFigure : public PuzzleEnemyFigure {
public:
    CCBPuzzleEnemyFigure(PuzzleEnemyChr& enemy, engine::Node* layer);
    ~CCBPuzzleEnemyFigure() override;

    void load() override;
    bool isLoaded() const override;
    void build() override; // also before all is loaded, when a battle is resumed
    void appear() override;

    void play(std::string_view timeline) override;
    void update(float seconds) override;
    void pausedUpdate(float seconds) override;
    void showDamage(int damage) override;
    void die(std::string_view timeline) override;

    engine::Point targetPos() const override;
    engine::Rect touchArea() const override;
    void setZ(int z) override;
    void followHeight() override { m_followsHeight = true; }

    // The tutorial lifts the wait count above its dark screen.
    void liftWaitCount(int z);
    void lowerWaitCount();

    // The effect of a skill, which plays once and takes the place of the one before. Answers how long that takes.
    float playEffect(const std::string& layout, std::string_view timeline, std::optional<engine::Point> place = {});
    void playTeamSkill(int effect); // of the player's team
    void charge(bool entering);
    void shield(bool entering);
    void endShield() { m_shield.reset(); }

private:
    std::string layout() const;
    std::string pictureFile() const;
    void showPicture();
    void showAdvantage();
    void updateEffects();

    engine::Ref<engine::Node> m_layer;
    engine::Ref<CCBPuzzleEnemyChrBaseObj> m_node; // null until it is built
    engine::Ref<engine::Node> m_strong, m_weak;   // what the held drop is against this enemy
    engine::Ref<engine::Node> m_effect;
    engine::Ref<CCBPuzzleWaitCountObj> m_liftedCount;
    std::optional<PuzzleEnemyHpBar> m_hpBar;
    std::optional<PuzzleEnemyStatusIcon> m_icons;
    std::optional<ChargeMark> m_charge;
    std::optional<ShieldMark> m_shield;
    bool m_followsHeight = true;
    bool m_skillWaits = false; // for the end of the entrance, which would leave it half seen
};
