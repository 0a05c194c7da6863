/*
 * Fills the home page on entry with mail badge, event button, card picture and banners, and leads
 * from its buttons and banners to the other screens. The panel is hidden while the page comes in
 * and again when it is left. Two sides move the banners: update() counts the rest and turns the
 * page, and the scroll callbacks report moves and start the rest anew. m_bScrolling is the flag
 * they share, so that no turn begins during another.
 */
#include "ccb/scene/home/CCBSceneMypage.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/scene/event/CCBSceneQuestEventTop.h"
#include "ccb/scene/event/CCBSceneQuestTowerTop.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/QNCommon.h"
#include "framework/BrowserLauncher.h"
#include "records/BadgeData.h"
#include "records/EventQuestInfo.h"
#include "records/MypageData.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneMypage);

CCBSceneMypage::CCBSceneMypage()
    : FooterScreen({.marquee = "MQ004811",
        .background = BACKGROUND_DOWNLOAD,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

void CCBSceneMypage::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbSpriteCha", m_ccbSpriteCha);
    layout.member("m_ccbMailButton", m_ccbMailButton);
    layout.member("m_ccbNotiButton", m_ccbNotiButton);
    layout.member("m_ccbPresentButton", m_ccbPresentButton);
    layout.member("m_ccbQuestButton", m_ccbQuestButton);
    layout.member("m_ccbRankingButton", m_ccbRankingButton);
    layout.member("m_ccbTowerButton", m_ccbTowerButton);
    layout.member("m_ccbMailCount", m_ccbMailCount);
    layout.member("m_ccbNodePanel", m_ccbNodePanel);
    layout.control("pressedQuest:", &CCBSceneMypage::pressedQuest);
    layout.control("pressedTower:", &CCBSceneMypage::pressedTower);
    layout.control("pressedRanking:", &CCBSceneMypage::pressedRanking);
    layout.control("pressedPresent:", &CCBSceneMypage::pressedPresent);
    layout.control("pressedMail:", &CCBSceneMypage::pressedMail);
    layout.control("pressedNoti:", &CCBSceneMypage::pressedNoti);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST})
        layout.timeline(timeline);
}

void CCBSceneMypage::onEntry()
{
    // Hidden before it is filled; onReady() shows it when the page has come in.
    m_ccbNodePanel->setVisible(false);
    setMypageBanner();
    showCountBadge(m_ccbMailCount, BadgeData::getNewMailCount());
    // If both events are open the ranking wins and the tower gets no button. A banner can still
    // lead there.
    m_ccbRankingButton->setVisible(EventQuestInfo::isOpen());
    m_ccbTowerButton->setVisible(!EventQuestInfo::isOpen() && TowerQuestInfo::isOpen());
    // Starts the calls of update(), without which the banners would not turn by themselves.
    scheduleUpdate();
    changeCharacter();
}

void CCBSceneMypage::onReady(std::string_view)
{
    m_ccbNodePanel->setVisible(true);
}

void CCBSceneMypage::onLeaving()
{
    m_ccbNodePanel->setVisible(false);
}

// Each visit shows the next one of the team's leader and first three members. An empty place shows the leader.
void CCBSceneMypage::changeCharacter()
{
    static constexpr int SHOWN = 4;

    // Places 0 to 3 are good. The visit after the fourth finds 4 here and has to clear it before
    // it is used as an index.
    if (MypageData::character_id >= SHOWN)
        MypageData::characterDataClear();
    const SaveTeamData team = storedTeam(storedPlayer().teamSlot);
    // TEAM_PLACES holds pointers to members, so the index picks a field of the team record.
    const int member = team.*TEAM_PLACES[MypageData::character_id];
    // -1 marks an empty place. It is not skipped, so a team with two gaps shows its leader three
    // times in a round of four.
    QNCommon::reloadSpritePixelFormat(
        m_ccbSpriteCha, cardPicture(storedCard(member == -1 ? team.leader : member).serialid), PixelFormat::rgba8888);
    // Moved on only after the picture is chosen, and kept outside the scene, so the next visit
    // goes on from here.
    MypageData::setMypageData(MypageData::character_id + 1);
}

// ---- Buttons

void CCBSceneMypage::pressedQuest(Object*, unsigned)
{
    playSe(SE_TAP);
    setSceneOut(SCENE_QUEST);
}

void CCBSceneMypage::pressedTower(Object*, unsigned)
{
    playSe(SE_TAP);
    // The button was shown or hidden on entry, and the event may have ended since, so the press
    // asks again.
    if (!TowerQuestInfo::isOpen())
        return;
    // Static, as the next scene does not exist yet; it has to be set before the change begins.
    CCBSceneQuestTowerTop::IsTransitioinFromHome = true;
    setSceneOut(SCENE_QUEST_TOWER_TOP);
}

void CCBSceneMypage::pressedRanking(Object*, unsigned)
{
    playSe(SE_TAP);
    // The same late test as in pressedTower().
    if (!EventQuestInfo::isOpen())
        return;
    CCBSceneQuestEventTop::IsTransitioinFromHome = true;
    setSceneOut(SCENE_QUEST_EVENT_TOP);
}

void CCBSceneMypage::pressedPresent(Object*, unsigned)
{
    playSe(SE_TAP);
    setSceneOut(SCENE_GOODS_BOX);
}

void CCBSceneMypage::pressedMail(Object*, unsigned)
{
    playSe(SE_TAP);
    CCBSceneFriendsMailbox::m_IsTransitionFromHome = true;
    setSceneOut(SCENE_FRIENDS_MAILBOX);
}

void CCBSceneMypage::pressedNoti(Object*, unsigned)
{
    playSe(SE_TAP);
    // The only one of the six buttons that asks the server first. The notices open when the reply
    // is in, and not through setSceneOut().
    request({.api = "load/information", .done = [](QNHttpResponseData&) {
                 CCBSceneInformation::open(CCBSceneInformation::NOTICES, "", SCENE_MYPAGE);
             }});
}

// ---- Banners

static Layer* createBannerPage(const MypageBannerData& banner)
{
    static constexpr int TAG = -90;

    BannerLayer* const page = BannerLayer::create();
    // A picture that cannot be loaded still leaves an empty page, so the pages keep the numbers of
    // their banners.
    if (Sprite* const picture = Sprite::create("images/layout/" + banner.image))
        page->addChild(picture, 0, TAG);
    return page;
}

void CCBSceneMypage::setMypageBanner()
{
    static const Rect TOUCH{15, 115, 184, 50};
    static constexpr float TURNING_SWIPE = 80;
    static constexpr int TAG = -99;

    const std::vector<MypageBannerData>& banners = MypageBannerList::mypageBannerList;
    // m_bannerLayer stays null then, which update() tests for.
    if (banners.empty())
        return;
    // The pager asks for its pages by number, and the callback answers from the static list.
    m_bannerLayer = engine::create<RoundPager>(static_cast<int>(banners.size()), RoundPager::SINGLE_STANDS,
        [&](int banner) { return createBannerPage(banners[banner]); });
    m_bannerLayer->setCollisonRect(TOUCH);
    m_bannerLayer->setDelegate(this);
    m_bannerLayer->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_bannerLayer->setFastMoveEnableFlag(false);
    m_bannerLayer->setMarginOffset(0);
    m_bannerLayer->setLayerType(PagedScrollLayer::LAYER_FADING);
    m_ccbNodePanel->addChild(m_bannerLayer, 0, TAG);
}

void CCBSceneMypage::update(float seconds)
{
    // 400 frames at 60 a second, about 6.7 seconds.
    static constexpr float REST = 400 / 60.0f;

    // The rest is counted only while nothing moves, neither by a finger nor by itself. A pager
    // that does not go round is left standing.
    if (!m_bannerLayer || !m_bannerLayer->goesRound() || m_bScrolling || m_bannerLayer->isMoveScroll())
        return;
    m_bannerLayer->allPageVisible(true);
    m_bannerRest += seconds;
    if (m_bannerRest < REST)
        return;
    // Set at once, so that the next frame does not start another turn.
    // scrollLayerScrolledToPageNumber() takes it back.
    m_bScrolling = true;
    // No step back to the first page is needed at the last one, as goesRound() was tested above
    // and leaveCopy() follows when the move has ended.
    m_bannerLayer->autoMoveToPage(m_bannerLayer->getCurrentScreen() + 1);
}

void CCBSceneMypage::scrollLayerScrollingStarted(PagedScrollLayer* layer)
{
    m_bScrolling = true;
    layer->selectPageVisible(layer->getCurrentScreen(), false);
}

void CCBSceneMypage::scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int)
{
    m_bannerLayer->leaveCopy();
    m_bScrolling = false;
    // This also runs after the player's own swipe, so the banner he turned to stays for a full
    // rest.
    m_bannerRest = 0;
    layer->allPageVisible(true);
    layer->allPageOpacity(255);
}

void CCBSceneMypage::scrollLayerPressed(PagedScrollLayer*, int page)
{
    // The pager's page number need not be the banner's place in the list, so indexOf() translates
    // it first.
    pressedBanner(MypageBannerList::mypageBannerList[m_bannerLayer->indexOf(page)]);
}

void CCBSceneMypage::pressedBanner(const MypageBannerData& banner)
{
    // The values must match asort in the banner data, so the order counts: WEB is 1 and
    // SPECIAL_QUESTS is 7. A tap on a banner with another value does nothing.
    enum Action { WEB = 1, NOTICES, GACHA, TOWER_EVENT, RANKING_EVENT, UNITS, SPECIAL_QUESTS };

    switch (banner.asort) {
    case WEB:
        if (!banner.url.empty())
            BrowserLauncher::launchUrl(banner.url);
        break;
    case NOTICES:
        // Takes the button's way, with its sound and request. The arguments are not used there.
        pressedNoti(nullptr, 0);
        break;
    case GACHA:
        setSceneOut(SCENE_GACHA);
        break;
    case TOWER_EVENT:
        setSceneOut(SCENE_QUEST_TOWER_TOP);
        break;
    case RANKING_EVENT:
        setSceneOut(SCENE_QUEST_EVENT_TOP);
        break;
    case UNITS:
        setSceneOut(SCENE_WARRIOR);
        break;
    case SPECIAL_QUESTS:
        // The quest scene's first view is set before the change, so that it is there when the
        // scene starts.
        CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_SPECIAL_LIST;
        setSceneOut(SCENE_QUEST);
        break;
    }
}
