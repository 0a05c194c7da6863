/*
 * Shows the versions and server address as they stand when the screen opens, and two clocks that a
 * timer keeps current. enter() copies the master's metadata into the labels once, so a later
 * change appears only when the screen is entered again. myUpdate() then rewrites both clock texts
 * on each tick from a single reading of the server time. The labels must be bound before enter(),
 * which uses them unchecked. The one working button flips a static flag that belongs to another
 * scene.
 */
#include "ccb/scene/debug/CCBSceneDebug.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestTop.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "framework/QNHttpClient.h"
#include "protocol/Calendar.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneDebug);

void CCBSceneDebug::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbLabelAppliVersion", m_ccbLabelAppliVersion);
    layout.member("_ccbLabelMasterVersion", m_ccbLabelMasterVersion);
    layout.member("_ccbLabelMasterBuild", m_ccbLabelMasterBuild);
    layout.member("_ccbLabelMasterUpdate", m_ccbLabelMasterUpdate);
    layout.member("_ccbLabelAccessUrl", m_ccbLabelAccessUrl);
    layout.member("m_ccbTimeLocal", m_ccbTimeLocal);
    layout.member("m_ccbTimeJapan", m_ccbTimeJapan);
    layout.member("_ccbLocationIconButton", m_ccbLocationIconButton);
    layout.member("_matchlessDebugButton", m_matchlessDebugButton);
    layout.control("pressedMatchlessDebug:", &CCBSceneDebug::pressedMatchlessDebug);
    bindInert(layout, {"Return", "HttpClient", "DisplayStatus", "TestView", "Puzzle", "TestView2", "AddPackage",
                          "DeleteSave", "TutorialSet", "TutorialSkip", "AddFriendPt", "AddCharacter", "AdjustStamina",
                          "AdjustCoin", "AdjustStone", "ReleaseArea", "LocationIcon", "LocalTime", "ViewAreaEnemy",
                          "DebugReference", "DebugScene1", "DebugScene2", "DebugScene3", "DebugSceneRoulette"});
}

void CCBSceneDebug::enter()
{
    DebugLayer::enter();
    MasterMetaData world;
    master().getMetaData(&world);
    m_ccbLabelAppliVersion->setText(QNCommon::getVersionString());
    m_ccbLabelMasterVersion->setText(world.version);
    m_ccbLabelMasterBuild->setText(world.build);
    m_ccbLabelMasterUpdate->setText(world.update);
    m_ccbLabelAccessUrl->setText("http://" + CONNECT_SERVER_DOMAIN);
    m_ccbLocationIconButton->setTitle(CCBSceneQuest::m_bDebugAllIcon ? "ICON 全表示" : "ICON 選択表示");
    scheduleEvery({this, &CCBSceneDebug::myUpdate}, 0.01f);
}

void CCBSceneDebug::pressedMatchlessDebug(Object*, unsigned)
{
    // The reference writes through to the other scene's static, so the choice outlives this
    // screen.
    bool& isOn = CCBSceneMatchlessQuestTop::m_isDebugCheck;
    isOn = !isOn;
    m_matchlessDebugButton->setTitle(isOn ? "MusouDebugON" : "MusouDebugOFF");
}

// ---- The clocks

static LocalTime universalTime(int64_t seconds)
{
    // The caller has already added the zone's shift to the seconds. A clock with offset 0 splits
    // them into date and time without putting the device's own offset on top.
    SteppedClock zoneless;
    zoneless.setZone("GMT", 0);
    return zoneless.local(seconds);
}

static std::string clockText(const char* place, const LocalTime& time)
{
    return format("%s %d/%d/%d %d:%d:%d(%d %d %s)", place, time.year, time.month, time.day, time.hour, time.minute,
        time.second, time.daylightSaving, time.offset, time.zone.c_str());
}

void CCBSceneDebug::myUpdate(float)
{
    const int64_t now = QNCommon::getServerClock(), japan = now + JAPAN;
    // The present time and the end are both on the shifted scale, so the shift cancels out when
    // one is taken from the other.
    const auto countdown = [japan](int days) { return getRemainingTimeText(japan, getlastDate(japan, days)); };
    m_ccbTimeLocal->setText(clockText("現地", engine::clock().local(now)));
    m_ccbTimeJapan->setText(
        clockText("日本", universalTime(japan)) + "\n１日後：" + countdown(1) + " ２日後:" + countdown(2));
}

int64_t CCBSceneDebug::getlastDate(int64_t time, int days)
{
    return QNCommon::getlastDate(time, days);
}

std::string CCBSceneDebug::getRemainingTimeText(int64_t now, int64_t end)
{
    const int64_t left = end - now;
    // Counts a started unit as a whole one. Each figure is the full time in its unit, not the rest
    // after the larger one: with 90000 seconds left, 90000 / 86400 + 1 gives 2 days and 90000 /
    // 3600 + 1 gives 26 hours.
    const auto begun = [left](int64_t unit) { return static_cast<int>(left / unit + 1); };
    if (left <= 0)
        return "オーバー";
    if (left >= DAY)
        return format("%2d日(%2d時間)", begun(DAY), begun(HOUR));
    if (left >= HOUR)
        return format("%2d時間(%2d分)", begun(HOUR), begun(MINUTE));
    return format("%2d分(%2d秒)", begun(MINUTE), begun(1));
}
