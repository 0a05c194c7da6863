/*
 * Fills a scrolling list from a fixed table and turns a press on a row into a change of screen, a
 * browser launch or the achievements view. The pressed row hands back its index in the table, and
 * choose() decides by it. The list's scroll position lives in a static, so it outlasts the screen
 * object: a press stores it and the next entry uses it up. Going to the title or pressing the
 * footer menu drops it.
 */
#include "ccb/scene/etc/CCBSceneEtc.h"

#include "AppDelegate.h"
#include "BuildSettings.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/etc/EtcLists.h"
#include "ccb/scene/boot/CCBSceneWebView.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "common/QNCommon.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNResourceManager.h"
#include "records/FriendList.h"
#include "records/InviteData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtc);

// The position in this table is the index that Entry names, so a row put in or moved needs the
// enum changed too: the tenth row is ACHIEVEMENTS = 9. ENTRIES follows CREDITS = 14 and so is 15.
// A null screen is allowed only where choose() has a case that opens none.
static constexpr struct {
    const char *name, *icon, *screen;
} MENU[CCBSceneEtc::ENTRIES] = {
    {"タイトルに戻る", "_icoTitleBack", SCENE_TITLE},
    {"公式サイト", "_icoWeb", nullptr},
    {"フレンド", "_icoFriend", SCENE_FRIENDS},
    {"友達を招待する", "_icoInvite", SCENE_FRIENDS_INVITE},
    {"図鑑", "_icoReference", SCENE_ETC_REFERENCE},
    {"オプション", "_icoOption", SCENE_ETC_OPTION},
    {"ヘルプ", "_icoAdvice", SCENE_ETC_ADVICE},
    {"ダイヤの確認", "_icoGemConfirm", SCENE_ETC_GEM_CONFIRM},
    {"サポート", "_icoSupport", SCENE_ETC_SUPPORT},
    {"実績", "_icoAchive", nullptr},
    {"データ引き継ぎ", "_icoChangeDevice", SCENE_ETC_CHANGE_PHONE},
    {"名前を変更する", "_icoChangeName", SCENE_ETC_NAME_CHANGE},
    {"シリアルコード", "_icoInputCode", SCENE_ETC_INPUT_CODE},
    {"利用規約", "_icoAgreement", SCENE_WEB_VIEW},
    {"クレジット", "_icoCredit", SCENE_WEB_VIEW},
};

// The index is not checked; it has to lie between 0 and ENTRIES - 1.
const char* CCBSceneEtc::getEtcContentName(int index)
{
    return MENU[index].name;
}

const char* CCBSceneEtc::getEtcContentIcon(int index)
{
    return MENU[index].icon;
}

// Two rows depend on the server's data: 3 on the invitation, 12 on the serial code. For any other
// index both conditions hold at once.
bool CCBSceneEtc::isOffered(int index)
{
    return (index != INVITATION || InviteData::getIsInvite())
           && (index != SERIAL_CODE || SerialCodeData::isSerialCode());
}

CCBSceneEtc::CCBSceneEtc()
    : PageScreen({.marquee = "MQ002511", .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

void CCBSceneEtc::onEntry()
{
    CCBSceneGacha::downloadCountClear();
    ThumbnailSprite::removeUnusedTexture();
    m_list = as<CCBScenePartsListEtc>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    m_list->reloadContainer();
    m_list->callMenuSceneIn(EtcButtonList::AT_ONCE);
    showScrollBar();
    // The exchange empties the static, so one stored position serves one entry. It is applied
    // after the reload, to the list as rebuilt.
    if (const std::optional<Point> offset = std::exchange(m_ContentOffset, std::nullopt))
        m_ccbScrollView->setOffset(*offset);
    g_playedMovieFinish = false;
    scheduleUpdate();
}

void CCBSceneEtc::update(float)
{
    // The flag is cleared even when the screen takes no input, so a finish in that time is not
    // made up for later.
    if (std::exchange(g_playedMovieFinish, false) && takesInput())
        run(CCB_TIMELINE_SCENEIDLE);
}

void CCBSceneEtc::pressedListButton(CCBScenePartsListButton* row)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    // Stored before choose(), because the title's case resets it again.
    m_ContentOffset = m_ccbScrollView->offset();
    choose(row->getUserInfo()->integer("menuIndex"));
}

void CCBSceneEtc::choose(int index)
{
    const char* const screen = MENU[index].screen;
    switch (index) {
    case TITLE:
        m_ContentOffset.reset();
        QNResourceManager::sharedSoundManager()->stopSoundBgm();
        FriendListManager::timerClear();
        setSceneOut(screen);
        break;
    case WEB_SITE:
        BrowserLauncher::launchUrl(settings::WEBSITE_URL);
        break;
    case FRIENDS:
        // The table's screen holds only while invitations are on; otherwise the friends entry goes
        // to SCENE_FRIENDS2.
        setSceneOut(InviteData::getIsInvite() ? screen : SCENE_FRIENDS2);
        break;
    case ACHIEVEMENTS:
        QNCommon::showAchievements();
        break;
    case TERMS:
    case CREDITS:
        // Both entries open the same screen, and the Integer tells it which text to show.
        CCBSceneManager::sharedCCBSceneManager()->openScene(
            screen, {}, Integer::create(index == TERMS ? CCBSceneWebView::TERMS : CCBSceneWebView::CREDITS));
        break;
    default:
        setSceneOut(screen);
    }
}

void CCBSceneEtc::pressedFooterMenu(Object* sender)
{
    m_ContentOffset.reset();
    PageScreen::pressedFooterMenu(sender);
}

void CCBSceneEtc::onLeaving()
{
    m_list->callMenuSceneOut(EtcButtonList::AT_ONCE);
}
