// What goes from drops to members, from members to enemies and from enemies to the team.
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleManager.h"

#include <algorithm>

// Every hit after the first on the same enemy waits one interval more, so the third number appears
// 2 * 0.2 = 0.4 seconds late.
static constexpr float HIT_INTERVAL = 0.2f; // seconds between the numbers of several hits on one enemy

// Drops

bool PuzzleManager::addPazToTrgEffectFromDropDeleteForVeskUnit(const UnitGroup& group, int combo)
{
    // Half a tile above the middle, where the combo's number stands.
    const engine::Point start = group.centre + engine::Point{0, UnitTile::SIZE / 2};
    // Recovery drops charge no single member: one effect carries the number of drops and the
    // combo, and the group counts as taken whoever is in the team.
    if (group.colour == UNIT_RECOVER) {
        PuzzleEffect& effect = addEffect(PuzzleEffect::RECOVERY_DROP);
        effect.from = start;
        effect.cnt = group.count;
        effect.cnt2 = combo;
        m_view->showEffect(effect);
        return true;
    }

    // Stays false when no flagged member has an attribute of this colour, which tells the caller
    // that the group charged nobody.
    bool taken = false;
    const int region = QNCommon::getRegionFromDropColor(group.colour);
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        const PuzzleMyChr& member = *m_myTeam->getMyChr(i);
        if (!member.getIsFlag())
            continue;
        // Only the main attribute's soldier counts the combo.
        const struct {
            int attri, combo;
        } soldiers[] = {{member.getMainAttri(), combo}, {member.getSubAttri(), 0}};
        // A member whose main and sub attributes both match sends two soldiers. For a group of 4
        // drops in combo 3, the first carries 4 drops and combo 3, the second 4 drops and combo 0.
        for (const auto& soldier : soldiers) {
            if (!QNCommon::isContainAttribute(region, soldier.attri))
                continue;
            // The member's attack does not grow yet. The charge names the member by index and is
            // added in notificationActionEnd, when the soldier delivers it.
            addPuzzleObj(m_view->dropSoldier(start, group.colour, i),
                PuzzleDropCharge{i, soldier.attri, group.count, soldier.combo});
            taken = true;
        }
    }
    return taken;
}

// Pop-ups

void PuzzleManager::addPuzzleObj(PuzzleObj* obj, PuzzleCargo cargo)
{
    // Delegate and cargo are set before the object joins the list, since it may deliver as early
    // as its first update.
    obj->setDelegate(this);
    obj->setCargo(std::move(cargo));
    m_puzzleObjs.push_back(obj);
}

// The type of the cargo alone decides what happens, not the type of the object. A cargo of none of
// these types changes nothing.
void PuzzleManager::notificationActionEnd(PuzzleObj* obj)
{
    // A copy: what arrives may change the list of those who bring something.
    const PuzzleCargo cargo = obj->getCargo();
    if (const auto* charge = std::get_if<PuzzleDropCharge>(&cargo))
        m_myTeam->getMyChr(charge->member)->addAttackDamage(charge->attri, charge->drops, charge->combo);
    else if (const auto* order = std::get_if<PuzzleAttackOrder>(&cargo))
        hitEnemies(*order);
    else if (const auto* item = std::get_if<PuzzleItemGet>(&cargo))
        getItem(*item);
    else if (const auto* card = std::get_if<PuzzleCardGet>(&cargo))
        m_enemyTeam->getEnemyMonsFromIndex(card->enemy)->getCard();
    else if (const auto* coins = std::get_if<PuzzleCoinGet>(&cargo))
        getCoins(*coins);
}

bool PuzzleManager::isPuzzleObjsFromType(PuzzleObj::ObjType type) const
{
    return std::any_of(
        m_puzzleObjs.begin(), m_puzzleObjs.end(), [&](const PuzzleObj* obj) { return obj->getObjType() == type; });
}

// Attacks on the enemies

void PuzzleManager::addMyMonsToEnemyMonsAttackEffect(const PuzzleAttackOrder& order)
{
    // No enemy loses anything here: the order travels as cargo, and hitEnemies works it out when
    // the soldier delivers it.
    addPuzzleObj(m_view->attackSoldier(order), order);
}

// The attack itself and then the hits that travel with it.
static std::vector<PuzzleAttackParam> hitsOf(const PuzzleAttackOrder& order)
{
    std::vector<PuzzleAttackParam> hits;
    hits.reserve(order.extra.size() + 1);
    // The member's own attack comes first, so it is the hit whose number has no delay. It leaves
    // the fields for lowered attack and defence at their defaults; only the extra hits can bring
    // values for those.
    hits.push_back(
        {.attack = order.value, .region = order.attri, .targetEnemyNo = order.target, .chrNo = order.member});
    hits.insert(hits.end(), order.extra.begin(), order.extra.end());
    return hits;
}

static PuzzleEnemyChr::Hit hitOf(const PuzzleAttackOrder& order, const PuzzleAttackParam& hit)
{
    // Ignoring defence and allowing zero belong to the order, so they hold for its extra hits too,
    // while the lowered defence is that of the single hit.
    return {hit.attack, hit.region, order.ignoreDefence, order.zeroAllowed, hit.defenseDownPercent};
}

void PuzzleManager::hitEnemies(const PuzzleAttackOrder& order)
{
    if (order.visualOnly)
        return;
    // The number of enemies doubles as the target that means all of them: with three enemies, 0 to
    // 2 name one and 3 names the whole team.
    const int all = m_enemyTeam->count();
    // Counts, for each enemy, the hits of this order that have reached it. It starts at zero with
    // every order, so delays never carry over from one soldier to the next.
    std::vector<int> earlierHits(all);
    for (const PuzzleAttackParam& hit : hitsOf(order)) {
        // A hit of 0 gets through only when the order allows it, and a negative one never does.
        if (hit.attack > 0 || (hit.attack == 0 && order.zeroAllowed)) {
            for (int i = 0; i < all; ++i) {
                PuzzleEnemyChr& enemy = *m_enemyTeam->getEnemyMonsFromIndex(i);
                // The counter advances only for enemies that are really struck, so one without its
                // flag gathers no delay.
                if ((hit.targetEnemyNo == i || hit.targetEnemyNo == all) && enemy.getIsFlag())
                    hitEnemy(enemy, order, hit, earlierHits[i]++);
            }
            // A hit on all has one common effect and sound, shown once after the loop instead of
            // once for each enemy.
            if (hit.targetEnemyNo == all)
                addEnemyMonsHitEffectAll(hit.region, order.kind);
        }
        // Called for each hit, even one too weak to strike, so an order with two extra hits calls
        // it three times, each time on the member named by that hit.
        m_myTeam->getMyChr(hit.chrNo)->actionOutDamageNum();
    }
}

void PuzzleManager::hitEnemy(
    PuzzleEnemyChr& enemy, const PuzzleAttackOrder& order, const PuzzleAttackParam& hit, int earlierHits)
{
    const PuzzleEnemyChr::Hit blow = hitOf(order, hit);
    // Both values are taken before addDamage changes the enemy. The final one is what the enemy
    // loses; the base goes along only for the member's display of the hit.
    const int base = enemy.calcDamageWithDefense(blow), damage = enemy.calcDamage(blow);
    // Several hits of one order on the same enemy share a single effect and sound. A hit on all is
    // left out because hitEnemies shows its common effect.
    if (hit.targetEnemyNo == enemy.getMonsIndex() && earlierHits == 0)
        addEnemyMonsHitEffect(enemy.getMonsIndex(), hit.region, order.kind);
    enemy.addDamage(damage, hit.attackDownPercent, hit.attackDownTurn);
    m_myTeam->getMyChr(hit.chrNo)->hitAttackToEnemyMons({.region = hit.region,
        .enemyRegion = enemy.getCharactorRegion(),
        .target = enemy.figure().targetPos(),
        .base = base,
        .final = damage,
        .fromCarrier = !order.extra.empty(),
        .delay = static_cast<float>(earlierHits) * HIT_INTERVAL});
}

// Lands the same hits at once, without soldiers, effects or numbers, on the team passed in, which
// need not be the one on screen. A hit of 0 is skipped here even if the order allows zero.
void PuzzleManager::addMyMonsToEnemyMonsAttackDirect(const PuzzleAttackOrder& order, PuzzleEnemyTeam& enemies)
{
    const int all = enemies.count();
    for (const PuzzleAttackParam& hit : hitsOf(order)) {
        if (hit.attack <= 0)
            continue;
        for (int i = 0; i < all; ++i) {
            PuzzleEnemyChr& enemy = *enemies.getEnemyMonsFromIndex(i);
            // Hit points are asked for again before each hit, so an enemy that is already down
            // takes no more from the rest of the order.
            if ((hit.targetEnemyNo == i || hit.targetEnemyNo == all) && enemy.getHp() > 0)
                enemy.addDamageDirect(enemy.calcDamage(hitOf(order, hit)), hit.attackDownPercent, hit.attackDownTurn);
        }
    }
}

// Attacks on the team

void PuzzleManager::addEnemyMonsToMyHpBarEffect(int enemy)
{
    addEnemyMonsToMyHpBarEffectWithParam(enemy, m_enemyTeam->getEnemyMonsFromIndex(enemy)->calcAttack());
}

void PuzzleManager::addEnemyMonsToMyHpBarEffectWithParam(int enemy, int damage)
{
    const int attri = m_enemyTeam->getEnemyMonsFromIndex(enemy)->getCharactorRegion();
    // While the enemy team's flag is set, more attacks of the chain follow, and m_catenaAttack
    // remembers that one is running. The first attack after the flag falls closes the chain. If it
    // is set for two of three attacks, the last argument is false, false and then true. Outside a
    // chain the damage goes straight to the team.
    if (m_enemyTeam->getIsCatenaAttack()) {
        m_catenaAttack = true;
        m_myTeam->addDamageCatenaAttack(attri, damage, enemy, false);
    } else if (m_catenaAttack) {
        m_myTeam->addDamageCatenaAttack(attri, damage, enemy, true);
        // Must come after the closing damage, as it clears the chain's sums and its random value
        // on both teams.
        initCatenaAttackAfter();
    } else {
        m_myTeam->addDamage(attri, damage, enemy);
    }
}

void PuzzleManager::addEnemyMonsToMyHpBarEffectWithParamSpecialFile(int enemy, int damage)
{
    m_view->flashDamage();
    addEnemyMonsToMyHpBarEffectWithParam(enemy, damage);
}

void PuzzleManager::initCatenaAttackAfter()
{
    // Puts the shared state of both teams and of this manager back together, so that the next
    // chain starts from its first attack with nothing left over.
    m_catenaAttack = false;
    m_myTeam->setIsFirstAttackOfCatenaAttack(true);
    m_myTeam->setReduceDamageRandValue(0);
    m_enemyTeam->setIsCatenaAttack(false);
    m_enemyTeam->setCatenaResultDamage(0);
    m_enemyTeam->setCatenaDamage(0);
}

// Advantages

int PuzzleManager::balance(int attacker, int defender) const
{
    // Attribute 0 has no row in the table and is neutral at 100 percent. The others count from 1,
    // hence the row is one less.
    const int attribute = QNCommon::getRegionIdFromRegion(attacker);
    return attribute == 0 ? 100 : m_balances[attribute - 1].against(QNCommon::getRegionIdFromRegion(defender));
}

int PuzzleManager::isAffinityRegion(int attacker, int defender) const
{
    const int percent = balance(attacker, defender);
    // Reduces the percentage to a sign: 150 gives 1, 100 gives 0 and 50 gives -1.
    return percent > 100 ? 1 : percent < 100 ? -1 : 0;
}

int PuzzleManager::getAffinityAttack(int attacker, int defender, int value) const
{
    // The product needs 64 bits: 30,000,000 at 150 percent is 4,500,000,000 before the division.
    // Fractions are cut off, so 33 at 150 percent gives 49.
    return static_cast<int>(int64_t{value} * balance(attacker, defender) / 100);
}

// Effects

PuzzleEffect& PuzzleManager::addEffect(int type)
{
    // The list takes over the only reference. Callers may go on filling in the returned effect,
    // because a growing list moves its references and not the effects themselves.
    m_puzzleEffects.push_back(engine::Ref<PuzzleEffect>::adopt(new PuzzleEffect(type)));
    return *m_puzzleEffects.back();
}

void PuzzleManager::addMyHpBarRecoverEffect(int kind)
{
    m_view->showEffect(addEffect(kind == 1   ? PuzzleEffect::RECOVER_NORMAL
                                 : kind == 2 ? PuzzleEffect::RECOVER_BIG
                                             : PuzzleEffect::RECOVER_SMALL));
}

void PuzzleManager::addCoinEffect(int enemy)
{
    // Both flags and no others must be set; one further bit turns the orb back into a coin.
    const bool isOrb = m_TransitionFlag == (FROM_TOWER | BOSS_WAVE_BEGUN);
    PuzzleEffect& effect = addEffect(isOrb ? PuzzleEffect::ORB : PuzzleEffect::COIN);
    effect.enemy = enemy;
    m_view->showEffect(effect);
}

// The sounds of weapons: on one enemy, and on all
static constexpr struct {
    const char *one, *all;
} HIT_SOUNDS[] = {
    {"se/se_05004", "se/se_05009"}, // bow
    {"se/se_05001", "se/se_05006"}, // sword
    {"se/se_05002", "se/se_05007"}, // spear
    {"se/se_05002", "se/se_05007"}, // spear
    {"se/se_05005", "se/se_05010"}, // magic
    {"se/se_05005", "se/se_05010"}, // magic
    {"se/se_05003", "se/se_05008"}, // strike
};
static constexpr int SWORD = 1;

static int knownWeapon(int kind)
{
    // Keeps the index inside the table: a kind of -1 or 7 is treated as a sword.
    return kind >= 0 && kind < static_cast<int>(std::size(HIT_SOUNDS)) ? kind : SWORD;
}

void PuzzleManager::addEnemyMonsHitEffect(int enemy, int attri, int kind)
{
    m_view->playSe(HIT_SOUNDS[knownWeapon(kind)].one);
    // Effect types lie in blocks of five, one block for each weapon and one place for each
    // attribute. Weapon 2 with attribute index 3 gives HIT + 13, so the order of the types must
    // match that of HIT_SOUNDS.
    PuzzleEffect& effect = addEffect(PuzzleEffect::HIT + 5 * knownWeapon(kind) + attributeIndex(attri));
    effect.enemy = enemy;
    m_view->showEffect(effect);
}

void PuzzleManager::addEnemyMonsHitEffectAll(int attri, int kind)
{
    m_view->playSe(HIT_SOUNDS[knownWeapon(kind)].all);
    m_view->showEffect(addEffect(PuzzleEffect::HIT_ALL + 5 * knownWeapon(kind) + attributeIndex(attri)));
}

bool PuzzleManager::isEffectFromType(int type) const
{
    return std::any_of(m_puzzleEffects.begin(), m_puzzleEffects.end(),
        [&](const PuzzleEffect* effect) { return effect->getType() == type; });
}

void PuzzleManager::playSoundForDeleteAlign(int groupsBefore)
{
    // The sound rises with each group already deleted, from se_10000 for the first to se_10019,
    // where it stays from the twentieth on.
    m_view->playSe(engine::format("se/se_100%02d", std::min(groupsBefore, 19)));
}

void PuzzleManager::addLeaderSkillInfoFromChrFlag(int flags)
{
    if (!QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->leaderSkillDisplayOn)
        return;
    for (const int index : {PuzzleMyTeam::LEADER, PuzzleMyTeam::HELPER}) {
        const PuzzleMyChr& member = *m_myTeam->getMyChr(index);
        const MasterLeaderSkillData* skill = member.getLeaderSkillData();
        // The flags are a set of bits, so one call can announce both the leader and the helper. A
        // member without a leader skill is passed over.
        if (flags & member.getChrFlag() && skill)
            m_view->showLeaderSkill(index == PuzzleMyTeam::HELPER, skill->text);
    }
}

// Waits

bool PuzzleManager::isMyAttackWait() const
{
    // True only when nothing of the attack is still under way: no hit effect, no soldier that
    // could yet deliver an order, and nothing the team itself waits for.
    const bool isHitting = std::any_of(m_puzzleEffects.begin(), m_puzzleEffects.end(),
        [](const PuzzleEffect* effect) { return effect->isEnemyHitFromUnit(); });
    return !isHitting && !isPuzzleObjsFromType(PuzzleObj::SOLDIER) && m_myTeam->isMyAttackWait();
}

bool PuzzleManager::isEnemyAttackAfterMySkillWait() const
{
    return !isEffectFromType(PuzzleEffect::MEMBER_TO_ENEMY) && !isPuzzleObjsFromType(PuzzleObj::SOLDIER)
           && m_myTeam->isEnemyAttackAfterMySkillWait();
}

// Rewards

void PuzzleManager::dropItem(int enemy, const std::string& itemId, const std::string& pictureId)
{
    // Items, cards and coins are credited when their pop-up delivers, not when the enemy drops
    // them. Until then they exist only as cargo.
    addPuzzleObj(m_view->itemPopUp(enemy, pictureId), PuzzleItemGet{itemId, enemy});
}

void PuzzleManager::dropCard(int enemy, int rarity)
{
    addPuzzleObj(m_view->cardPopUp(enemy, rarity), PuzzleCardGet{enemy});
}

void PuzzleManager::dropCoins(int enemy, int coins)
{
    addPuzzleObj(m_view->coinPopUp(enemy, coins), PuzzleCoinGet{enemy, coins});
}

void PuzzleManager::getItem(const PuzzleItemGet& item)
{
    m_myTeam->addTreasureCnt(1);
    m_myTeam->addGetItem(item.serialId);
    // Marks the enemy whose item has arrived, after the item has been entered for the team.
    m_enemyTeam->getEnemyMonsFromIndex(item.enemy)->setItemGetIn(true);
}

void PuzzleManager::getCoins(const PuzzleCoinGet& coins)
{
    m_myTeam->addCoin(coins.coins);
    m_enemyTeam->getEnemyMonsFromIndex(coins.enemy)->setTreasureGetIn(true);
}

bool PuzzleManager::isTreasureObj() const
{
    // Goes by the cargo, since coins share their object type with other pop-ups. Delivery only
    // copies the cargo, so this holds until the object leaves the list.
    return std::any_of(m_puzzleObjs.begin(), m_puzzleObjs.end(),
        [](const PuzzleObj* obj) { return std::holds_alternative<PuzzleCoinGet>(obj->getCargo()); });
}

bool PuzzleManager::isFinGetCardAction() const
{
    // Ask only while the enemy team names an enemy that gives a card, as the number is used as an
    // index straight away.
    return m_enemyTeam->getEnemyMonsFromIndex(m_enemyTeam->getGetCardEnemyNo())->isFinCardGetAction();
}

bool PuzzleManager::isFinGetItemAction() const
{
    return m_enemyTeam->getEnemyMonsFromIndex(m_enemyTeam->getGetItemEnemyNo())->isFinItemGetAction();
}
