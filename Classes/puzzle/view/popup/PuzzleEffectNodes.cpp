/*
 * Gives an effect of the rules a node on the field and links the two in m_running, which holds a
 * reference to both. The type decides layer, tag and place. When the node reports its end, the
 * pair leaves the map and the effect is marked as ended.
 */
#include "puzzle/view/popup/PuzzleEffectNodes.h"

#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/soldier/Aim.h"

using namespace engine;

static constexpr int RECOVERY_DROP_TAG = 27, RECOVERY_TAG = 28, COIN_TAG = 39, ORB_TAG = 40;
static constexpr Point TEAM{237, 378};

PuzzleEffectNodes::~PuzzleEffectNodes()
{
    for (const auto& [node, effect] : m_running) {
        // A node can still be running here, so it loses its delegate first and cannot call back
        // into a destroyed object.
        node->setDelegate(nullptr);
        node->removeFromParent();
    }
}

void PuzzleEffectNodes::readAhead()
{
    using enum PuzzleEffect::Type;
    Node* const unseen = Node::create();
    for (const int type : {RECOVERY_DROP, RECOVER_NORMAL, COIN, ORB})
        Effect::create()->initWithType(type, unseen, 0, 0, {});
    // Covers two blocks of equal length: HIT up to HIT_ALL, and as many types again from HIT_ALL
    // on.
    for (int type = HIT; type < HIT_ALL + (HIT_ALL - HIT); ++type)
        Effect::create()->initWithType(type, unseen, 0, 0, {});
}

void PuzzleEffectNodes::show(PuzzleEffect& effect)
{
    const int type = effect.getType();
    const bool isRecovery = type >= PuzzleEffect::RECOVER_NORMAL && type <= PuzzleEffect::RECOVER_BIG;
    if (isRecovery) {
        nodeFor(effect)->setEffectNode(&m_field, puzzleZ::TEAM_EFFECTS, RECOVERY_TAG, type, TEAM);
        return;
    }
    const int tag = type == PuzzleEffect::COIN ? COIN_TAG : type == PuzzleEffect::ORB ? ORB_TAG : 0;
    nodeFor(effect)->setEffectNode(&m_field, puzzleZ::EFFECTS, tag, type, placeOf(effect));
}

void PuzzleEffectNodes::showRecoveryDrop(PuzzleEffect& effect, Point bar)
{
    nodeFor(effect)->setPazToTrgNode(&m_field, puzzleZ::TEAM_EFFECTS, RECOVERY_DROP_TAG, effect.from, bar);
}

Effect* PuzzleEffectNodes::nodeFor(PuzzleEffect& effect)
{
    Effect* const node = Effect::create();
    node->setDelegate(this);
    // Entered before the caller starts the node, because notificationEffectEnd must find it.
    m_running.emplace(node, &effect);
    return node;
}

Point PuzzleEffectNodes::placeOf(const PuzzleEffect& effect) const
{
    const int type = effect.getType();
    const PuzzleEnemyChr* const enemy = m_battle.getEnemyTeam()->getEnemyMonsFromIndex(effect.enemy);
    if (type < PuzzleEffect::HIT)
        return enemy ? enemy->home() : TEAM;
    // Five types belong to one weapon: a hit of 7 gives weapon index 7 / 5 = 1 and 7 % 5 = 2
    // within it.
    const int hit = type - (enemy ? PuzzleEffect::HIT : PuzzleEffect::HIT_ALL);
    return Aim{weaponOf(hit / 5), hit % 5, enemy}.hit();
}

void PuzzleEffectNodes::notificationEffectEnd(Effect* node)
{
    // The node must be in the map, as an empty handle has no mapped value. The pair is out before
    // setEnded runs.
    m_running.extract(node).mapped()->setEnded();
}
