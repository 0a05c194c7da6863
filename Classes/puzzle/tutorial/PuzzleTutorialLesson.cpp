#include "puzzle/tutorial/PuzzleTutorialLesson.h"

#include "puzzle/PuzzleManager.h"

using Lesson = PuzzleTutorialLesson;

namespace {

constexpr unsigned on(PuzzleTutorial::Event event)
{
    return 1u << event;
}
constexpr unsigned WAVE_START = on(PuzzleTutorial::WAVE_START), FIRST_TURN = on(PuzzleTutorial::FIRST_TURN),
                   READ = on(PuzzleTutorial::MESSAGE_READ), PLAYER_TURN = on(PuzzleTutorial::PLAYER_TURN),
                   DRAG_ENDED = on(PuzzleTutorial::DRAG_ENDED), ATTACKS_OVER = on(PuzzleTutorial::ATTACKS_OVER),
                   ENEMIES_OVER = on(PuzzleTutorial::ENEMIES_OVER), TURN_END = on(PuzzleTutorial::TURN_END);

// What the steps do

using Mark = PuzzleView::Mark;

void begin(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getMyTeam()->setRestSkillTurnReduceFlag(false);
}

void guide(PuzzleManager&, PuzzleTutorial& tutorial)
{
    tutorial.guideDrag();
}

// In the middle of the player's turn
void guideNow(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    battle.ableTouch();
    tutorial.guideDrag();
}

template <Mark MARK>
void mark(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().pointOut(MARK);
}

// The first battle: drops, recovery, targets

constexpr int BOSS = 2;

void showCountdown(PuzzleManager& battle, PuzzleTutorial&)
{
    PuzzleEnemyChr::setCompulsionAttackTurn(2);
    battle.view().pointOut(Mark::countdown);
}

void unmarkAndGuide(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    battle.view().pointOut(Mark::none);
    tutorial.guideDrag();
}

void guideSlowly(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    Unit::setOneTileMove(true);
    battle.view().holdItems(true); // until the player has read what they are
    tutorial.guideDrag();
}

void releaseItems(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().holdItems(false);
}

void askForTarget(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    tutorial.forbidDrags();
    battle.getEnemyTeam()->setAllTargetTouchFlag(false);
    battle.getEnemyTeam()->ableTargetTouch(BOSS);
    battle.view().pointOut(Mark::target);
    battle.view().showFingerArrow({50, 350}, 0);
}

bool isTargetChosen(const PuzzleManager& battle)
{
    return battle.getTargetIndex() >= 0;
}

void keepTarget(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getEnemyTeam()->setAllTargetTouchFlag(false);
    battle.view().removeArrows();
}

void attackTarget(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    battle.view().pointOut(Mark::none);
    guideNow(battle, tutorial);
}

void freeTargets(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getEnemyTeam()->setAllTargetTouchFlag(true);
}

constexpr Lesson::Step STEPS_1[] = {
    {WAVE_START | READ, Lesson::SPEAK, begin},
    {WAVE_START | READ, Lesson::SPEAK},
    {WAVE_START | READ, Lesson::SPEAK, mark<Mark::members>},
    {WAVE_START | READ, Lesson::SPEAK, mark<Mark::hpBar>},
    {WAVE_START | READ, Lesson::SPEAK, mark<Mark::menu>},
    {READ, Lesson::GO_ON, mark<Mark::none>},
    {FIRST_TURN | READ, Lesson::SPEAK},
    {FIRST_TURN | READ, Lesson::SPEAK},
    {READ, Lesson::GO_ON, guide},
    {DRAG_ENDED, Lesson::CHECK},
    {TURN_END, Lesson::SPEAK},
    {FIRST_TURN, Lesson::SPEAK},
    {READ, Lesson::GO_ON, guide},
    {DRAG_ENDED, Lesson::CHECK},
    {ENEMIES_OVER, Lesson::SPEAK, showCountdown},
    {READ, Lesson::SPEAK},
    {READ, Lesson::GO_ON, unmarkAndGuide},
    {DRAG_ENDED, Lesson::CHECK},
    {TURN_END, Lesson::SPEAK},
    {READ, Lesson::GO_ON, guideSlowly},
    {DRAG_ENDED, Lesson::CHECK},
    {ATTACKS_OVER, Lesson::SPEAK},
    {READ, Lesson::GO_ON, releaseItems},
    {FIRST_TURN, Lesson::SPEAK},
    {READ, Lesson::GO_ON, askForTarget},
    {PLAYER_TURN, Lesson::SPEAK, keepTarget, isTargetChosen},
    {READ, Lesson::GO_ON, attackTarget},
    {DRAG_ENDED, Lesson::CHECK},
    {TURN_END, Lesson::SPEAK, freeTargets},
    {READ, Lesson::SPEAK},
    {READ, Lesson::GO_ON, guide},
    {DRAG_ENDED, Lesson::CHECK},
};

constexpr Lesson::Drag DRAGS_1[] = {
    {{0, 4}, {5, 4}, 0},
    {{4, 3}, {4, 2}, 1},
    {{0, 3}, {0, 2}, 1},
    {{0, 4}, {5, 4}, 0},
    {{0, 4}, {5, 4}, 0},
    {{0, 2}, {5, 2}, 0},
};

constexpr int FALLS_1[][UnitTile::COLUMNS] = {
    {2, 0, 1, 2, 0, 1},
    {0, 1, 2, 0, 1, 2},
    {0, 1, 2, 0, 1, 2},
    {5, 2, 0, 1, 2, 0},
    {5, 5, 2, 1, 0, 0},
    {1, 0, 1, 0, 2, 1},
    {5, 0, 2, 2, 1, 5},
    {0, 2, 1, 2, 1, 0},
    {2, 1, 0, 1, 0, 0},
    {2, 1, 1, 2, 0, 1},
    {0, 2, 2, 2, 5, 1},
    {2, 5, 1, 0, 5, -1},
    {2, 0, -1, 0, -1, -1},
    {0, 0, -1, 5, -1, -1},
    {1, -1, -1, -1, -1, -1},
    {5, -1, -1, -1, -1, -1},
    {1, -1, -1, -1, -1, -1},
};

constexpr Lesson::Message MESSAGES_1[] = {
    {1, "ようこそクオルヴェリンへ！\n"
        " \n"
        "あなたには、仲間と共に\n"
        "襲ってくる魔物を倒し、\n"
        "世界を救っていただきます！"},
    {5, "わたしの名前はソルカ。\n"
        " \n"
        "微力ながら、あなたの戦いを\n"
        "お手伝いさせていただきます♪"},
    {0, "まずはユニットの説明です。\n"
        "彼らがあなたと、\n"
        "仲間のユニットです。"},
    {1, "あなたの部隊のHPです。\n"
        "HPがなくなると敗北して\n"
        "しまうので気をつけましょう！"},
    {0, "Menuボタンです。\n"
        "バトル画面からの撤退、\n"
        "メニュー設定変更などを\n"
        "行うことができます。"},
    {2, "魔物が現れました！\n"
        "あれが魔国から来た\n"
        "魔物達ですね！"},
    {3, "矢印の通りにピースを動かし、\n"
        "各色を１列ずつそろえてみまし\n"
        "ょう！"},
    {5, "お見事ですっ♪\n"
        "ピースは３つ以上縦か横に\n"
        "そろえると魔物を攻撃します。\n"
        "この調子でドンドン\n"
        "進んでいきましょう！"},
    {3, "また魔物が現れたようです！\n"
        "少し様子を見てみましょう。"},
    {6, "むむむ、敵のカウントが減って\n"
        "攻撃されてしまいました…。\n"
        "カウントが０になると攻撃を\n"
        "受けるので注意しましょう！"},
    {1, "魔物の攻撃で減った分のHPを\n"
        "回復しましょう！\n"
        "矢印の通りにピースを動かして\n"
        "回復薬を３つそろえましょう♪"},
    {5, "HPが回復しましたね！\n"
        "それでは再び、矢印の通りに\n"
        "ピースを動かして魔物を倒して\n"
        "しまいましょう！"},
    {0, "魔物の中に精霊が混じっていた\n"
        "ようですね。\n"
        "これは『覚醒精霊』と呼ばれる\n"
        "ものです。\n"
        "バトル終了後に説明しますね。"},
    {0, "魔物の援軍が来たようです！\n"
        "魔物の中でも強い魔物が\n"
        "混じっているようです。\n"
        "先にその魔物に攻撃を集中させ\n"
        "て倒してしまいましょう"},
    {1, "照準マークがつきましたね。\n"
        "これでマークされた魔物に\n"
        "攻撃が集中します！\n"
        "矢印の通りにピースを\n"
        "動かして撃破してください！"},
    {5, "やったぁ♪\n"
        "魔物をたおしましたね！\n"
        "残りは全体攻撃で一気に\n"
        "片付けてしまいましょう！"},
    {3, "同じ色のピースを５つ揃えて\n"
        "攻撃してみましょう！"},
};

// The second battle: advantages and skills

void showAdvantages(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    battle.view().showFingerArrow({30, 255}, 0);
    PuzzleEnemyChr::setAdvantageMarkStop(true);
    tutorial.guideDrag();
}

bool isDropTouched(const PuzzleManager&)
{
    return Unit::getTouchEndTilePos().isOnBoard();
}

void endTouch(PuzzleManager&, PuzzleTutorial& tutorial)
{
    tutorial.endDrag();
}

void useAdvantages(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    PuzzleEnemyChr::setAdvantageMarkStop(false);
    guideNow(battle, tutorial);
}

void chargeLeader(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    PuzzleMyChr& leader = *battle.getMyTeam()->getMyChr(PuzzleMyTeam::LEADER);
    if (!leader.exeSkill(true))
        return;
    leader.setRestSkillTurn(0);
    leader.checkRestSkillTurn();
    battle.view().showFingerArrow({240, 366}, 0);
    tutorial.forbidDrags();
}

bool isSkillSpent(const PuzzleManager& battle)
{
    return !battle.getMyTeam()->getMyChr(PuzzleMyTeam::LEADER)->getUseAbleSkill();
}

void allowDrags(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getUnitManager()->clearEnableTouchOnlyUnit();
}

constexpr Lesson::Step STEPS_2[] = {
    {WAVE_START, Lesson::SPEAK, begin},
    {READ, Lesson::GO_ON, showAdvantages},
    {PLAYER_TURN, Lesson::SPEAK, endTouch, isDropTouched},
    {READ, Lesson::GO_ON, useAdvantages},
    {DRAG_ENDED, Lesson::CHECK},
    {FIRST_TURN, Lesson::SPEAK},
    {READ, Lesson::GO_ON},
    {FIRST_TURN, Lesson::SPEAK},
    {PLAYER_TURN, Lesson::GO_ON, chargeLeader},
    {PLAYER_TURN, Lesson::GO_ON, allowDrags, isSkillSpent},
    {DRAG_ENDED, Lesson::CHECK},
    {TURN_END, Lesson::SPEAK},
    {FIRST_TURN, Lesson::SPEAK},
};

constexpr Lesson::Drag DRAGS_2[] = {
    {{0, 4}, {0, 4}, -1},                     // only a touch
    {{0, 4}, {0, 0}, 5}, {{0, 4}, {5, 4}, 0}, // only after a skill that deals a guided board
};

constexpr int FALLS_2[][UnitTile::COLUMNS] = {
    {0, 1, 1, 0, 1, 2},
    {1, 0, 5, 5, 2, 2},
    {2, 0, 0, 5, 5, 1},
    {0, 1, 1, 0, 2, 0},
    {1, 0, 0, 2, 1, 0},
    {1, 1, 0, -1, -1, -1},
    {1, 5, 2, -1, -1, -1},
    {0, 1, 1, -1, -1, -1},
    {2, 2, 1, -1, -1, -1},
};

constexpr Lesson::Message MESSAGES_2[] = {
    {1, "クエスト内での属性相性\n"
        "関係について教えちゃいます♪\n"
        "指で差されたピースを\n"
        "タッチしてみてください。"},
    {1, "ピースをタッチすると、\n"
        "魔物に対しての属性相性が\n"
        "表示されます。\n"
        "相性に注目しながら、\n"
        "矢印の通りにピースを動かして\n"
        "魔物をたおしてみましょう！"},
    {1, "ここは、\n"
        "今まで教えたものを使って\n"
        "頑張って魔物を\n"
        "たおしてください！"},
    {1, "特定回数攻撃を仕掛けると\n"
        "スキルが使用可能になります。\n"
        " \n"
        "今から使うユニットのスキルは\n"
        "自分の攻撃力５倍の攻撃を\n"
        "発生させられますよ！\n"
        "さっそく試してみましょう！"},
    {1, "すごい威力ですね！\n"
        "この調子でドンドン魔物を\n"
        "たおしてしまってください！"},
    {1, "いよいよチュートリアル最後の\n"
        "バトルです！あなた自身の力で\n"
        "魔物をたおしちゃってください！\n"
        " \n"
        "あなたなら大丈夫！"},
};

}

const PuzzleTutorialLesson& PuzzleTutorialLesson::of(int tutorialNo)
{
    static constexpr Lesson LESSONS[] = {
        {STEPS_1, MESSAGES_1, DRAGS_1, FALLS_1}, {STEPS_2, MESSAGES_2, DRAGS_2, FALLS_2}};
    return LESSONS[tutorialNo - 1];
}
