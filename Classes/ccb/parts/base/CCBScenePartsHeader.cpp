/*
 * Fills the bar's labels and gauges from player data and refreshes them with each update.
 * updateStatusHeader() picks the data; showStamina(), showBattlePoints() and missingExp() turn it
 * into texts and percentages of what is missing, and moveGauge() hands those to the bars. The
 * player on show and the last gauge positions are static, so a new header carries on from the
 * previous one. Touches take a separate path, through showNextRank() to a dialog.
 */
#include "ccb/parts/base/CCBScenePartsHeader.h"

#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "protocol/Points.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsHeader);

CCBScenePartsHeader::~CCBScenePartsHeader() = default;

void CCBScenePartsHeader::bindLayout(LayoutBindings& layout)
{
    // Both tables are indexed by Gauge, so their entries must stay in the order of that enum.
    static constexpr const char* BLACK_GAUGES[GAUGES] = {"_ccbSpriteExpBlack", "_ccbSpriteStaminaBlack",
        "_ccbSpriteBp1Black", "_ccbSpriteBp2Black", "_ccbSpriteBp3Black"};
    static constexpr const char* COLOURED_BARS[GAUGES] = {
        "_ccbSpriteExpBlue", "_ccbSpriteStaminaPink", "_ccbSpriteBp1Pink", "_ccbSpriteBp2Pink", "_ccbSpriteBp3Pink"};

    layout.member("_ccbLabelUsrName", m_ccbLabelUsrName);
    layout.member("_ccbLabelRank", m_ccbLabelRank);
    layout.member("_ccbLabelGem", m_ccbLabelGem);
    layout.member("_ccbLabelMoney", m_ccbLabelMoney);
    layout.member("_ccbLabelStamina", m_ccbLabelStamina);
    layout.member("_ccbLabelHealTimeNode", m_ccbLabelHealTimeNode);
    layout.member("_ccbLabelHealTimeMin", m_ccbLabelHealTimeMin);
    layout.member("_ccbLabelHealTimeSec", m_ccbLabelHealTimeSec);
    layout.member("_ccbLabelBpTimeNode", m_ccbLabelBpTimeNode);
    layout.member("_ccbLabelBpTimeMin", m_ccbLabelBpTimeMin);
    layout.member("_ccbLabelBpTimeSec", m_ccbLabelBpTimeSec);
    layout.member("_ccbSpriteHealTime", m_ccbSpriteHealTime);
    layout.member("_ccbLabelHealText", m_ccbLabelHealText);
    layout.member("_ccbNodeRank", m_ccbNodeRank);
    for (int gauge = 0; gauge < GAUGES; ++gauge) {
        layout.member(BLACK_GAUGES[gauge], m_blackGauges[gauge]);
        layout.member(COLOURED_BARS[gauge], m_colouredBars[gauge]);
    }
    layout.member("_ccbLayerHeader", m_ccbLayerHeader);
}

void CCBScenePartsHeader::enter()
{
    Node::enter();
    // Comes before the first refresh: m_wantedPer is all zeros in a new header, and moveGauge()
    // would compare with those instead of what the last header showed.
    for (int gauge = 0; gauge < GAUGES; ++gauge)
        setGauge(static_cast<Gauge>(gauge), m_lastPer[gauge]);
    updateStatusHeader();
    // With the flag set, the delegate and the updates are not set up a second time. It holds for
    // one entry and is cleared below.
    if (!m_reEnterFlag) {
        if (m_ccbLayerHeader)
            m_ccbLayerHeader->setDelegate(this);
        scheduleUpdate();
    }
    m_reEnterFlag = false;
    setGauge(EXP, missingExp());
}

void CCBScenePartsHeader::update(float)
{
    updateStatusHeader();
    // The exchange uses up the request even when the layout has no rank node, so one
    // setIsRankUp(true) plays the effect at most once.
    if (!std::exchange(m_isRankUp, false) || !m_ccbNodeRank)
        return;
    if (!m_rankUpEffect) {
        m_rankUpEffect = LayoutReader::readOrEmpty("interface/obj/CCBRankUpEffectObj.ccbi");
        m_ccbNodeRank->addChild(m_rankUpEffect);
    }
    Timelines::of(m_rankUpEffect)->run("Default Timeline");
}

// The snapshot lasts only while live updates are off; otherwise the next updateStatusHeader()
// overwrites it with the stored player.
void CCBScenePartsHeader::setFixingPlayerData(const SavePlayerData& player, int64_t battlePointHealTime)
{
    m_playerData = player;
    m_battlePointHealTime = battlePointHealTime;
}

// ---- The values

void CCBScenePartsHeader::updateStatusHeader()
{
    const SavePlayerData player = storedPlayer();
    // Live mode copies the stored player, then replaces stamina and battle points with what the
    // store's getters return. A snapshot stays untouched, though the name below still comes from
    // the stored player.
    if (m_nowPlayerUpdate) {
        m_playerData = player;
        m_playerData.stamina = saveStore().getStamina();
        m_playerData.battle_point = saveStore().getBattlePoint();
    }
    showText(m_ccbLabelUsrName, player.name);
    showNumber(m_ccbLabelRank, m_playerData.rank);
    showText(m_ccbLabelGem, QNCommon::stringThousandsSeparator(m_playerData.stone));
    showText(m_ccbLabelMoney, QNCommon::stringThousandsSeparator(m_playerData.coin));
    moveGauge(EXP, missingExp());
    showStamina();
    showBattlePoints();
}

static int percentOf(double part, double whole)
{
    // Cuts off the fraction. A whole of zero gives 0, which is a full gauge.
    return whole > 0 ? static_cast<int>(part / whole * 100) : 0;
}

// Experience is a running total. With necessary_exp 100, accumulate_exp 500, diff_exp 20 and exp
// 560, 620 - 560 leaves 60; missingExp() divides that by 100 + 20 and gets 50 percent.
static int expToNextRank(const SavePlayerData& player)
{
    const MasterUserRankExpData rank = masterRank(player.rank);
    return rank.necessary_exp + rank.accumulate_exp + rank.diff_exp - player.exp;
}

int CCBScenePartsHeader::missingExp()
{
    const MasterUserRankExpData rank = masterRank(m_playerData.rank);
    return percentOf(expToNextRank(m_playerData), rank.necessary_exp + rank.diff_exp);
}

static void showTime(Label* minutes, Label* seconds, int time)
{
    showNumber(minutes, time / 60);
    showText(seconds, format("%02d", time % 60));
}

void CCBScenePartsHeader::showStamina()
{
    const int points = m_playerData.stamina, most = m_playerData.staminaMax;
    const bool grows = points < most;
    showText(m_ccbLabelStamina, format("%d/%d", points, most));
    showNode(m_ccbLabelHealTimeNode, grows);
    showNode(m_ccbSpriteHealTime, grows);
    showNode(m_ccbLabelHealText, grows);
    if (grows)
        showTime(m_ccbLabelHealTimeMin, m_ccbLabelHealTimeSec, saveStore().getStaminaUpRemainTime());
    moveGauge(STAMINA, percentOf(most - points, most));
}

// The three gauges empty one after the other. The point under way counts as far as it has grown.
void CCBScenePartsHeader::showBattlePoints()
{
    static constexpr Gauge ORDER[] = {BATTLE_POINT_3, BATTLE_POINT_2, BATTLE_POINT_1};

    const int points = m_playerData.battle_point, most = m_playerData.battle_pointMax;
    const int toNext = m_nowPlayerUpdate ? saveStore().getBattlePointUpRemainTime()
                                         : saveStore().getBattlePointUpRemainTime2(m_battlePointHealTime);
    showNode(m_ccbLabelBpTimeNode, points < most);
    showTime(m_ccbLabelBpTimeMin, m_ccbLabelBpTimeSec, toNext);

    // The three gauges share a scale of 300 percent. With 1 of 3 points and half the interval
    // gone, grown is 1.5 and missing is 150: the loop gives 100 to the third gauge, 50 to the
    // second and 0 to the first. If grown exceeds most, the negative result becomes 0.
    const double grown = points + (BATTLE_POINT_INTERVAL - toNext) / double{BATTLE_POINT_INTERVAL};
    int missing = std::max(percentOf((most - grown) * std::size(ORDER), most), 0);
    for (const Gauge gauge : ORDER) {
        moveGauge(gauge, std::min(missing, 100));
        missing = std::max(missing - 100, 0);
    }
}

// ---- The gauges

void CCBScenePartsHeader::moveGauge(Gauge gauge, int percent)
{
    static constexpr float SECONDS = 0.5f;

    CCBGaugeBarObj* const bar = m_blackGauges[gauge];
    if (!bar)
        return;
    // This runs every frame, so an action starts only when the target changes; otherwise it would
    // be started afresh each time. The position is saved on each call, so that the next header can
    // take over in the middle of a move.
    if (percent != std::exchange(m_wantedPer[gauge], percent))
        bar->setActionToPercent(percent, SECONDS);
    m_lastPer[gauge] = bar->getNPercent();
}

void CCBScenePartsHeader::setGauge(Gauge gauge, int percent)
{
    if (m_blackGauges[gauge])
        m_blackGauges[gauge]->setActionPercent(percent);
    m_wantedPer[gauge] = m_lastPer[gauge] = percent;
}

// ---- The way to the next rank

void CCBScenePartsHeader::openHeaderDialog()
{
    static constexpr int IN_FRONT = 100;

    if (!m_headerDialog) {
        m_headerDialog = DialogObj::dialogWithFrameNode(this, DialogObj::FrameType::sharpScroll);
        m_headerDialog->addItemBmpString("", Align::left, DIInsetsSpase(), "info_1");
        addChild(m_headerDialog, IN_FRONT);
    }
    // Read at each opening from the stored player, not from m_playerData, so a snapshot does not
    // affect this text.
    const SavePlayerData player = storedPlayer();
    m_headerDialog->getObjFromitemId("info_1")->setString(
        format("ランク:%d\n現在のEXP:%d\nランクアップまで:%d", player.rank, player.exp, expToNextRank(player)));
    m_headerDialog->open();
}

void CCBScenePartsHeader::showNextRank(Point touch)
{
    if (!m_headerDialog || !m_headerDialog->isOpen())
        openHeaderDialog();

    // Over the header beside the finger, on the side that has more room, and whole on the screen.
    const auto [width, height] = m_headerDialog->getFrameSize();
    const float middle = Director::shared().size().width / 2;
    // A frame wider than the screen would make this negative and cross the bounds of std::clamp,
    // which is undefined; 0 centres it instead. With a screen of 320 and a frame of 200, reach is
    // 60, and a touch at 100 gives 100 + 200 - 160 = 140, held at 60.
    const float reach = std::max(middle - width / 2, 0.0f);
    const float x = touch.x + (touch.x <= middle ? width : -width) - middle;
    m_headerDialog->setPosition(
        {std::clamp(x, -reach, reach), -std::max(m_ccbLayerHeader->contentSize().height, height) / 2});
}

void CCBScenePartsHeader::touchLayerEnd(Point)
{
    if (m_headerDialog)
        m_headerDialog->close();
}
