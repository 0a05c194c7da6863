#include "ccb/scene/home/CCBSceneMypage.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/scene/event/CCBSceneQuestEventTop.h"
#include "ccb/scene/event/CCBSceneQuestTowerTop.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "records/BadgeData.h"
#include "records/EventQuestInfo.h"
#include "records/MypageData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneMypage);

static constexpr char MYPAGE[] = "CCBSceneMypage.ccbi", QUEST_MAP[] = "CCBSceneQuest.ccbi";
static constexpr char TOWER[] = "CCBSceneQuestTowerTop.ccbi", RANKING[] = "CCBSceneQuestEventTop.ccbi";

CCBSceneMypage* CCBSceneMypage::create()
{
    return engine::create<CCBSceneMypage>();
}

void CCBSceneMypage::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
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

void CCBSceneMypage::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    m_ccbFooter->registerObserver({this, &CCBSceneLayer::pressedFooterMenu});
    m_ccbFooter->setMarqueeText("MQ004811");
    m_ccbNodePanel->setVisible(false);
    setMypageBanner();
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, "images/layout/bg_download.png", PixelFormat::rgb565);
    showCountBadge(m_ccbMailCount, BadgeData::getNewMailCount());
    m_ccbRankingButton->setVisible(EventQuestInfo::isOpen());
    m_ccbTowerButton->setVisible(!EventQuestInfo::isOpen() && TowerQuestInfo::isOpen());
    scheduleUpdate();
    changeCharacter();
}

void CCBSceneMypage::exit()
{
    m_ccbFooter->unregisterObserver(this);
    unscheduleUpdate();
    CCBSceneLayer::exit();
}

void CCBSceneMypage::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN || timeline == "SceneInQuest") {
        m_ccbNodePanel->setVisible(true);
        m_ccbFooter->setMenuItemEnabledWithShadow(true);
    } else if (timeline == CCB_TIMELINE_SCENEOUT || timeline == CCB_TIMELINE_SCENEOUTQUEST) {
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile, {}, getSceneParameter());
    }
}

// Each visit shows the next one of the team's leader and first three members. An empty place shows the leader.
void CCBSceneMypage::changeCharacter()
{
    static constexpr int SHOWN = 4;

    const QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    if (MypageData::character_id >= SHOWN)
        MypageData::characterDataClear();
    SavePlayerData player;
    save->getPlayerData(&player);
    SaveTeamData team;
    save->getTeamDataFromSlotId(player.teamSlot, &team);
    const int member = team.*TEAM_PLACES[MypageData::character_id];
    SaveCharacterData card;
    save->getCharacterDataFromInventoryId(member == -1 ? team.leader : member, &card);
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteCha, cardPicture(card.serialid), PixelFormat::rgba8888);
    MypageData::setMypageData(MypageData::character_id + 1);
}

// ---- Leaving

void CCBSceneMypage::setSceneOut(const std::string& file)
{
    if (m_bSceneOut || !CCBSceneManager::hasScene(CCBSceneManager::getSceneFilePath(file)))
        return;
    m_bSceneOut = true;
    m_nextSceneFile = file;
    m_ccbNodePanel->setVisible(false);
    setTouchEnabled(false);
    m_ccbFooter->setMenuItemEnabled(false);
    getAnimationManager()->run(file == QUEST_MAP ? CCB_TIMELINE_SCENEOUTQUEST : CCB_TIMELINE_SCENEOUT);
}

void CCBSceneMypage::pressedFooterMenu(Object* sender)
{
    if (const auto* const file = as<String>(sender))
        setSceneOut(file->text());
}

// ---- Buttons

static void playTap()
{
    QNResourceManager::sharedSoundManager()->playEffectSe(SE_TAP);
}

void CCBSceneMypage::pressedQuest(Object*, unsigned)
{
    playTap();
    setSceneOut(QUEST_MAP);
}

void CCBSceneMypage::pressedTower(Object*, unsigned)
{
    playTap();
    if (!TowerQuestInfo::isOpen())
        return;
    CCBSceneQuestTowerTop::IsTransitioinFromHome = true;
    setSceneOut(TOWER);
}

void CCBSceneMypage::pressedRanking(Object*, unsigned)
{
    playTap();
    if (!EventQuestInfo::isOpen())
        return;
    CCBSceneQuestEventTop::IsTransitioinFromHome = true;
    setSceneOut(RANKING);
}

void CCBSceneMypage::pressedPresent(Object*, unsigned)
{
    playTap();
    setSceneOut("CCBSceneGoodsBox.ccbi");
}

void CCBSceneMypage::pressedMail(Object*, unsigned)
{
    playTap();
    CCBSceneFriendsMailbox::m_IsTransitionFromHome = true;
    setSceneOut("CCBSceneFriendsMailbox.ccbi");
}

// ---- The notices

void CCBSceneMypage::pressedNoti(Object*, unsigned)
{
    playTap();
    if (!m_bSceneOut && getConnectingRefCnt() == 0)
        openNotices();
}

void CCBSceneMypage::openNotices()
{
    m_ccbFooter->setMenuItemEnabledWithShadow(false);
    httpRequest("load/information", {}, {this, &CCBSceneMypage::onHttpRequestCompleted}, 1);
}

void CCBSceneMypage::onHttpRequestCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply)) {
        m_ccbFooter->setMenuItemEnabledWithShadow(true);
        return;
    }
    updateServerData(&reply);
    CCBSceneInformation::m_id.clear();
    CCBSceneInformation::m_typeKey = CCBSceneInformation::NOTICES;
    CCBSceneInformation::m_returnSceneFile = MYPAGE;
    CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneInformation.ccbi");
}

void CCBSceneMypage::pressedDialogButtonName(std::string name)
{
    if (answerDialogButton(name) || name != "http_errdig_ok")
        return;
    playTap();
    openNotices();
}

// ---- Banners

static Layer* createBannerPage(const MypageBannerData& banner)
{
    static constexpr int TAG = -90;

    BannerLayer* const page = BannerLayer::create();
    if (Sprite* const picture = Sprite::create("images/layout/" + banner.image))
        page->addChild(picture, 0, TAG);
    return page;
}

// A copy of the last banner comes before the first one, and a copy of the first after the last, so that the player can
// turn on and on.
PagedScrollLayer::Pages CCBSceneMypage::createBannerPages() const
{
    const std::vector<MypageBannerData>& banners = MypageBannerList::mypageBannerList;
    PagedScrollLayer::Pages pages;
    if (banners.size() > 1)
        pages.push_back(createBannerPage(banners.back()));
    for (const MypageBannerData& banner : banners)
        pages.push_back(createBannerPage(banner));
    if (banners.size() > 1)
        pages.push_back(createBannerPage(banners.front()));
    return pages;
}

void CCBSceneMypage::setMypageBanner()
{
    static const Rect TOUCH{15, 115, 184, 50};
    static constexpr float TURNING_SWIPE = 80;
    static constexpr int TAG = -99;

    if (MypageBannerList::mypageBannerList.empty())
        return;
    m_bannerLayer = PagedScrollLayer::nodeWithLayers(createBannerPages(), 0);
    m_bannerLayer->setCollisonRect(TOUCH);
    m_bannerLayer->setDelegate(this);
    m_bannerLayer->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_bannerLayer->setFastMoveEnableFlag(false);
    m_bannerLayer->setMarginOffset(0);
    m_bannerLayer->setLayerType(PagedScrollLayer::LAYER_FADING);
    m_ccbNodePanel->addChild(m_bannerLayer, 0, TAG);
    m_bannerLayer->selectPage(1);
}

void CCBSceneMypage::update(float seconds)
{
    static constexpr float REST = 400 / 60.0f;

    if (!m_bannerLayer || m_bannerLayer->getTotalScreens() == 1 || m_bScrolling || m_bannerLayer->isMoveScroll())
        return;
    m_bannerLayer->allPageVisible(true);
    m_bannerRest += seconds;
    if (m_bannerRest < REST)
        return;
    m_bScrolling = true;
    m_bannerLayer->autoMoveToPage(m_bannerLayer->getCurrentScreen() + 1);
}

void CCBSceneMypage::scrollLayerScrollingStarted(PagedScrollLayer* layer)
{
    m_bScrolling = true;
    layer->selectPageVisible(layer->getCurrentScreen(), false);
}

void CCBSceneMypage::scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page)
{
    const int last = layer->getTotalScreens() - 1;
    if (last > 0 && (page == 0 || page == last))
        layer->selectPage(page == 0 ? last - 1 : 1);
    m_bScrolling = false;
    m_bannerRest = 0;
    layer->allPageVisible(true);
    layer->allPageOpacity(255);
}

void CCBSceneMypage::scrollLayerPressed(PagedScrollLayer*, int page)
{
    const std::vector<MypageBannerData>& banners = MypageBannerList::mypageBannerList;
    pressedBanner(banners[(page + banners.size() - 1) % banners.size()]);
}

void CCBSceneMypage::pressedBanner(const MypageBannerData& banner)
{
    enum Action { WEB = 1, NOTICES, GACHA, TOWER_EVENT, RANKING_EVENT, UNITS, SPECIAL_QUESTS };

    switch (banner.asort) {
    case WEB:
        if (!banner.url.empty())
            BrowserLauncher::launchUrl(banner.url);
        break;
    case NOTICES:
        pressedNoti(nullptr, 0);
        break;
    case GACHA:
        setSceneOut("CCBSceneGacha.ccbi");
        break;
    case TOWER_EVENT:
        setSceneOut(TOWER);
        break;
    case RANKING_EVENT:
        setSceneOut(RANKING);
        break;
    case UNITS:
        setSceneOut("CCBSceneWarrior.ccbi");
        break;
    case SPECIAL_QUESTS:
        CCBSceneQuest::m_nStartViewMode = 2;
        setSceneOut(QUEST_MAP);
        break;
    }
}
