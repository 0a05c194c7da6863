/*
 * Shows a caution and then the title, from which a tap leads on to the loading screen. m_view
 * keeps the order: waiting for the first news, caution, appearing, title. The timer and the taps
 * on start look at it before they act, so one that comes late changes nothing. The end of the
 * entrance timeline makes the title touchable, and the end of the closing one opens the next
 * scene. Two of the buttons fetch texts from the server for a dialog, with touches off in the
 * meantime.
 */
#include "ccb/scene/boot/CCBSceneTitle.h"

#include "AppDelegate.h"
#include "BuildSettings.h"
#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemScrollViewObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/parts/boot/CCBScenePartsTitleStart.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/java/Services.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNAssetsManager.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneTitle);

// The kinds of "load/topinfo", which are also the keys of its reply.
static constexpr char FUTURE[] = "future", SUPPORT[] = "support";

static constexpr char PICTURE[] = "images/layout/title.png";

CCBSceneTitle* CCBSceneTitle::sm_pSharedScene = nullptr;

// A new title may take the place of an old one, which then goes last.
CCBSceneTitle::CCBSceneTitle()
{
    sm_pSharedScene = this;
}

CCBSceneTitle::~CCBSceneTitle()
{
    if (!m_scheduledPicture.empty())
        TextureCache::shared().remove(m_scheduledPicture);
    // When a newer title is already in place, the pointer is no longer this one's to clear.
    if (sm_pSharedScene == this)
        sm_pSharedScene = nullptr;
}

void CCBSceneTitle::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbMenuPushStart", m_ccbMenuPushStart);
    layout.member("_ccbLabelVersion", m_ccbLabelVersion);
    layout.member("_ccbPartsStart", m_ccbPartsStart);
    layout.member("_ccbButtonToOfficialSite", m_ccbButtonToOfficialSite);
    layout.member("_ccbButtonPolicy", m_ccbButtonPolicy);
    layout.member("_ccbButtonSupportInfo", m_ccbButtonSupportInfo);
    layout.member("_ccbMenuItemStart", m_ccbMenuItemStart);
    layout.member("_ccbLabelUpdateTime", m_ccbLabelUpdateTime);
    layout.member("_ccbNodeBalloon", m_ccbNodeBalloon);
    layout.menu("pressedStart:", &CCBSceneTitle::pressedStart);
    layout.control("pressedToOfficialSite:", &CCBSceneTitle::pressedToOfficialSite);
    layout.control("pressedPolicy:", &CCBSceneTitle::pressedPolicy);
    layout.control("pressedSupportInfo:", &CCBSceneTitle::pressedSupportInfo);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

// ---- Entering and leaving

void CCBSceneTitle::enter()
{
    static constexpr int ABOVE_PICTURE = -129;

    CCBSceneLayer::enter();
    QNCommon::showHideGoogleButton(true);
    files::purgePaths();
    dropUnusedPictures();
    setAnimationManager(Timelines::of(this), this);

    m_ccbLabelVersion->setText("Version " + QNCommon::getAppliVersionString());
    m_ccbLabelVersion->setVisible(false);
    createIdLabels();
    // A copy left in the cache may have been loaded in another pixel format than the one
    // showPicture() sets.
    TextureCache::shared().remove(PICTURE);
    showPicture(PICTURE);
    // Comes after the usual picture, which stays when nothing is scheduled.
    readTitleCondionFile();
    // The start menu is not among these buttons and is not switched off here, because a tap on it
    // cuts the caution short. These three stay off until the title has appeared.
    for (Button* const button : buttons()) {
        button->setTouchPriority(ABOVE_PICTURE);
        button->setTouchEnabled(false);
    }
    m_ccbNodeBalloon->setVisible(false);

    askForNews();
    // Clears the mark of an earlier movie, which update() would otherwise take for one that has
    // just ended.
    g_playedMovieFinish = false;
    scheduleUpdate();
}

void CCBSceneTitle::exit()
{
    // Takes back the button from enter() and the banner from viewTitle(), also when the scene ends
    // without closeTitle().
    QNCommon::showHideGoogleButton(false);
    Services::shared().promotion().hideBanner();
    CCBSceneLayer::exit();
}

void CCBSceneTitle::setTouchEnabled(bool on)
{
    // Start is switched together with the three buttons, so a running request for a text blocks it
    // as well.
    m_ccbMenuPushStart->setTouchEnabled(on);
    m_ccbMenuItemStart->setEnabled(on);
    for (Button* const button : buttons())
        button->setTouchEnabled(on);
}

std::array<Button*, 3> CCBSceneTitle::buttons() const
{
    return {m_ccbButtonToOfficialSite, m_ccbButtonPolicy, m_ccbButtonSupportInfo};
}

// ---- The picture

void CCBSceneTitle::showPicture(const std::string& file)
{
    const DefaultFormatScope format(PixelFormat::rgb565);
    // If the file cannot be loaded, the picture shown before stays.
    if (Texture* const texture = TextureCache::shared().load(file))
        m_ccbMenuItemStart->setNormalFrame(texture, {{}, texture->size()});
}

// The schedule is a list of pictures, each with the days from which and until which it hangs here. Of several the one
// with the last name does.
void CCBSceneTitle::readTitleCondionFile()
{
    const auto file = files::read(QNCommon::getCachePath() + "data/100/data/condtion.bin");
    const auto text = file ? json::unpack(*file) : std::nullopt;
    const auto schedule = text ? json::parse(*text) : std::nullopt;
    // A missing file, one that cannot be unpacked and one that is not JSON all end here, and the
    // usual picture stays.
    if (!schedule)
        return;
    const int64_t now = QNCommon::getServerClock();
    for (const auto& [name, value] : json::object(json::object(*schedule), "TT")) {
        const picojson::object& entry = json::object(value);
        // Both ends are read as Japan time, so the device's time zone plays no part.
        const auto start = QNCommon::parseJapanTime(json::text(entry, "st"));
        const auto end = QNCommon::parseJapanTime(json::text(entry, "et"));
        // Both ends belong to the term: an entry still hangs when now equals its end. The key
        // becomes part of a path below, so it has to pass isAssetName() first.
        if (!start || !end || now < *start || now > *end || !isAssetName(json::text(entry, "key")))
            continue;
        // Remembered so that the destructor can take it out of the cache. A key "spring" would
        // give images/layout/spring.png.
        m_scheduledPicture = "images/layout/" + json::text(entry, "key") + ".png";
        showPicture(m_scheduledPicture);
    }
}

// ---- The player's id

void CCBSceneTitle::createIdLabels()
{
    static constexpr Point PLACE{200, 64};
    static constexpr float GAP = 3;

    float x = PLACE.x;
    for (Ref<BitmapLabel>& label : m_idLabels) {
        const bool isFirst = &label == &m_idLabels.front();
        // The zeros are a sample that gives each group its width before the id is filled in; the
        // text is emptied once the next place is known. If "ID:" were 30 wide and "000" 36, the
        // labels would begin at 200, 233 and 272.
        label = BitmapLabel::create(isFirst ? "ID:" : "000", FONT_WORDS_S);
        label->setAnchor({0, 0.5f});
        label->setPosition(x, PLACE.y);
        x += label->contentSize().width + GAP;
        if (!isFirst)
            label->setText("");
        label->setVisible(false);
        // The fade in viewTitle() starts from here.
        label->setOpacity(0);
        getEtoENode()->addChild(label);
    }
}

void CCBSceneTitle::showId()
{
    static constexpr size_t DIGITS = 9, GROUP = 3;

    const std::string& id = QNCommon::getUserId();
    // The first label keeps its "ID:", and label i takes three characters from (i - 1) * 3 on. Of
    // 123456789, label 1 gets 123 and label 2 gets 456. An id shorter than nine characters leaves
    // the groups empty.
    for (size_t i = 0; i < m_idLabels.size(); ++i) {
        if (i > 0 && id.size() >= DIGITS)
            m_idLabels[i]->setText(id.substr((i - 1) * GROUP, GROUP));
        m_idLabels[i]->setVisible(true);
    }
}

// ---- From the caution to the title

void CCBSceneTitle::askForNews()
{
    requestTopInfo(FUTURE, {this, &CCBSceneTitle::onHttpRequestFirstLoadTopInfoPolicyCompleted});
}

// The title never waits for its news: a failure only leaves out when they were written.
void CCBSceneTitle::onHttpRequestFirstLoadTopInfoPolicyCompleted(Node*, Object* response)
{
    static constexpr float CAUTION_TIME = 6;

    closeConnectionDialog();
    const QNHttpResponseData reply(response);
    const int code = reply.getResultCode();
    // The reply is judged here without isRefused(), which showTopInfo() uses, because a failure
    // must not hold up the title.
    const bool isGood = code == RESULT_SUCCESS && !isResponseConnectError(&reply) && !isAuthHashError(&reply, code);
    picojson::object info;
    if (isGood && reply.getObject(info, "info"))
        setUpdateTimeText(json::text(info, "update_time"));
    // Once the caution has begun, a further reply may still set the time but must not start the
    // caution again.
    if (m_view != View::waiting)
        return;
    m_view = View::caution;
    scheduleOnce({this, &CCBSceneTitle::cautionTimerCallBack}, CAUTION_TIME);
    getAnimationManager()->run("SceneCoution");
}

void CCBSceneTitle::cautionTimerCallBack(float)
{
    // A tap may have ended the caution already. The timer still fires then, but finds another view
    // and does nothing.
    if (m_view == View::caution)
        viewTitle();
}

void CCBSceneTitle::viewTitle()
{
    static constexpr float CAUTION_FADES = 0.4f; // seconds, in the layout

    showId();
    // Keeps the entrance, the music and the banner from being started a second time.
    if (m_view == View::appearing || m_view == View::title)
        return;
    // From now until the timeline has ended, taps on start do nothing.
    m_view = View::appearing;
    getAnimationManager()->run(CCB_TIMELINE_SCENEIN);
    m_ccbLabelVersion->setVisible(true);
    for (const Ref<BitmapLabel>& label : m_idLabels) // They lie above the caution.
        label->run(fadeIn(CAUTION_FADES));
    QNResourceManager::sharedSoundManager()->playSoundBgm(BGM_TITLE, true, true);
    Services::shared().promotion().showBanner("BANNER", "BOTTOM");
}

void CCBSceneTitle::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    // update() runs this timeline as well, so its end can come more than once; both steps can be
    // repeated.
    if (timeline == CCB_TIMELINE_SCENEIN) {
        m_view = View::title;
        setTouchEnabled(true);
    } else if (timeline == CCB_TIMELINE_SCENEOUT) {
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile, m_nextSceneTimeline);
    }
}

void CCBSceneTitle::pressedStart(Object*)
{
    // Taps while waiting or appearing fall through. During the caution, touchflg lets only the
    // first one count.
    if (m_view == View::title) {
        closeTitle();
    } else if (m_view == View::caution && !touchflg) {
        touchflg = true;
        viewTitle();
    }
}

void CCBSceneTitle::closeTitle()
{
    QNCommon::showHideGoogleButton(false);
    playSe("se/se_01030");
    // m_view stays at title while the closing timeline runs, so it is this that keeps a second tap
    // from starting it again.
    setTouchEnabled(false);
    // Has to be set before the timeline runs, since the end of the timeline opens this scene.
    m_nextSceneFile = SCENE_LOADING;
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    QNCommon::closeMoviePlayer();
}

// ---- The movie

void CCBSceneTitle::update(float)
{
    if (!g_playedMovieFinish)
        return;
    // Cleared at once, so that a finished movie starts the entrance once and not in each frame.
    g_playedMovieFinish = false;
    getAnimationManager()->run(CCB_TIMELINE_SCENEIN);
}

void CCBSceneTitle::jniCallPlayBgm(const std::string& name)
{
    QNResourceManager::sharedSoundManager()->playSoundBgm(name, true, true);
}

void CCBSceneTitle::onApplicationResume()
{
    CCBSceneLayer::onApplicationResume();
    QNCommon::restartMoviePlayer();
}

// ---- The buttons

void CCBSceneTitle::pressedToOfficialSite(Object*, unsigned)
{
    playSe(SE_TAP);
    BrowserLauncher::launchUrl(settings::WEBSITE_URL);
}

void CCBSceneTitle::pressedPolicy(Object*, unsigned)
{
    playSe(SE_TAP);
    // Touches come back when a dialog is answered, or in showTopInfo() when the reply holds no
    // info.
    setTouchEnabled(false);
    requestTopInfo(FUTURE, {this, &CCBSceneTitle::onHttpRequestLoadTopInfoPolicyCompleted});
}

void CCBSceneTitle::pressedSupportInfo(Object*, unsigned)
{
    playSe(SE_TAP);
    setTouchEnabled(false);
    requestTopInfo(SUPPORT, {this, &CCBSceneTitle::onHttpRequestLoadTopInfoSupportCompleted});
}

void CCBSceneTitle::requestTopInfo(const char* kind, Completion completed)
{
    // The kind goes out as a list of one, such as {"info": ["support"]}. The reply has an info of
    // its own, with the text under the same word.
    httpRequest("load/topinfo", {{"info", picojson::value(picojson::array{json::value(kind)})}}, completed, 1);
}

void CCBSceneTitle::onHttpRequestLoadTopInfoPolicyCompleted(Node*, Object* response)
{
    showTopInfo(response, FUTURE, "今後の方針");
}

void CCBSceneTitle::onHttpRequestLoadTopInfoSupportCompleted(Node*, Object* response)
{
    showTopInfo(response, SUPPORT, "サポート情報");
}

void CCBSceneTitle::showTopInfo(Object* response, const char* kind, const std::string& title)
{
    QNHttpResponseData reply(response);
    // Touches stay off on this way out; answerButton() turns them on again when a button is
    // pressed.
    if (isRefused(reply))
        return;
    picojson::object info;
    if (!reply.getObject(info, "info")) {
        setTouchEnabled(true);
        return;
    }
    // An empty text would hide the balloon, so a reply without a time leaves the label as it was.
    if (json::has(info, "update_time"))
        setUpdateTimeText(json::text(info, "update_time"));
    opneInfomationDialog(title, json::text(info, kind));
}

void CCBSceneTitle::setUpdateTimeText(const std::string& text)
{
    m_ccbLabelUpdateTime->setText(text);
    m_ccbNodeBalloon->setVisible(!text.empty());
}

void CCBSceneTitle::opneInfomationDialog(const std::string& title, const std::string& text)
{
    static constexpr Size TEXT_SIZE{250, 180};

    DialogObj* const dialog = ScreenNotice{title}.build(this);
    dialog->addItemScrollView(TEXT_SIZE, text, "item_1");
    // This button ends up in answerButton(), which closes the dialog through m_information.
    dialog->addItemButtonGroupSetings(ScreenNotice::ok("_title_info_ok"), "button");
    shadeScreenBehind(*dialog);
    showDialog(m_information, dialog, Z_TOP);
}

void CCBSceneTitle::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // Null when the button belongs to another dialog and no information has been opened.
    if (m_information)
        m_information->close();
    // The touches come back only if the title has been reached. While waiting, no caution has
    // begun yet, and only another reply to askForNews() can begin it.
    if (m_view == View::title)
        setTouchEnabled(true);
    else if (m_view == View::waiting) // Too many others were on their way.
        askForNews();
}
