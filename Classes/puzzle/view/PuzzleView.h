#pragma once

#include "engine/core/Object.h"
#include "engine/math/Geometry.h"
#include "puzzle/SkillDecoration.h"
#include "puzzle/board/UnitTile.h"
#include "puzzle/view/figure/PuzzleEnemyFigure.h"
#include "puzzle/view/figure/PuzzleMyChrFigure.h"
#include "puzzle/view/figure/PuzzleMyHpBarFigure.h"
#include "puzzle/view/figure/UnitFigure.h"

#include <string>
#include <string_view>

class PuzzleEffect;
class PuzzleManager;
class PuzzleObj;
class Unit;
class UnitManager;
struct MasterSkillData;
struct PuzzleAttackOrder;

// The only door between the rules of a battle and what the player sees and hears of it. The rules ask it for figures,
// soldiers, effects, cut-ins, dialogs and sounds, and know nothing of nodes.
//
// As it stands it shows nothing, and whatever the rules wait for ends at once: tests, simulations and benches play on
// it. CCBPuzzleView shows the battle screen. It may take its time, but no random number that the rules use and no
// decision about the battle: from the same seeds and drags the same battle comes out on both.
class PuzzleView {
public:
    PuzzleView() = default;
    virtual ~PuzzleView() = default;
    PuzzleView(const PuzzleView&) = delete;
    PuzzleView& operator=(const PuzzleView&) = delete;

    virtual void update(PuzzleManager& battle, float seconds) {} // what changes with the battle's numbers
    virtual void pause(bool paused) {}                           // figures stand still during a cut-in

    // Figures. Their owners keep them.
    virtual engine::Ref<UnitFigure> unitFigure(Unit& unit);
    virtual engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member);
    virtual engine::Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar);
    virtual engine::Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy);

    // Pop-ups. The manager gives them their cargo, lists them and updates them until they are dead. They deliver in an
    // update of theirs, never while they are being made.
    virtual engine::Ref<PuzzleObj> dropSoldier(engine::Point from, int colour, int member);
    virtual engine::Ref<PuzzleObj> attackSoldier(const PuzzleAttackOrder& order);
    virtual engine::Ref<PuzzleObj> winSoldier(int member);
    virtual engine::Ref<PuzzleObj> materialPopUp(int from, int to); // a member's share in another's finisher
    virtual engine::Ref<PuzzleObj> itemPopUp(int enemy, const std::string& pictureId); // flies to the treasure counter
    virtual engine::Ref<PuzzleObj> cardPopUp(int enemy, int rarity);
    virtual engine::Ref<PuzzleObj> coinPopUp(int enemy, int coins);

    // Effects. The view says PuzzleEffect::setEnded() when one is over.
    virtual void showEffect(PuzzleEffect& effect);
    virtual void flashDamage() {} // the team was hit
    virtual void shake(float seconds, engine::Point frequency, engine::Point amplitude) {}

    // What an enemy's skill leaves on enemies, members or the screen.
    virtual void loadDecoration(int type, int variation) {}
    virtual void decorate(const SkillDecoration& decoration) {}
    virtual void restoreDecoration(const SkillDecoration& decoration) {} // of a resumed battle: without its entrance
    virtual void removeDecoration(const SkillDecoration& decoration) {}
    virtual void releaseDecorations() {} // a new wave comes with its own

    // Marks and texts
    virtual void markTarget(int enemy) {} // -1 for none
    virtual void showLeaderSkill(bool helper, const std::string& text) {}
    virtual void showEnemySkill(const std::string& text) {}
    virtual void showTeamSkillOnEnemies(const MasterSkillData& skill, int type, int variation) {}
    virtual void fadeBoard(bool dark) {}
    virtual void fadeScreen(bool dark) {}

    // The combo counter. The counters retire one by one while the attack counts up.
    virtual void clearCombos() {}
    virtual void showCombo(engine::Point group, int combo) {}
    virtual void retireCombo() {}
    virtual bool isComboRetired() const { return true; }

    // Skills
    enum class Answer { pending, yes, no };
    virtual void askSkillUse(int member) {}
    virtual Answer skillUseAnswer() const { return Answer::yes; }
    virtual void playCutIn(int member, const MasterSkillData& skill) {} // the rules wait while isBusy()
    virtual void playTimeStop(bool half) {}                             // too

    // The member's status, open while a finger rests on it
    virtual void openMemberStatus(int member) {}
    virtual void closeMemberStatus() {}

    // Waves and ends
    virtual void enterWave(int wave, int waves, bool boss) {} // the banner and the run
    virtual void changeDeck(int deck) {}
    virtual void showVictory() {}
    virtual void showDefeat() {}

    // Something runs that the battle waits for.
    virtual bool isBusy() const { return false; }

    // The tutorial. The navigator speaks until the player has read it.
    virtual void showTutorialMessage(const std::string& text, int face) {}
    virtual bool isTutorialMessageRead() const { return true; }
    virtual void closeTutorialMessage() {}
    enum MoveArrow { ARROW_RIGHT = 0, ARROW_DOWN = 1, ARROW_TO_BOTTOM = 5 }; // numbers of their layouts
    virtual void showMoveArrow(int number, UnitTile from) {}
    virtual void showFingerArrow(engine::Point place, float rotation) {}
    virtual void removeArrows() {}
    virtual void maskBoard(const UnitManager* board) {} // darkens the tiles that may not be entered; null for none
    enum class Mark { none, members, hpBar, menu, countdown, target };
    virtual void pointOut(Mark mark) {}  // lifts it above a dark screen; one at a time
    virtual void holdItems(bool held) {} // those that enemies drop stay on the screen

    // Sounds, named as in QNResourceManager
    virtual void playSe(std::string_view name) {}
    virtual void playVoice(std::string_view name) {}
    virtual void playBgm(std::string_view name, bool force) {} // looped

protected:
    // Not autoreleased: a battle without pictures plays many turns in one frame.
    template <class T, class... A>
    static engine::Ref<T> made(A&&... args)
    {
        return engine::Ref<T>::adopt(new T(std::forward<A>(args)...));
    }
};
