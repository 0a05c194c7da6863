/*
 * Counts out what was won: coins, experience with its rank-ups, the reward for a first clear, the
 * points of an event or tower, then cards and items. initResult has to come first and sets
 * m_visualPlayer back to the state before the battle; later steps raise it, and updateHeader joins
 * it with the numbers that the counters have reached. startGauge, rankUp and beginNewRank form a
 * loop that runs until m_expLeft is used up. Cards open one by one, each icon reporting back
 * before the next.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/gacha/CCBSceneGetWarriorDirection.h"
#include "ccb/scene/quest/CCBSceneQuestResult.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "protocol/Limits.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleReward.h"
#include "save/StoredPlayer.h"

using namespace engine;
using Result = CCBSceneQuestResult;
using Gains = DungeonClearInfo;

static constexpr float COUNT_SECONDS = 0.4f;
static constexpr char FANFARE[] = "jingle/jg_00004";

// What it takes to leave the rank behind; 0 for the highest.
static int expOfRank(int rank)
{
    return masterRank(rank + 1).necessary_exp;
}

// ---- The player as he was before the battle

void Result::initResult()
{
    saveStore().getPlayerData(&m_visualPlayer);
    m_visualPlayer.rank = Gains::nowRank;
    m_visualPlayer.stamina = Gains::nowStamina;
    m_visualPlayer.staminaMax = Gains::nowStaminaMax;
    m_visualPlayer.battle_point = Gains::nowBattlePoint;
    m_visualPlayer.battle_pointMax = Gains::nowBattlePointMax;
    m_visualPlayer.stone = Gains::totalStone - Gains::getStone - Gains::getMissionFstone;
    m_expLeft = Gains::getExp;
    // Example: a totalExp of 1250 with 100 just won, in a rank that begins at 1000, gives 1250 -
    // 100 - 1000 = 150 points already in the rank.
    m_expInRank = static_cast<int>(Gains::totalExp - Gains::getExp - masterRank(Gains::nowRank).accumulate_exp);

    m_ccbLabelScenarioName->setText(chosenQuest::name());
    m_ccbLabelAreaName->setText(chosenQuest::areaName());
    for (CCBCountNumObj* const counter :
        {m_ccbLabelGetCoin, m_ccbLabelGetExp, m_ccbLabelGetEventPt, m_ccbLabelGetEnemyPt, m_ccbLabelGetTurnPt,
            m_ccbLabelGetTotalPt, m_ccbLabelGetTower, m_ccbLabelGetDistance}) {
        // A layout may lack some of these counters. m_ccbLabelNextExp is not in the list: it gets
        // no delegate here, and no step waits for its end.
        if (!counter)
            continue;
        counter->setDelegate(this);
        counter->setCountSeFl(true);
        counter->setFormatType(CCBCountNumObj::FORMAT_THOUSANDS);
    }
    m_ccbLabelNextExp->setFirstLabel("あと");
    m_ccbLabelNextExp->setFormatType(CCBCountNumObj::FORMAT_THOUSANDS);
    updateGauge();

    // Friends of a three-team quest share one dialog.
    for (Dictionary* const helper : chosenQuest::helpers()) {
        if (!chosenQuest::takesThreeTeams() || helper->integer("friend") == 0)
            m_helpers.push_back(helper);
    }
    CCBScenePartsHeader::setNowPlayerUpdate(false);
    updateHeader();
}

void Result::updateHeader()
{
    SavePlayerData& player = m_visualPlayer;
    const int64_t coinsBefore = int64_t{Gains::totalCoin} - Gains::getCoin - Gains::getMissionCoin;
    // Summed in 64 bits and capped before the cast, so that coins close to the limit cannot
    // overflow.
    player.coin = static_cast<int>(std::min<int64_t>(coinsBefore + m_ccbLabelGetCoin->getNNumber(), MOST_COINS));
    player.exp = static_cast<int>(Gains::totalExp - Gains::getExp + m_ccbLabelGetExp->getNNumber());
    // Only a value below its maximum is computed anew, so the refill that takeNewLimits makes at a
    // rank-up stays.
    if (player.stamina < player.staminaMax)
        player.stamina = saveStore().getStaminaForFixing(Gains::nowStamina);
    if (player.battle_point < player.battle_pointMax)
        player.battle_point = saveStore().getBattlePointForFixing2(Gains::nowBattlePoint, Gains::battlePointHealTime);
    CCBScenePartsHeader::setFixingPlayerData(player, Gains::battlePointHealTime);
}

void Result::addVisualStone(int count)
{
    m_visualPlayer.stone = std::min(m_visualPlayer.stone + count, Gains::totalStone);
}

// ---- Coins, experience and ranks

void Result::count(CCBCountNumObj* counter, int amount, Step atItsEnd)
{
    // Without a step the counter just runs along, and the awaited one is left as it is. In a group
    // of counters only one may name a step, as a second would overwrite the first.
    if (atItsEnd) {
        m_awaitedCounter = counter;
        m_afterCount = atItsEnd;
    }
    if (counter)
        counter->setActionAddNumber(amount, COUNT_SECONDS);
}

void Result::countCoins()
{
    count(m_ccbLabelGetCoin, Gains::getCoin, &Result::showExperience);
}

void Result::showExperience()
{
    play(this, "SceneGetEXP", &Result::startGauge);
}

static int percentOf(int part, int whole)
{
    // 64 bits keep the product from overflowing. A whole of 0, as at the highest rank, gives 0:
    // nothing is covered and the gauge is full.
    return whole > 0 ? static_cast<int>(int64_t{part} * 100 / whole) : 0;
}

void Result::updateGauge()
{
    const int whole = expOfRank(m_visualPlayer.rank), missing = std::max(whole - m_expInRank, 0);
    m_ccbLabelNextExp->setActionNumber(missing);
    m_ccbSpriteGaugeGetExp->setActionPercent(percentOf(missing, whole));
}

// Counts to the end of the rank at most, and comes back here.
void Result::startGauge()
{
    const int whole = expOfRank(m_visualPlayer.rank), missing = whole - m_expInRank;
    // Takes back hurryGauge from the last round, which is meant for taps during the counting.
    m_onTap = nullptr;
    // The highest rank has no end to count to, so the rest goes into the number in one go.
    if (whole == 0) {
        count(m_ccbLabelGetExp, std::exchange(m_expLeft, 0), &Result::showFirstClear);
    } else if (missing <= 0) {
        // Asked before m_expLeft, because experience that fills the rank exactly leaves 0 and must
        // still bring the rank-up.
        rankUp();
    } else if (m_expLeft <= 0) {
        showFirstClear();
    } else {
        // Example: 150 of 200 are in the rank and 100 are left. 50 are counted, the cover shrinks
        // to 0 percent, and the next round finds nothing missing and calls rankUp; the other 50
        // wait for the new rank.
        const int amount = std::min(m_expLeft, missing);
        m_expLeft -= amount;
        m_expInRank += amount;
        count(m_ccbLabelGetExp, amount, &Result::startGauge);
        count(m_ccbLabelNextExp, -amount);
        m_ccbSpriteGaugeGetExp->setActionToPercent(percentOf(missing - amount, whole), COUNT_SECONDS);
        onTap(&Result::hurryGauge);
    }
}

void Result::rankUp()
{
    int& rank = m_visualPlayer.rank;
    const int oldRank = rank++;
    // After a tap, ranks that the remaining experience fills are passed at once. With 500 left and
    // costs of 200, 250 and 300 it passes two ranks and keeps 50 for the third. The test for > 0
    // stops at the highest rank, whose cost of 0 would otherwise keep the loop going forever.
    for (; m_isGaugeFast && expOfRank(rank) > 0 && m_expLeft >= expOfRank(rank); ++rank) {
        m_expLeft -= expOfRank(rank);
        // What is skipped does not go through count, so the number is set directly.
        m_ccbLabelGetExp->setActionNumber(Gains::getExp - m_expLeft);
    }
    playSe(FANFARE);
    m_ccbRunkUpObj->m_ccbLabelText->setText(format("ランク %d", rank));
    play(m_ccbRunkUpObj, "RankObjRankUpIn", &Result::awaitRankUpTap);
    openMessageDialog(takeNewLimits(oldRank), 160);
    m_ccbHeader->setIsRankUp(true);
}

std::string Result::takeNewLimits(int oldRank)
{
    // Compares just the first and the last rank, so ranks passed in one go share one text.
    const MasterUserRankExpData before = masterRank(oldRank), now = masterRank(m_visualPlayer.rank);
    std::string text;
    if (now.max_teamcost_num > before.max_teamcost_num)
        text += format("総コストの上限が%dになりました。\n", now.max_teamcost_num);
    if (now.max_stamina_num > before.max_stamina_num) {
        text += format("最大APの上限が%dになりました。\n", now.max_stamina_num);
        m_visualPlayer.staminaMax = now.max_stamina_num;
    }
    if (now.max_friend_num > before.max_friend_num)
        text += format("フレンドの上限が%dになりました。\n", now.max_friend_num);
    // Comes after staminaMax has been raised, so that the refill reaches the new maximum.
    m_visualPlayer.stamina = m_visualPlayer.staminaMax;
    m_visualPlayer.battle_point = m_visualPlayer.battle_pointMax;
    return text + "APが全回復しました。";
}

void Result::closeRankUp()
{
    play(m_ccbRunkUpObj, "RankObjRankUpOut", &Result::beginNewRank);
}

void Result::beginNewRank()
{
    closeDialog();
    // The new rank starts at 0, since startGauge counts no further than the end of a rank; what
    // goes beyond is still in m_expLeft.
    m_expInRank = 0;
    updateGauge();
    then(&Result::startGauge);
}

// ---- The first clear, and the points of an event

void Result::showFirstClear()
{
    if (!Gains::isFirstComplete) {
        checkLimitOverCoin();
        return;
    }
    const int gems = QNCommon::getStoneValueNewClearReward();
    addVisualStone(gems);
    playSe(FANFARE);
    m_ccbResultFirstClearObj->startEffect();
    play(m_ccbResultFirstClearObj, "resultFirstClear_in", &Result::awaitFirstClearTap);
    openMessageDialog(format("ダイヤを%d個獲得しました!", gems), 150);
}

void Result::closeFirstClear()
{
    closeDialog();
    if (DungeonSelect::tutorialNo == 1)
        setTutorialDialog();
    play(m_ccbResultFirstClearObj, "resultFirstClear_Out", &Result::checkLimitOverCoin);
}

void Result::checkLimitOverCoin()
{
    m_ccbResultFirstClearObj->setVisible(false);
    if (int64_t{storedPlayer().coin} + Gains::getCoin < MOST_COINS) {
        offerPoints();
        return;
    }
    beginDialog()->addItemString("資金が上限に達しているため\nこれ以上獲得することが\nできませんでした。", "info_1");
    openDialog("limitOverCoin_OK", &Result::offerPoints);
}

static bool hasEventPoints()
{
    return Gains::getEventPt > 0 && QNCommon::isEventQuest(DungeonSelect::questId);
}

static bool hasTowerPoints()
{
    return Gains::getTowerPt > 0 && QNCommon::isTowerQuest(DungeonSelect::questId);
}

void Result::offerPoints()
{
    // The tap leads to the points only if some were won in a quest of that kind, otherwise
    // straight to the drops.
    onTap(hasEventPoints() || hasTowerPoints() ? &Result::showPoints : &Result::showDrops);
}

void Result::showPoints()
{
    play(this, hasEventPoints() ? "SceneGetEventPt" : "SceneGetTowerPt", &Result::countPoints);
}

void Result::countPoints()
{
    if (!hasEventPoints()) {
        count(m_ccbLabelGetTower, Gains::getTowerPt, &Result::offerDrops);
        count(m_ccbLabelGetDistance, Gains::getTowerDistance);
        return;
    }
    // The first counter names the step, and the others run beside it for the same time. getEventPt
    // is without the bonuses: 100 with 20 and 5 makes a total of 125.
    count(m_ccbLabelGetEventPt, Gains::getEventPt, &Result::offerDrops);
    count(m_ccbLabelGetEnemyPt, Gains::getEventPowerfulEnemyBonusPt);
    count(m_ccbLabelGetTurnPt, Gains::getEventTurnBonusPt);
    count(m_ccbLabelGetTotalPt, Gains::getEventPt + Gains::getEventPowerfulEnemyBonusPt + Gains::getEventTurnBonusPt);
}

// ---- Cards and items

void Result::markEmptyRows()
{
    m_ccbGetCharacterNone->setVisible(Gains::getCharacterData.empty());
    m_ccbGetItemNone->setVisible(Gains::getItemData.empty());
}

void Result::showDrops()
{
    markEmptyRows();
    // A second row of cards needs the room, so the items move down by one row.
    if (std::ssize(Gains::getCharacterData) > CCBGetCardIconObj::PER_ROW)
        m_ccbGetItemNode->setY(m_ccbGetItemNode->y() - CCBGetCardIconObj::ROW_HEIGHT);
    play(this,
        hasEventPoints()   ? "SceneGetEventPtToMonsters"
        : hasTowerPoints() ? "SceneGetTowerPtToMonsters"
                           : "SceneGetMonsters",
        &Result::setGetCharacter);
}

// The icons' parents stand in the middle of their first row. Answers the seconds until all have arrived.
static float slideIn(const std::vector<Ref<CCBGetCardIconObj>>& icons)
{
    float seconds = 0;
    for (CCBGetCardIconObj* const icon : icons) {
        const int row = icon->getCount() / CCBGetCardIconObj::PER_ROW;
        icon->setPosition(icon->x() - 160, static_cast<float>(-CCBGetCardIconObj::ROW_HEIGHT * row));
        // The slowest icon decides. Without icons the answer stays 0 and the next step follows
        // without delay.
        seconds = std::max(seconds, icon->startInAction());
    }
    return seconds;
}

void Result::setGetCharacter()
{
    const int count = static_cast<int>(Gains::getCharacterData.size());
    for (int index = 0; index < count; ++index) {
        PuzzleAddCharacter* const card = Gains::getCharacterData[index];
        // A card without an icon is left out, so m_cardIcons can be shorter than the data;
        // openNextCard goes by the icons.
        if (CCBGetCardIconObj* const icon = CCBGetCardIconObj::readObjFile()) {
            icon->initWithCharacterData(card, m_ccbGetCharacterIcon, index, count, card->getGetNew());
            icon->setDelegate(this);
            m_cardIcons.push_back(icon);
        }
    }
    then(&Result::setGetItem, slideIn(m_cardIcons));
}

void Result::setGetItem()
{
    const int count = static_cast<int>(Gains::getItemData.size()), cards = static_cast<int>(m_cardIcons.size());
    for (int index = 0; index < count; ++index) {
        PuzzleAddItem* const item = Gains::getItemData[index];
        if (CCBGetCardIconObj* const icon = CCBGetCardIconObj::readObjFile()) {
            icon->initWithItemData(item, m_ccbGetItemIcon, index, count, item->getGetNew(), cards);
            m_itemIcons.push_back(icon);
        }
    }
    then(&Result::openNextCard, slideIn(m_itemIcons));
}

void Result::openNextCard()
{
    if (m_openedCards < m_cardIcons.size()) {
        // The index moves on before the card opens, so that the answer finds the next one. The
        // chain then rests until the icon calls compCharacterOpen or getNewCharacter.
        m_cardIcons[m_openedCards++]->openAction(false);
        return;
    }
    run(CCB_TIMELINE_SCENEIDLE);
    dropUnusedPictures();
    then(Gains::getTowerText.empty() ? &Result::offerNotices : &Result::showDistanceReward);
}

void Result::compCharacterOpen(CCBGetCardIconObj* icon)
{
    icon->playOpenSound();
    then(&Result::openNextCard);
}

// A card that the player has never had makes its entrance on a screen of its own.
void Result::getNewCharacter(CCBGetCardIconObj* icon)
{
    // Names the next step before the visit, so that the following card has its turn afterwards.
    compCharacterOpen(icon);
    Dictionary* const parameter = CCBSceneGetWarriorDirection::createParameterFromInventoryId(
        as<PuzzleAddCharacter>(icon->getPCharaInfo())->getInventryID(), SCENE_GACHA_RARE_WARRIOR, CCB_TIMELINE_SCENEIN,
        true);
    parameter->set("scenePop", 1);
    CCBSceneGetWarriorDirection::greetVoiceFlag = true;
    // The first new card leaves by a timeline of its own, later ones by the common one.
    const char* const out = std::exchange(m_hasShownNewCard, true) ? CCB_TIMELINE_SCENETOSTATUS : "SceneOutNewWarrior";
    visit(SCENE_GET_WARRIOR_DIRECTION, {out, "SceneInFriend", parameter}, CCB_TIMELINE_SCENEIDLE);
}
