/*
 * The common base of the screens: it binds the header, footer and background, answers the back
 * key, notices a new game day and brings the game back after a pause. On resume an open
 * maintenance dialog leads to a fresh boot, with a sign-up before it if there is no user id;
 * otherwise a check is sent to the server unless the screen is exempt, and its result reaches the
 * screen through the onResumeConnect methods. Several rules go by the scene's name, so that must
 * be set before they are asked. The time and flag of the day change are static, so they outlast a
 * screen.
 */
#include "ccb/scene/base/CCBSceneLayer.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogModalLayer.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Director.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"
#include "paged_scroll/PagedScrollLayer.h"
#include "protocol/Calendar.h"
#include "records/FriendList.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneLayer);

// -1 means that no time has been noted yet. The first question then takes the current time as its
// reference and so finds no change of day by itself.
int64_t CCBSceneLayer::m_stLastTime = -1;
bool CCBSceneLayer::m_stbDateChanged = false;

CCBSceneLayer::CCBSceneLayer() : m_connectStatus(engine::create<ConnectStatus>())
{
    setKeypadEnabled(true);
}

CCBSceneLayer::~CCBSceneLayer() = default;

void CCBSceneLayer::bindLayout(LayoutBindings& layout)
{
    layout.optional("_ccbHeader", m_ccbHeader);
    layout.optional("_ccbFooter", m_ccbFooter);
    layout.optional("_ccbSpriteBg", m_ccbSpriteBg);
    layout.optional("_ccbEtoENode", m_ccbEtoENode);
}

void CCBSceneLayer::enter()
{
    Layer::enter();
    // A screen that was covered enters again, and the strip must not be added twice.
    if (m_statusBarBacking)
        return;
    const Size fitted = CCBEdgeToEdge::getEtoEResolutionSize();
    m_statusBarBacking = ColourLayer::create({0, 0, 0, 255}, fitted.width, CCBEdgeToEdge::STATUS_BAR_HEIGHT);
    // Placed at the upper edge of the fitted area, so it backs the status bar without covering the
    // layout.
    m_statusBarBacking->setPosition(0, fitted.height);
    addChild(m_statusBarBacking, Z_TOP);
}

void CCBSceneLayer::exit()
{
    releaseAnimationManager();
    cancelRequests(); // A screen that was only covered comes back, and finds none in flight.
    Layer::exit();
}

Node* CCBSceneLayer::getEtoENode()
{
    return m_ccbEtoENode ? m_ccbEtoENode.get() : this;
}

void CCBSceneLayer::layerReplaceScene(std::string_view file, bool fade)
{
    static constexpr float FADE = 0.6f;

    // If the layout cannot be read, the current scene stays.
    Scene* const scene = LayoutReader::readScene(CCBSceneManager::getSceneFilePath(file));
    if (!scene)
        return;
    // The name goes to the first child of the new scene, because the rules on resume, reboot and
    // date notices compare it.
    if (auto* const screen = as<CCBSceneLayer>(scene->children().front()))
        screen->setSceneName(file);
    Director::shared().replaceAll(scene, fade ? FADE : 0);
}

int CCBSceneLayer::getTutorialStep() const
{
    return storedPlayer().tutorial;
}

void CCBSceneLayer::setTutorialStep(int step)
{
    // The whole record is read, changed in one field and stored again, so the other fields keep
    // their values.
    SavePlayerData player = storedPlayer();
    player.tutorial = step;
    storePlayer(player);
}

// ---- The back key

void CCBSceneLayer::keyBack()
{
    if (isAbleKeyBackClicked())
        pressedBack(nullptr, BACK_KEY);
}

bool CCBSceneLayer::isAbleKeyBackClicked() const
{
    const auto blocks = [](const DialogModalLayer* layer) { return layer && layer->m_bActive; };
    // The tutorial shuts off the back key altogether. A modal layer blocks it only while active,
    // so one that merely exists does not.
    return !QNCommon::isTutorial() && !blocks(m_modalLayer) && !blocks(m_resumeModalLayer);
}

// ---- Rules that go by the screen's name

template <size_t count>
static bool isOneOf(const std::string& sceneName, const char* const (&screens)[count])
{
    return std::any_of(std::begin(screens), std::end(screens), [&](const char* screen) { return sceneName == screen; });
}

bool CCBSceneLayer::isResumeConnectScene() const
{
    // A list of exceptions: a new screen takes part in the resume check unless it is named here.
    static constexpr const char* EXCEPT[] = {
        SCENE_AGREEMENT, SCENE_BOOT, SCENE_TERMS, SCENE_SHOP_GEM_PURCHASE, SCENE_ASSETS_DOWNLOAD};
    return !isOneOf(m_sceneName, EXCEPT);
}

bool CCBSceneLayer::isReboootDialogScene() const
{
    static constexpr const char* EXCEPT[] = {
        SCENE_AGREEMENT, SCENE_BOOT, SCENE_TERMS, SCENE_TITLE, SCENE_DATA_TRANSFER};
    return !isOneOf(m_sceneName, EXCEPT);
}

bool CCBSceneLayer::isViewDateChangeScene() const
{
    // Here, unlike the two lists above, the screens that take part are named, so a new screen
    // shows no date notice until it is added.
    static constexpr const char* SCREENS[] = {SCENE_QUEST, SCENE_QUEST_FRIEND_HELP, SCENE_QUEST_START_CHECK,
        SCENE_VIEW_AREA_ENEMY, SCENE_WARRIOR, SCENE_POWER_UP_BASE_SELECT, SCENE_POWER_UP_MAT_SELECT, SCENE_POWER_UP,
        SCENE_EVOLUTION, SCENE_WARRIOR_SELL, SCENE_WARRIOR_BOX, SCENE_SHOP, SCENE_SHOP_GEM, SCENE_SHOP_STAMINA_HEAL,
        SCENE_SHOP_EXPANSION_BOX, SCENE_GACHA, SCENE_GACHA_FRIEND, SCENE_GACHA_RARE_WARRIOR, SCENE_GACHA_SERIAL_CODE,
        SCENE_GACHA_INFO, SCENE_FRIENDS, SCENE_FRIENDS_LIST, SCENE_FRIENDS_MAILBOX, SCENE_FRIENDS_SEARCH,
        SCENE_FRIENDS_SEND_MAIL, SCENE_ETC, SCENE_ETC_ADVICE, SCENE_ETC_ANNOUNCE, SCENE_ETC_INPUT_CODE,
        SCENE_ETC_NAME_CHANGE, SCENE_ETC_OPTION, SCENE_ETC_REFERENCE};
    return isOneOf(m_sceneName, SCREENS);
}

// ---- The game day

bool CCBSceneLayer::isDateChanged()
{
    const int64_t now = QNCommon::getServerClock();
    if (m_stLastTime == -1)
        m_stLastTime = now;
    // The noted time is not moved on here. Once the game day of now differs from that of the noted
    // time, the flag stays set through later calls until setDateChanged() clears it.
    if (gameDay(now) != gameDay(m_stLastTime))
        m_stbDateChanged = true;
    return m_stbDateChanged;
}

void CCBSceneLayer::setDateChanged(bool changed)
{
    // Noting the time together with the flag matters when clearing: with the old time kept, the
    // next isDateChanged() would raise the flag again at once.
    m_stbDateChanged = changed;
    m_stLastTime = QNCommon::getServerClock();
}

int64_t CCBSceneLayer::getNowTime()
{
    // The sum is shifted by the offset and no longer a plain Unix time, so the two must not be
    // mixed in comparisons.
    return QNCommon::getUnixTime() + JAPAN;
}

void CCBSceneLayer::openDateChanged()
{
    CCBSceneInformation::clearViewTag(); // the new day's notice has not been seen
    FriendListManager::timerClear();
    openBaseDialog(BaseText::dateChange);
}

void CCBSceneLayer::completedAnimationSequenceNamed(std::string_view timeline)
{
    const bool isIdle = timeline.find(CCB_TIMELINE_SCENEIDLE) != std::string_view::npos;
    // Remembers only a notice that was really opened. Until then each end of an idle timeline asks
    // again; afterwards this screen does not raise it a second time from here.
    if (isIdle && !m_dateNoticeRaised)
        m_dateNoticeRaised = noticeDateChange();
}

bool CCBSceneLayer::noticeDateChange()
{
    // The order counts: isDateChanged() may note the time or set the flag, so it is asked only on
    // screens that show the notice. True means that the dialog was opened by this call.
    if (!isViewDateChangeScene() || !isDateChanged() || isOpenDateChangedDialog())
        return false;
    openDateChanged();
    return true;
}

// ---- Pause and resume

// Why the game boots again, for the server.
static constexpr int AFTER_MAINTENANCE = 2, AFTER_SIGN_UP = 3;

void CCBSceneLayer::onApplicationPause()
{
    pauseReplayBgmSchedule();
}

void CCBSceneLayer::onApplicationResume()
{
    PagedScrollLayer::m_bApplicationResume = true;
    resumeReplayBgmSchedule();
    // An open maintenance dialog goes before the resume check: the game boots anew, which replaces
    // this screen. Without a user id there is no account to boot with, so the sign-up comes first.
    if (isOpen(DigType::maintenance)) {
        closeMaintenanceDialog();
        if (QNCommon::getUserId().empty())
            signUpAgain();
        else
            boot(AFTER_MAINTENANCE);
    } else if (isResumeConnectScene()) {
        startResumeConnect();
    }
}

void CCBSceneLayer::resumeReplayBgmSchedule()
{
    static constexpr float DELAY = 2;
    // If the application pauses again within these two seconds, pauseReplayBgmSchedule() cancels
    // the call.
    scheduleOnce({this, &CCBSceneLayer::rePlaySoundBgmCallBack}, DELAY);
}

void CCBSceneLayer::pauseReplayBgmSchedule()
{
    unschedule({this, &CCBSceneLayer::rePlaySoundBgmCallBack});
}

void CCBSceneLayer::rePlaySoundBgmCallBack(float)
{
    // Music that already plays again is left alone, so it does not start over.
    if (!QNResourceManager::sharedSoundManager()->isPlayingSoundBgm())
        QNResourceManager::sharedSoundManager()->rePlaySoundBgm();
}

void CCBSceneLayer::startResumeConnect()
{
    // Set before the hook and the request, as screens may poll it to learn when the check is over.
    setCheckOnResume(true);
    onResumeConnectStart();
    sendResumeCheck(0);
}

void CCBSceneLayer::sendResumeCheck(float delay)
{
    const auto done = [this](QNHttpResponseData&) {
        // The order matters to screens: during onResumeConnectSuccess() the flag still reads as
        // checking. The date notice comes last, when the error dialog is closed and the screen is
        // restored.
        closeBaseDialog(DigType::resumeError);
        onResumeConnectSuccess();
        setCheckOnResume(false);
        noticeDateChange();
    };
    request({.api = "tool/boot",
        .done = done,
        .failed = [this] { onResumeConnectError(); },
        .delay = delay,
        .mode = CHECK_RESUME,
        .locksInput = false});
}

// ---- The way back in after a maintenance

void CCBSceneLayer::signUpAgain()
{
    QNCommon::calcUUID();
    request({.api = "tool/signup", .done = [this](QNHttpResponseData& reply) {
                 // The new id is set and saved before boot() sends the next request.
                 QNCommon::setUserId(reply.getUserID());
                 QNCommon::saveUserKeyData();
                 boot(AFTER_SIGN_UP);
             }});
}

void CCBSceneLayer::boot(int invoker)
{
    request({"tool/boot", {{"invoker_type", json::value(invoker)}}, [this](QNHttpResponseData& reply) {
                 // The list must be loaded from the reply before the next scene is asked for,
                 // since nextSceneFile() is not given the reply itself.
                 CCBSceneAssetsDownload::loadAssetsList(reply);
                 m_nextSceneFile = CCBSceneAssetsDownload::nextSceneFile();
                 if (Scene* const scene = CCBSceneManager::sharedCCBSceneManager()->createScene(
                         CCBSceneManager::getSceneFilePath(m_nextSceneFile), {}, nullptr))
                     Director::shared().replaceAll(scene, 0);
             }});
}
