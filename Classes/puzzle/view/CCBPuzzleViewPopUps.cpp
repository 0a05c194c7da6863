// What moves over the field: soldiers, rewards, effects, combos and cut-ins.
#include "engine/core/Text.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/CCBPuzzleView.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/figure/CCBPuzzleEnemyFigure.h"
#include "puzzle/view/popup/PuzzleRewardObjs.h"
#include "puzzle/view/popup/PuzzleShowObjs.h"
#include "puzzle/view/soldier/ActionUnitObj.h"
#include "puzzle/view/soldier/ActionUnitRanged.h"

using namespace engine;

// The cast is unchecked, so the member's figure must really be a CCBPuzzleMyChrFigure; the plain
// figure of PuzzleView::memberFigure would not do. The team must exist and the number must be one
// of its members.
static CCBPuzzleMyChrFigure& figureOf(const PuzzleManager& battle, int member)
{
    return static_cast<CCBPuzzleMyChrFigure&>(battle.getMyTeam()->getMyChr(member)->figure());
}

// The result is dereferenced at once, so the number must belong to an enemy of the present wave.
static const PuzzleEnemyChr& enemyOf(const PuzzleManager& battle, int enemy)
{
    return *battle.getEnemyTeam()->getEnemyMonsFromIndex(enemy);
}

// A node's position counts from its own parent. It therefore goes through the parent to world
// coordinates and from there into those of the field, where the pop-ups move.
static Point onField(const PuzzleStage& stage, const Node& node)
{
    return stage.field->toNode(node.parent()->toWorld(node.position()));
}

// m_treasure is used unchecked, so it must be filled before the first call. A finished cut-in or
// text is destroyed here and not by a callback.
void CCBPuzzleView::updatePopUps(float seconds)
{
    m_treasure->update(seconds);
    m_combos.update(seconds);
    if (m_cutIn && m_cutIn->isOver())
        m_cutIn.reset();
    for (std::optional<PlacedLayout>* text : {&m_enemySkillWord, &m_enemySkillInfo}) {
        // This empties the optional, and the destructor of PlacedLayout then takes the text off
        // the field.
        if (*text && !(*text)->isPlaying())
            text->reset();
    }
}

// Soldiers

Ref<PuzzleObj> CCBPuzzleView::dropSoldier(Point from, int colour, int member)
{
    // The goal lies 25 points above the member's place: a place at (160, 200) gives (160, 225).
    return create<ActionUnitObj>(*m_stage.field, colour, from, m_stage.places[member]->position() + Point{0, 25});
}

Ref<PuzzleObj> CCBPuzzleView::attackSoldier(const PuzzleAttackOrder& order)
{
    CCBPuzzleMyChrFigure& member = figureOf(m_battle, order.member);
    // The first of the count adds no charge, and more than four add nothing further: 1 gives 0, 3
    // gives 2, 4 and 9 both give 3. A count of 0 is held at 0.
    const int charge = std::clamp(order.count - 1, 0, 3);
    const Aim aim{weaponOf(order.kind), attributeIndex(order.attri),
        m_battle.getEnemyTeam()->getEnemyMonsFromIndex(order.target)};
    // The three melee weapons differ here in the name they pass on. Every other weapon becomes a
    // ranged attack, which needs the whole aim, the battle and the view's own random numbers.
    switch (aim.weapon) {
    case Weapon::sword:
        return create<ActionUnitMelee>(member, "attack_zan", aim.goal(), charge);
    case Weapon::spear:
        return create<ActionUnitMelee>(member, "attack_totsu", aim.goal(), charge);
    case Weapon::strike:
        return create<ActionUnitMelee>(member, "attack_da", aim.goal(), charge);
    default:
        return create<ActionUnitRanged>(member, m_battle, aim, charge, m_random);
    }
}

Ref<PuzzleObj> CCBPuzzleView::winSoldier(int member)
{
    return create<ActionUnitWin>(figureOf(m_battle, member), member);
}

Ref<PuzzleObj> CCBPuzzleView::materialPopUp(int from, int to)
{
    static constexpr Point ABOVE{0, 45};

    // Both ends are raised by the same 45 points, so the way between two members keeps its
    // direction and length.
    return create<PuzzleWazaMaterialObj>(
        *m_stage.field, m_stage.places[from]->position() + ABOVE, m_stage.places[to]->position() + ABOVE);
}

// Rewards

Ref<PuzzleObj> CCBPuzzleView::itemPopUp(int enemy, const std::string& pictureId)
{
    // The icon is converted by onField() because its position may count from another node than the
    // field, while the enemy's home is passed on as it is.
    return create<PuzzleItemObj>(*m_stage.field, enemyOf(m_battle, enemy).home(), pictureId,
        onField(m_stage, *m_stage.treasureIcon), m_itemsHeld);
}

Ref<PuzzleObj> CCBPuzzleView::cardPopUp(int enemy, int rarity)
{
    // A card starts 20 points above the place where the enemy's figure is aimed at, not at the
    // enemy's home as items and coins do.
    return create<PuzzleCardObj>(*m_stage.field, enemyOf(m_battle, enemy).figure().targetPos() + Point{0, 20}, rarity,
        onField(m_stage, *m_stage.treasureIcon));
}

Ref<PuzzleObj> CCBPuzzleView::coinPopUp(int enemy, int coins)
{
    return create<PuzzleTresureObj>(*m_stage.field, enemyOf(m_battle, enemy).home(), coins);
}

// Effects

void CCBPuzzleView::showEffect(PuzzleEffect& effect)
{
    // A recovery drop also needs the place of the HP bar, given in the field's coordinates; the
    // other effects get by with what they carry.
    if (effect.getType() == PuzzleEffect::RECOVERY_DROP)
        m_effects.showRecoveryDrop(effect, onField(m_stage, *m_stage.hpBar));
    else
        m_effects.show(effect);
}

void CCBPuzzleView::flashDamage()
{
    // The caller gets nothing back, so the flash is handed to the manager here, whereas the
    // soldiers and rewards above are returned for the caller to pass on.
    m_battle.addPuzzleObj(create<PuzzlePLDamageObj>(*m_stage.field));
}

void CCBPuzzleView::showCombo(Point group, int combo)
{
    // In the short form the counter stands in the centre, and the place of the group is ignored.
    if (PuzzleManager::isComboShownInFull())
        m_combos.addOnBoard(group, combo);
    else
        m_combos.showInCentre(combo);
}

// Skills

void CCBPuzzleView::playCutIn(int member, const MasterSkillData& skill)
{
    // A cut-in that is still there is destroyed before the new one is built, so there is at most
    // one. It stays until updatePopUps() finds it over.
    m_cutIn.emplace(*m_stage.field, *m_battle.getMyTeam()->getMyChr(member), skill);
}

// The variation alone decides what is shown. 6 puts one object over the whole wave and then
// returns below, 7 plays on the single enemies, and 9, being in neither group, shows nothing.
void CCBPuzzleView::showTeamSkillOnEnemies(const MasterSkillData&, int, int variation)
{
    static constexpr int OVER_THE_WAVE = 6, ON_EACH[] = {7, 8, 14, 15, 17};

    if (variation == OVER_THE_WAVE) {
        m_battle.addPuzzleObj(create<PuzzleShowObj>(
            *m_stage.field, format("obj/CCBPuzzleSkill%02d", variation), "skillobj_in", Point{}, puzzleZ::EFFECTS));
    }
    if (std::ranges::find(ON_EACH, variation) == std::end(ON_EACH))
        return;
    for (const auto& enemy : m_battle.getEnemyTeam()->getEnemyMons()) {
        // Enemies whose flag is not set are passed over. The cast needs figures made for the
        // battle screen, as in figureOf().
        if (enemy->getIsFlag())
            static_cast<CCBPuzzleEnemyFigure&>(enemy->figure()).playTeamSkill(variation);
    }
}

void CCBPuzzleView::showEnemySkill(const std::string& text)
{
    // A word that is still playing is replaced at once, not queued.
    m_enemySkillWord.emplace(*m_stage.field, "obj/CCBPuzzleEnemySkillWord", Point{0, 10}, puzzleZ::SKILL_INFO);
    m_enemySkillWord->widget<CCBPuzzleEnemySkillWord>()->setText(text);
    m_enemySkillWord->play("enemy_word_in");
}

// It has a slot of its own, so it can stand beside the word of showEnemySkill(); a second call
// replaces only the earlier box.
void CCBPuzzleView::createEnemySkillInfo(const std::string& text)
{
    m_enemySkillInfo.emplace(*m_stage.field, "obj/CCBPuzzleLeaderSkillInfo_L", Point{160, 430}, puzzleZ::SKILL_INFO);
    m_enemySkillInfo->widget<CCBPuzzleLeaderSkillInfo>()->setText(text);
    m_enemySkillInfo->play("in_skill_info_l");
}
