/*
 * Holds the two lessons as constant tables: what each step waits for, does and says, and which
 * drops fall. PuzzleTutorial fetches a lesson through of() and calls the small functions here by
 * pointer, as tests or actions of the steps. Several actions belong together: an early step holds
 * back items, targets or drags, and a later one releases them. Steps, drags and falling drops
 * depend on each other, so a change in one has to be followed through the others.
 */
#include "puzzle/tutorial/PuzzleTutorialLesson.h"

#include "puzzle/PuzzleManager.h"

using Lesson = PuzzleTutorialLesson;

namespace {

// Turns an event into its bit, so that one step can wait for several. DRAG_ENDED is 4 and gives
// 16.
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
using enum PuzzleView::MoveArrow;

void begin(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getMyTeam()->setRestSkillTurnReduceFlag(false);
}

// The mark is a template argument because a step's action is a plain function pointer with no room
// for a further parameter.
template <Mark MARK>
void mark(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().pointOut(MARK);
}

// The drops that fall: the player's own attribute, the two others, recovery, and none.
constexpr int A = UNIT_GI, B = UNIT_GO, C = UNIT_SYOKU, R = UNIT_RECOVER, _ = UNIT_NONE;

// The first battle: drops, recovery, targets

constexpr int BOSS = 2;

void showCountdown(PuzzleManager& battle, PuzzleTutorial&)
{
    PuzzleEnemyChr::setCompulsionAttackTurn(2);
    battle.view().pointOut(Mark::countdown);
}

// The two holds end at different times: endDrag() lifts the one-tile moves after the drag, and
// releaseItems() lets the items go once the message after the attacks is read.
void slowDown(PuzzleManager& battle, PuzzleTutorial&)
{
    Unit::setOneTileMove(true);
    battle.view().holdItems(true); // until the player has read what they are
}

void releaseItems(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().holdItems(false);
}

void askForTarget(PuzzleManager& battle, PuzzleTutorial& tutorial)
{
    tutorial.forbidDrags();
    // First all off, then the boss on. The other way round the boss could not be touched either.
    battle.getEnemyTeam()->setAllTargetTouchFlag(false);
    battle.getEnemyTeam()->ableTargetTouch(BOSS);
    battle.view().pointOut(Mark::target);
    battle.view().showFingerArrow({50, 350}, 0);
}

// Asked again at each PLAYER_TURN event until it holds. A negative index means that nobody is
// chosen.
bool isTargetChosen(const PuzzleManager& battle)
{
    return battle.getTargetIndex() >= 0;
}

// Locks the choice, so that the boss stays the target until freeTargets() runs at the end of the
// turn.
void keepTarget(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getEnemyTeam()->setAllTargetTouchFlag(false);
    battle.view().removeArrows();
}

void attackTarget(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().pointOut(Mark::none);
    // The message before this one came during the player's turn, and speak() turned touching off,
    // so the drag needs it on again.
    battle.ableTouch();
}

void freeTargets(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getEnemyTeam()->setAllTargetTouchFlag(true);
}

// m_step counts the positions in this table from 0. PuzzleTutorial.cpp refers to 25, where the
// target is awaited, and to 28, which is the awaited step while the boss is attacked, so a step
// added or removed before them shifts both. Steps that take WAVE_START or READ follow one another
// as the messages are read. A step with DRAG_ENDED alone is there to have the drag judged.
constexpr Lesson::Step STEPS_1[] = {
    {.on = WAVE_START | READ,
        .act = begin,
        .face = FACE_NORMAL_OPEN,
        .says = "ようこそクオルヴェリンへ！\n"
                " \n"
                "あなたには、仲間と共に\n"
                "襲ってくる魔物を倒し、\n"
                "世界を救っていただきます！"},
    {.on = WAVE_START | READ,
        .face = FACE_SMILE_OPEN,
        .says = "わたしの名前はソルカ。\n"
                " \n"
                "微力ながら、あなたの戦いを\n"
                "お手伝いさせていただきます♪"},
    {.on = WAVE_START | READ,
        .act = mark<Mark::members>,
        .face = FACE_NORMAL,
        .says = "まずはユニットの説明です。\n"
                "彼らがあなたと、\n"
                "仲間のユニットです。"},
    {.on = WAVE_START | READ,
        .act = mark<Mark::hpBar>,
        .face = FACE_NORMAL_OPEN,
        .says = "あなたの部隊のHPです。\n"
                "HPがなくなると敗北して\n"
                "しまうので気をつけましょう！"},
    {.on = WAVE_START | READ,
        .act = mark<Mark::menu>,
        .face = FACE_NORMAL,
        .says = "Menuボタンです。\n"
                "バトル画面からの撤退、\n"
                "メニュー設定変更などを\n"
                "行うことができます。"},
    {.on = READ, .act = mark<Mark::none>},
    {.on = FIRST_TURN | READ,
        .face = FACE_ANGRY,
        .says = "魔物が現れました！\n"
                "あれが魔国から来た\n"
                "魔物達ですね！"},
    {.on = FIRST_TURN | READ,
        .face = FACE_ANGRY_OPEN,
        .says = "矢印の通りにピースを動かし、\n"
                "各色を１列ずつそろえてみまし\n"
                "ょう！"},
    {.on = READ, .drag = {{0, 4}, {5, 4}, ARROW_RIGHT}},
    {.on = DRAG_ENDED},
    {.on = TURN_END,
        .face = FACE_SMILE_OPEN,
        .says = "お見事ですっ♪\n"
                "ピースは３つ以上縦か横に\n"
                "そろえると魔物を攻撃します。\n"
                "この調子でドンドン\n"
                "進んでいきましょう！"},
    {.on = FIRST_TURN,
        .face = FACE_ANGRY_OPEN,
        .says = "また魔物が現れたようです！\n"
                "少し様子を見てみましょう。"},
    {.on = READ, .drag = {{4, 3}, {4, 2}, ARROW_DOWN}},
    {.on = DRAG_ENDED},
    {.on = ENEMIES_OVER,
        .act = showCountdown,
        .face = FACE_SAD,
        .says = "むむむ、敵のカウントが減って\n"
                "攻撃されてしまいました…。\n"
                "カウントが０になると攻撃を\n"
                "受けるので注意しましょう！"},
    {.on = READ,
        .face = FACE_NORMAL_OPEN,
        .says = "魔物の攻撃で減った分のHPを\n"
                "回復しましょう！\n"
                "矢印の通りにピースを動かして\n"
                "回復薬を３つそろえましょう♪"},
    {.on = READ, .act = mark<Mark::none>, .drag = {{0, 3}, {0, 2}, ARROW_DOWN}},
    {.on = DRAG_ENDED},
    {.on = TURN_END,
        .face = FACE_SMILE_OPEN,
        .says = "HPが回復しましたね！\n"
                "それでは再び、矢印の通りに\n"
                "ピースを動かして魔物を倒して\n"
                "しまいましょう！"},
    {.on = READ, .act = slowDown, .drag = {{0, 4}, {5, 4}, ARROW_RIGHT}},
    {.on = DRAG_ENDED},
    {.on = ATTACKS_OVER,
        .face = FACE_NORMAL,
        .says = "魔物の中に精霊が混じっていた\n"
                "ようですね。\n"
                "これは『覚醒精霊』と呼ばれる\n"
                "ものです。\n"
                "バトル終了後に説明しますね。"},
    {.on = READ, .act = releaseItems},
    {.on = FIRST_TURN,
        .face = FACE_NORMAL,
        .says = "魔物の援軍が来たようです！\n"
                "魔物の中でも強い魔物が\n"
                "混じっているようです。\n"
                "先にその魔物に攻撃を集中させ\n"
                "て倒してしまいましょう"},
    {.on = READ, .act = askForTarget},
    {.on = PLAYER_TURN,
        .isDue = isTargetChosen,
        .act = keepTarget,
        .face = FACE_NORMAL_OPEN,
        .says = "照準マークがつきましたね。\n"
                "これでマークされた魔物に\n"
                "攻撃が集中します！\n"
                "矢印の通りにピースを\n"
                "動かして撃破してください！"},
    {.on = READ, .act = attackTarget, .drag = {{0, 4}, {5, 4}, ARROW_RIGHT}},
    {.on = DRAG_ENDED},
    {.on = TURN_END,
        .act = freeTargets,
        .face = FACE_SMILE_OPEN,
        .says = "やったぁ♪\n"
                "魔物をたおしましたね！\n"
                "残りは全体攻撃で一気に\n"
                "片付けてしまいましょう！"},
    {.on = READ,
        .face = FACE_ANGRY_OPEN,
        .says = "同じ色のピースを５つ揃えて\n"
                "攻撃してみましょう！"},
    {.on = READ, .drag = {{0, 2}, {5, 2}, ARROW_RIGHT}},
    {.on = DRAG_ENDED},
};

// The first row lies on top. The first drag takes its C from column 0 to column 5, which turns the
// row into A B C A B C like the two below it, and every column has three alike. After the next
// drops have fallen, the second drag swaps B and C in column 4 and completes C C C in row 3,
// counted from 0 at the bottom. The columns take different numbers of drops, 17 in column 0 and 11
// in column 5; _ fills the rest.
constexpr int FALLS_1[][UnitTile::COLUMNS] = {
    {C, A, B, C, A, B},
    {A, B, C, A, B, C},
    {A, B, C, A, B, C},
    {R, C, A, B, C, A},
    {R, R, C, B, A, A},
    {B, A, B, A, C, B},
    {R, A, C, C, B, R},
    {A, C, B, C, B, A},
    {C, B, A, B, A, A},
    {C, B, B, C, A, B},
    {A, C, C, C, R, B},
    {C, R, B, A, R, _},
    {C, A, _, A, _, _},
    {A, A, _, R, _, _},
    {B, _, _, _, _, _},
    {R, _, _, _, _, _},
    {B, _, _, _, _, _},
};

// The second battle: advantages and skills

void showAdvantages(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.view().showFingerArrow({30, 255}, 0);
    // Stays set until useAdvantages(), through the touch and the message about it.
    PuzzleEnemyChr::setAdvantageMarkStop(true);
}

bool isDropTouched(const PuzzleManager&)
{
    return Unit::getTouchEndTilePos().isOnBoard();
}

// The touch is noticed by a PLAYER_TURN step, for which checkDrag() does not run, so the one-tile
// way has to be cleared here.
void endTouch(PuzzleManager&, PuzzleTutorial& tutorial)
{
    tutorial.endDrag();
}

void useAdvantages(PuzzleManager& battle, PuzzleTutorial&)
{
    PuzzleEnemyChr::setAdvantageMarkStop(false);
    battle.ableTouch();
}

// Gets one try, since the step is already counted when this runs. If exeSkill(true) returns false,
// the leader's wait is not set to 0 and drags are not forbidden.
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

// chargeLeader() made the skill ready, so once it is no longer usable the player has used it.
bool isSkillSpent(const PuzzleManager& battle)
{
    return !battle.getMyTeam()->getMyChr(PuzzleMyTeam::LEADER)->getUseAbleSkill();
}

void allowDrags(PuzzleManager& battle, PuzzleTutorial&)
{
    battle.getUnitManager()->clearEnableTouchOnlyUnit();
}

// The two PLAYER_TURN steps in a row need two such events, because one event moves one step at
// most. After the last message no step is left, so reading it just closes the dialog.
constexpr Lesson::Step STEPS_2[] = {
    {.on = WAVE_START,
        .act = begin,
        .face = FACE_NORMAL_OPEN,
        .says = "クエスト内での属性相性\n"
                "関係について教えちゃいます♪\n"
                "指で差されたピースを\n"
                "タッチしてみてください。"},
    {.on = READ, .act = showAdvantages, .drag = {{0, 4}, {0, 4}}},
    {.on = PLAYER_TURN,
        .isDue = isDropTouched,
        .act = endTouch,
        .face = FACE_NORMAL_OPEN,
        .says = "ピースをタッチすると、\n"
                "魔物に対しての属性相性が\n"
                "表示されます。\n"
                "相性に注目しながら、\n"
                "矢印の通りにピースを動かして\n"
                "魔物をたおしてみましょう！"},
    {.on = READ, .act = useAdvantages, .drag = {{0, 4}, {0, 0}, ARROW_TO_BOTTOM}},
    {.on = DRAG_ENDED},
    {.on = FIRST_TURN,
        .face = FACE_NORMAL_OPEN,
        .says = "ここは、\n"
                "今まで教えたものを使って\n"
                "頑張って魔物を\n"
                "たおしてください！"},
    {.on = READ},
    {.on = FIRST_TURN,
        .face = FACE_NORMAL_OPEN,
        .says = "特定回数攻撃を仕掛けると\n"
                "スキルが使用可能になります。\n"
                " \n"
                "今から使うユニットのスキルは\n"
                "自分の攻撃力５倍の攻撃を\n"
                "発生させられますよ！\n"
                "さっそく試してみましょう！"},
    {.on = PLAYER_TURN, .act = chargeLeader},
    {.on = PLAYER_TURN, .isDue = isSkillSpent, .act = allowDrags},
    {.on = DRAG_ENDED},
    {.on = TURN_END,
        .face = FACE_NORMAL_OPEN,
        .says = "すごい威力ですね！\n"
                "この調子でドンドン魔物を\n"
                "たおしてしまってください！"},
    {.on = FIRST_TURN,
        .face = FACE_NORMAL_OPEN,
        .says = "いよいよチュートリアル最後の\n"
                "バトルです！あなた自身の力で\n"
                "魔物をたおしちゃってください！\n"
                " \n"
                "あなたなら大丈夫！"},
};

// The guided drag takes the A of column 0 from top to bottom, and the column becomes B C A B A.
// That completes three alike at the left of four rows: B, A, B and A, with only the second row
// from above left out.
constexpr int FALLS_2[][UnitTile::COLUMNS] = {
    {A, B, B, A, B, C},
    {B, A, R, R, C, C},
    {C, A, A, R, R, B},
    {A, B, B, A, C, A},
    {B, A, A, C, B, A},
    {B, B, A, _, _, _},
    {B, R, C, _, _, _},
    {A, B, B, _, _, _},
    {C, C, B, _, _, _},
};

}

// tutorialNo has to be 1 or 2, as it becomes the index after 1 is taken off; both callers in
// PuzzleTutorial ask isTutorial() first. The lessons are static, so the reference stays valid.
const PuzzleTutorialLesson& PuzzleTutorialLesson::of(int tutorialNo)
{
    static constexpr Lesson LESSONS[] = {{STEPS_1, FALLS_1}, {STEPS_2, FALLS_2}};
    return LESSONS[tutorialNo - 1];
}
