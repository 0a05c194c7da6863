/*
 * Shows a page of the web site below a caption, and remembers which notice was seen last and which
 * archive of notices was unpacked. The page, its id and the way back are static fields that are
 * filled before the screen opens; entering takes the page from there and builds the address and
 * the web view. What is remembered lies among the asset versions, which are loaded before each
 * access and flushed after each change.
 */
#include "ccb/scene/home/CCBSceneInformation.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"
#include "engine/draw/View.h"
#include "engine/java/Java.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNHttpClient.h"
#include "framework/QNWebView.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneInformation);

// ---- What the device knows of the notices, kept among the versions of the assets

static constexpr char SEEN_NOTICE[] = "infoview", ARCHIVE[] = "infomation";
static constexpr char ARCHIVE_FOLDER[] = "data/info";

int CCBSceneInformation::getViewTag()
{
    QNCommon::loadAssetsVersion();
    return QNCommon::getAssetsVersion(SEEN_NOTICE);
}

void CCBSceneInformation::setViewTag(int notice)
{
    QNCommon::loadAssetsVersion();
    QNCommon::setAssetsVersion(SEEN_NOTICE, notice);
    QNCommon::flushAssetsVersion();
}

bool CCBSceneInformation::checkVersion(const std::string& name)
{
    QNCommon::loadAssetsVersion();
    const std::string present = QNCommon::getAssetsTag(ARCHIVE);
    // The folder is checked as well, because the tag can match while the files are gone, for
    // instance after the cache was emptied.
    return present.empty() || present != name || !QNCommon::isFileExist(ARCHIVE_FOLDER);
}

bool CCBSceneInformation::writeResourceFile(std::string_view archive)
{
    static constexpr char FILE_NAME[] = "info.tmp", FOLDER[] = "data";

    const std::string& root = QNCommon::getCachePath();
    // The old folder goes first, so that files missing from the new archive do not stay behind.
    java::callJava("CallLocal", "deleteDir", "(S)V", root + ARCHIVE_FOLDER);
    QNCommon::createDirectory(FOLDER);
    const bool unpacked =
        QNCommon::writeFile(FILE_NAME, archive) && QNCommon::uncompress(root + FOLDER + "/", root + FILE_NAME);
    // The temporary file is removed whether or not the unpacking worked.
    QNCommon::removeFile(FILE_NAME);
    if (!unpacked)
        return false;
    QNCommon::loadAssetsVersion();
    // The tag is written after success alone. After a failure the earlier tag stays and
    // checkVersion() does not take the new name for present.
    QNCommon::setAssetsTag(ARCHIVE, m_baseUrlKey);
    QNCommon::flushAssetsVersion();
    return true;
}

// ---- The screen

void CCBSceneInformation::open(Page page, const std::string& id, const char* backTo)
{
    // The fields must be filled before the screen is opened, since enter() reads the page from
    // them.
    m_typeKey = page;
    m_id = id;
    m_returnSceneFile = backTo;
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_INFORMATION);
}

void CCBSceneInformation::bindLayout(LayoutBindings& layout)
{
    WebPageScreen::bindLayout(layout);
    layout.member("_ccbTitle", m_ccbTitle);
}

void CCBSceneInformation::enter()
{
    WebPageScreen::enter();
    // Taking the page resets it, so an opening that names no page, like the one from the home
    // screen, shows the notices.
    const int page = std::exchange(m_typeKey, NOTICES);
    // The field is a plain int; values such as -1 or PAGES would miss the table and fall back to
    // the notices.
    setWebViewType(page > NOTICES && page < PAGES ? page : NOTICES);
    m_bBootInformation = false;
    m_busy = false;
}

void CCBSceneInformation::setWebViewType(int page)
{
    // The rows stand in the order of the Page enum, which is their index.
    static constexpr struct {
        const char *path, *title;
    } ROWS[PAGES] = {
        {"information/index/", "お知らせ"},
        {"information/gacha_detail/", "ガチャ詳細"},
        {"information/gacha_rate/", "ガチャ提供割合"},
        {"information/tower_event/", "イベント遊び方"},
    };

    // The field starts at -1, so the first call always gets through; asking for the shown page
    // again does not load it anew.
    if (page == m_nViewType)
        return;
    m_nViewType = page;
    m_ccbTitle->setText(ROWS[page].title);
    const std::string id = page == NOTICES ? "" : MyStoreHandler::urlEncode(m_id);
    const std::string url = QNHttpClient::getConnectURL(ROWS[page].path + id)
                            + "?uid=" + MyStoreHandler::urlEncode(QNCommon::getUserId()) + "&_native=true";

    // Below the caption, and never wider than high.
    const Rect view = View::shared().viewport();
    const float caption = captionHeight();
    // With a view of 1000 by 800 and a caption of 100, the height is 700, the width is cut to 700
    // and the page starts 150 from the left.
    const float height = view.size.height - caption, width = std::min(view.size.width, height);
    m_webView = engine::create<QNWebView>();
    m_webView->showWebView(
        view.minX() + (view.size.width - width) / 2, view.minY() + caption, width, height, true, url);
}
