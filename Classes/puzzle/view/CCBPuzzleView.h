#pragma once

#include "engine/math/Random.h"
#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleView.h"
#include "puzzle/view/ReadAhead.h"
#include "puzzle/view/decorate/EnemySkillDecorateFactory.h"
#include "puzzle/view/dressing/Guide.h"
#include "puzzle/view/dressing/Journey.h"
#include "puzzle/view/dressing/MemberDialogs.h"
#include "puzzle/view/figure/UnitBodies.h"
#include "puzzle/view/popup/PuzzleCombos.h"
#include "puzzle/view/popup/PuzzleCutIn.h"
#include "puzzle/view/popup/PuzzleEffectNodes.h"
#include "puzzle/view/popup/PuzzleGetTreasure.h"

#include <optional>

class Dungeon;

// Shows a battle on the nodes of the battle screen.
class CCBPuzzleView : public PuzzleView {
public:
    CCBPuzzleView(PuzzleManager& battle, const PuzzleStage& stage);
    ~CCBPuzzleView() override;

    void arrive(); // once the battle is set up
    // A frame's share at each call; true after the last. Only after the loader has freed its pictures, which takes them
    // out of the cache.
    bool readAhead();
    void update(PuzzleManager& battle, float seconds) override;
    void pause(bool paused) override;
    bool isBusy() const override;

    // Figures
    engine::Ref<UnitFigure> unitFigure(Unit& unit) override;
    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override;
    engine::Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar) override;
    engine::Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override;

    // Pop-ups, effects, combos and cut-ins
    engine::Ref<PuzzleObj> dropSoldier(engine::Point from, int colour, int member) override;
    engine::Ref<PuzzleObj> attackSoldier(const PuzzleAttackOrder& order) override;
    engine::Ref<PuzzleObj> winSoldier(int member) override;
    engine::Ref<PuzzleObj> materialPopUp(int from, int to) override;
    engine::Ref<PuzzleObj> itemPopUp(int enemy, const std::string& pictureId) override;
    engine::Ref<PuzzleObj> cardPopUp(int enemy, int rarity) override;
    engine::Ref<PuzzleObj> coinPopUp(int enemy, int coins) override;
    void holdItems(bool held) override { m_itemsHeld = held; }
    void showEffect(PuzzleEffect& effect) override;
    void flashDamage() override;
    void clearCombos() override { m_combos.clear(); }
    void showCombo(engine::Point group, int combo) override;
    void retireCombo() override { m_combos.retireOldest(); }
    bool isComboRetired() const override { return !m_combos.isRetiring(); }
    void playCutIn(int member, const MasterSkillData& skill) override;
    void showTeamSkillOnEnemies(const MasterSkillData& skill, int type, int variation) override;
    void showEnemySkill(const std::string& text) override;
    void createEnemySkillInfo(const std::string& text); // a box like that of a leader's skill

    // Skills of enemies
    void loadDecoration(int type, int variation) override { m_decorations.load(type, variation); }
    void decorate(const SkillDecoration& decoration) override { m_decorations.decorate(decoration); }
    void restoreDecoration(const SkillDecoration& decoration) override { m_decorations.restore(decoration); }
    void removeDecoration(const SkillDecoration& decoration) override { m_decorations.remove(decoration); }
    void releaseDecorations() override { m_decorations.release(); }

    // Marks and texts
    void markTarget(int enemy) override;
    void showLeaderSkill(bool helper, const std::string& text) override;
    void shake(float seconds, engine::Point frequency, engine::Point amplitude) override;
    void fadeBoard(bool dark) override { m_boardShade.setDark(dark); }
    void fadeScreen(bool dark) override { m_screenShade.setDark(dark); }

    // Members
    void askSkillUse(int member) override;
    Answer skillUseAnswer() const override { return m_dialogs.answer(); }
    void playTimeStop(bool half) override { m_timeStop.play(half ? "skill_timestop_half" : "skill_timestop_in"); }
    void openMemberStatus(int member) override;
    void closeMemberStatus() override { m_dialogs.closeMyMonsStateDialog(); }

    // Waves and ends
    void enterWave(int wave, int, bool boss) override;
    void changeDeck(int deck) override;
    void showVictory() override { m_journey.showVictory(); }
    void showDefeat() override { m_journey.showDefeat(); }

    // A way in three dimensions behind the battle, which no area has. Whoever sets it keeps it in his scene.
    Dungeon* getDungeon() const { return m_dungeon; }
    void setDungeon(Dungeon* dungeon) { m_dungeon = dungeon; }
    void remove3DDungeon() { m_dungeon = nullptr; }

    // The tutorial
    void showTutorialMessage(const std::string& text, int face) override { m_guide.say(text, face); }
    bool isTutorialMessageRead() const override { return m_guide.isRead(); }
    void closeTutorialMessage() override { m_guide.fallSilent(); }
    void showMoveArrow(int number, UnitTile from) override { m_guide.addTutorialPuzzleArrow(number, from); }
    void showFingerArrow(engine::Point place, float rotation) override { m_guide.addTutorialArrow(place, rotation); }
    void removeArrows() override { m_guide.removeArrows(); }
    void maskBoard(const UnitManager* board) override { m_guide.maskBoard(board); }
    void pointOut(Mark mark) override { m_guide.pointOut(mark); }

    // Sounds
    void playSe(std::string_view name) override;
    void playVoice(std::string_view name) override;
    void playBgm(std::string_view name, bool force) override;

private:
    struct Shake {
        float length, elapsed;              // seconds
        engine::Point frequency, amplitude; // swings a second, and parts of the widest swing
        engine::Point offset;               // by which the field is off its place
    };

    void updatePinch();
    void updateShake(float seconds);
    void updatePopUps(float seconds);

    PuzzleManager& m_battle; // keeps this view
    PuzzleStage m_stage;
    std::optional<UnitBodies> m_bodies; // made with the first drop, when the board's mode is known
    EnemySkillDecorateFactory m_decorations;
    ReadAhead m_readAhead;
    int m_sharesRead = 0;
    Journey m_journey;
    Guide m_guide;
    MemberDialogs m_dialogs;
    Shade m_boardShade, m_screenShade;
    Banner m_leaderSkill, m_helperSkill, m_timeStop;
    std::optional<Shake> m_shake;
    Dungeon* m_dungeon = nullptr;
    size_t m_placesTaken = 0;
    bool m_isInPinch = false;

    PuzzleEffectNodes m_effects{m_battle, *m_stage.field};
    PuzzleCombos m_combos{*m_stage.field};
    std::optional<PuzzleGetTreasure> m_treasure; // from its arrival on, when there is a team
    std::optional<PuzzleCutIn> m_cutIn;
    std::optional<PlacedLayout> m_enemySkillWord, m_enemySkillInfo;
    engine::EffectRandom m_random; // its own: what it draws changes no battle
    bool m_itemsHeld = false;
};
