/*
 * Runs the footer with its tabs, badges and scrolling news. On entering, it looks the running
 * screen up in a table, which gives the type that presses are compared with and the tab to light.
 * A press does not open a screen itself: it posts the screen's name as a notification, and the
 * registered observer hears it. Presses are ignored until the menu is enabled after entering. The
 * badge counts are kept in members and drawn together, and the news is a strip of pictures moved
 * behind a clipping window.
 */
#include "ccb/parts/base/CCBScenePartsFooter.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSceneNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/QNCommon.h"
#include "engine/action/Actions.h"
#include "engine/core/NotificationCentre.h"
#include "engine/core/Text.h"
#include "engine/node/Shapes.h"
#include "framework/VKResourceManager.h"
#include "records/BadgeData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsFooter);

// ---- Tabs and screens

namespace {

using enum CCBScenePartsFooter::Tab;

// Marks a screen that lights no tab of its own: getMainSceneType() then answers with
// g_nMainSceneType, so the tab lit before stays lit.
constexpr int SAME_TAB = -2;

struct KnownScreen {
    const char* name;
    // For getSceneType(): the tab whose screen this is, or -1 where the tabs are grey at first. The footer makes no use
    // of the other numbers, and two screens share 10.
    int type;
    int tab = SAME_TAB; // that is lit
};

}

// A row without a third value keeps the lit tab. The gacha info screen, for example, has type 10
// and leaves the tab as it was.
static constexpr KnownScreen SCREENS[] = {
    {SCENE_QUEST, QUEST, QUEST},
    {SCENE_EVENT_REWARD, QUEST, QUEST},
    {SCENE_EVENT_REWARD_ARRIVAL, QUEST, QUEST},
    {SCENE_EVENT_REWARD_RANKING, QUEST, QUEST},
    {SCENE_EVENT_RANKING, QUEST},
    {SCENE_QUEST_START_CHECK, 7},
    {SCENE_QUEST_FRIEND_HELP, 17},
    {SCENE_QUEST_RESULT, -1, NO_TAB},
    {SCENE_INVENTORY_OVER, -1, NO_TAB},

    {SCENE_WARRIOR, UNITS, UNITS},
    {SCENE_WARRIOR_SELL, -1, UNITS},
    {SCENE_POWER_UP_BASE_SELECT, -1, UNITS},

    {SCENE_SHOP, SHOP, SHOP},
    {SCENE_SHOP_GEM, 8, SHOP},
    {SCENE_SHOP_STAMINA_HEAL, 9, SHOP},
    {SCENE_SHOP_EXPANSION_BOX, 10, SHOP},

    {SCENE_GACHA, GACHA, GACHA},
    {SCENE_GACHA_INFO, 10},
    {SCENE_GACHA_PERCENT, 12},
    {SCENE_GACHA_FRIEND, 19},
    {SCENE_GACHA_RARE_WARRIOR, 20},
    {SCENE_GACHA_SERIAL_CODE, 25},

    {SCENE_FRIENDS, 4, OTHERS},
    {SCENE_FRIENDS2, 4, OTHERS},
    {SCENE_FRIENDS_MAILBOX, 15, OTHERS},
    {SCENE_FRIENDS_INVITE, 24, OTHERS},
    {SCENE_FRIENDS_LIST, 13},
    {SCENE_FRIENDS_SEARCH, 14},
    {SCENE_FRIENDS_SEND_MAIL, 16},
    {SCENE_ETC, OTHERS, OTHERS},
    {SCENE_ETC_REFERENCE, 18},
    {SCENE_ETC_ADVICE, 21},
    {SCENE_ETC_NAME_CHANGE, 22},
    {SCENE_ETC_INPUT_CODE, 23},

    {SCENE_MYPAGE, MYPAGE, MYPAGE},
};

static const KnownScreen& runningScreen()
{
    // Static because a reference to it is returned. A screen without a row gets type -1, so its
    // footer starts grey, and keeps the lit tab.
    static constexpr KnownScreen UNKNOWN{"", -1};

    const auto* const screen = as<CCBSceneLayer>(CCBSceneManager::sharedCCBSceneManager()->getSceneNode());
    // If the running scene is not a CCBSceneLayer, screen is null, no row matches and the result
    // is UNKNOWN.
    const auto* const found = std::find_if(std::begin(SCREENS), std::end(SCREENS),
        [&](const KnownScreen& known) { return screen && screen->getSceneName() == known.name; });
    return found == std::end(SCREENS) ? UNKNOWN : *found;
}

int CCBScenePartsFooter::getSceneType() const
{
    return runningScreen().type;
}

int CCBScenePartsFooter::getMainSceneType() const
{
    const int tab = runningScreen().tab;
    return tab == SAME_TAB ? g_nMainSceneType : tab;
}

void CCBScenePartsFooter::setMainSceneBottonTimeLine(int type, std::string_view prefix)
{
    // The tab is recorded even when no timeline can run, because later calls for SAME_TAB screens
    // and press() read it.
    g_nMainSceneType = type;
    // The tab becomes two digits after the prefix: "SceneWait" with 3 runs "SceneWait03". A type
    // of -1 runs nothing.
    if (type != -1 && getAnimationManager())
        getAnimationManager()->run(std::string(prefix) + format("%02d", type));
}

// ---- Coming and going

// A screen that has not taken itself out must not hear of a later footer.
CCBScenePartsFooter::~CCBScenePartsFooter()
{
    unregisterObserver(m_observer);
}

void CCBScenePartsFooter::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbMenu", m_ccbMenu);
    layout.member("_ccbSpriteShadow", m_ccbSpriteShadow);
    layout.member("_ccbMarqueeNode", m_ccbMarqueeNode);
    layout.member("_ccbNodeMarqueeStart", m_ccbNodeMarqueeStart);
    layout.member("_ccbNodeMarqueeEnd", m_ccbNodeMarqueeEnd);
    layout.member("_ccbNodeNewCharaCount", m_ccbNodeNewCharaCount);
    layout.member("_ccbNodeGachaCount", m_ccbNodeGachaCount);
    layout.member("_ccbNodeFriendCount", m_ccbNodeFriendCount);
    layout.member("_ccbGoToQuest", m_ccbGoToQuest);
    layout.menu("pressedQuest:", &CCBScenePartsFooter::pressed<QUEST>);
    layout.menu("pressedWarrior:", &CCBScenePartsFooter::pressed<UNITS>);
    layout.menu("pressedShop:", &CCBScenePartsFooter::pressed<SHOP>);
    layout.menu("pressedGacha:", &CCBScenePartsFooter::pressed<GACHA>);
    layout.menu("pressedEtc:", &CCBScenePartsFooter::pressed<OTHERS>);
    layout.menu("pressedVersus:", &CCBScenePartsFooter::pressed<MYPAGE>);
}

void CCBScenePartsFooter::enter()
{
    Node::enter();
    m_sceneType = getSceneType();
    // Either way the menu starts disabled, and somebody has to enable it before a press counts.
    // Type -1 also shows the shadow; the other types leave the shadow as it is.
    if (m_sceneType == -1)
        setMenuItemEnabledWithShadow(false);
    else
        setMenuItemEnabled(false);
    // Has to come before the timeline below, which is skipped while there is no animation manager.
    setAnimationManager(Timelines::of(this), this);
    setMainSceneBottonTimeLine(getMainSceneType(), "SceneWait");
    initCount();
}

void CCBScenePartsFooter::exit()
{
    releaseAnimationManager();
    Node::exit();
}

// ---- Presses

static const char* screenOf(int tab)
{
    // Indexed by tab, so the order must follow the values of Tab. Index 4 has no screen.
    static constexpr const char* SCREEN[] = {
        SCENE_QUEST, SCENE_WARRIOR, SCENE_SHOP, SCENE_GACHA, nullptr, SCENE_ETC, SCENE_MYPAGE};
    return SCREEN[tab];
}

void CCBScenePartsFooter::press(int tab)
{
    // Compares with the screen's type and not with the lit tab. On the gem shop, type 8, the shop
    // tab is lit, yet pressing it still leads back to the shop.
    const bool isHere = m_sceneType == tab;
    if (QNCommon::isTutorial() || !m_isSceneControlEnable || !m_isMenuItemEnabled)
        return;
    if (isHere && tab != QUEST) // The quest map goes back to its beginning.
        return;
    // A press on the quest tab while already there goes on from here, but without the sound.
    if (!isHere)
        playSe(SE_TAP);
    VKResourceManager::getInstance()->freeBattleResource();
    NotificationCentre::shared().post(PRESSED_FOOTER_MENU, String::create(screenOf(tab)));
    // A tab that is already lit does not play its change again, except for OTHERS and those after
    // it.
    if (tab != g_nMainSceneType || tab >= OTHERS)
        setMainSceneBottonTimeLine(tab, "SceneChange");
}

void CCBScenePartsFooter::registerObserver(Observer observer)
{
    // There is room for one observer: the first stays, and later ones are ignored until
    // unregisterObserver() clears the place.
    if (m_observer)
        return;
    NotificationCentre::shared().add(observer, PRESSED_FOOTER_MENU);
    // The target is remembered so that the destructor can remove it from the notification centre.
    m_observer = observer.target();
}

void CCBScenePartsFooter::unregisterObserver(Object* target)
{
    if (!m_observer)
        return;
    NotificationCentre::shared().remove(target, PRESSED_FOOTER_MENU);
    m_observer = nullptr;
}

void CCBScenePartsFooter::setMenuItemEnabled(bool enabled)
{
    m_isMenuItemEnabled = enabled;
    if (m_ccbMenu)
        m_ccbMenu->setTouchEnabled(enabled);
}

void CCBScenePartsFooter::setMenuItemEnabledWithShadow(bool enabled)
{
    setMenuItemEnabled(enabled);
    setMenuItemShadowVisible(!enabled);
}

void CCBScenePartsFooter::setMenuItemShadowVisible(bool visible)
{
    showNode(m_ccbSpriteShadow, visible);
}

// ---- Badges

void CCBScenePartsFooter::setNewCharacterCount(int count)
{
    m_newCharacterCount = count;
    updateCount();
}

void CCBScenePartsFooter::setGachaCount(int count)
{
    m_gachaCount = count;
    updateCount();
}

void CCBScenePartsFooter::setMailCount(int count)
{
    m_mailCount = count;
    updateCount();
}

void CCBScenePartsFooter::initCount()
{
    m_newCharacterCount = BadgeData::getNewCharacter();
    m_gachaCount = BadgeData::getFriendGachaCount();
    // New mails and new friends share one badge: 2 mails and 3 friends count as 5. A later
    // setMailCount() replaces the whole sum.
    m_mailCount = BadgeData::getNewMailCount() + BadgeData::getNewFriendsCount();
    updateCount();
}

void CCBScenePartsFooter::updateCount()
{
    showCountBadge(m_ccbNodeNewCharaCount, m_newCharacterCount);
    showCountBadge(m_ccbNodeGachaCount, m_gachaCount);
    showCountBadge(m_ccbNodeFriendCount, m_mailCount);
}

// ---- The news

void CCBScenePartsFooter::createMarquee()
{
    // The window takes the size the marquee node has now; it is built once, on the first text, and
    // does not follow later changes of size.
    const auto [width, height] = m_ccbMarqueeNode->contentSize();
    const Point corners[] = {{0, 0}, {width, 0}, {width, height}, {0, height}};
    DrawNode* const window = DrawNode::create();
    window->polygon(corners, {255, 255, 255, 255});
    // The polygon only gives the clipper its shape. The strip hangs under the clipper, so its
    // pictures show only inside the window.
    ClipNode* const clipper = ClipNode::create(window);
    m_marqueeStrip = Node::create();
    clipper->addChild(m_marqueeStrip);
    m_ccbMarqueeNode->addChild(clipper, -1);
}

void CCBScenePartsFooter::setMarqueeText(std::string_view code)
{
    // The code needs at least 7 characters; a shorter one leaves the present news running. From
    // "ab12343" the key is "12343" and its last digit asks for 3 pictures, mq_123431.png to
    // mq_123433.png.
    static constexpr size_t KEY_AT = 2, KEY_LENGTH = 5; // Its last digit is the number of pictures.
    static constexpr float GAP = 10, STEP_IN = 0.5f, EASE = 0.5f, WAIT = 2, SPEED = 38.4f; // points, seconds

    if (!m_ccbMarqueeNode || !m_ccbNodeMarqueeStart || !m_ccbNodeMarqueeEnd || code.size() < KEY_AT + KEY_LENGTH)
        return;
    if (!m_marqueeStrip)
        createMarquee();
    m_marqueeStrip->removeAllChildren();
    // The old round repeats forever, so it has to be stopped before a new one starts, or both
    // would move the strip.
    m_marqueeStrip->stopActions();

    const std::string key(code.substr(KEY_AT, KEY_LENGTH));
    float width = 0;
    for (int number = 1; number <= key.back() - '0'; ++number) {
        Sprite* const picture = Sprite::create(format("images/marquee/mq_%s%d.png", key.c_str(), number));
        // A picture that cannot be made adds no width, so the next one closes the gap.
        if (!picture)
            continue;
        // Anchored at the left edge, so width is both where the next picture starts and the length
        // so far: pictures of 100 and 80 points stand at 0 and 100 and give 180.
        picture->setAnchor({0, 0.5f});
        picture->setPosition(width, 0);
        m_marqueeStrip->addChild(picture);
        width += picture->contentSize().width;
    }

    const Point start = m_ccbNodeMarqueeStart->position(), end = m_ccbNodeMarqueeEnd->position();
    // The strip rests GAP points to the right of the end mark, then travels until its right edge
    // has reached that mark.
    const Point readable = end + Point{GAP, 0}, gone = end - Point{width, 0};
    m_marqueeStrip->setPosition(start);
    // The time follows from the distance, so long and short news move equally fast. With the end
    // at 0 and a width of 374, the strip goes from 10 to -374, which is 384 points in 10 seconds.
    // The last move takes no time and puts the strip back at the start for the next round.
    m_marqueeStrip->run(repeatForever(sequence({easeOut(moveTo(STEP_IN, readable), EASE), delay(WAIT),
        moveTo((readable.x - gone.x) / SPEED, gone), moveTo(0, start)})));
}
