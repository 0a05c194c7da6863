/*
 * Shows what a draw brought as a chain of steps, each started by the end of the one before: cards
 * slide in, items slide in, cards open, gifts are told, lost items are told. Delays on
 * m_ccbGetWarriorNode and the icons' callbacks drive the chain, while m_openedCards and
 * m_openedItems remember how far it has come. That memory lets the screen go on where it stopped
 * after a visit to a card's entrance. m_isAllTold ends the chain and unlocks the button to the
 * next screen.
 */
#include "ccb/scene/gacha/CCBSceneGachaFriendResult.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/gacha/CCBSceneGetWarriorDirection.h"
#include "ccb/scene/gacha/GachaScreen.h"
#include "common/Json.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/core/Values.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneGachaFriendResult);

static constexpr char OUT_TO_NEW_CARD[] = "SceneOutNewWarrior", OUT_TO_BLACK[] = "SceneBlack",
                      LOST_OK[] = "get_item_lost_ok";

namespace {

// The title for a type of draw, and the screen that its next button leads to.
struct Result {
    int type;
    const char *title, *next;
};

}

static const Result& resultOf(int type)
{
    static constexpr Result RESULTS[] = {
        {GACHA_FRIEND, "フレンドガチャ結果", SCENE_GACHA_FRIEND},
        {GACHA_RARE, "レアガチャ結果", SCENE_GACHA_RARE_WARRIOR},
        {GACHA_BEGINNER, "初心者ガチャ結果", SCENE_GACHA},
        {GACHA_SERIAL, "シリアルガチャ結果", SCENE_GACHA},
        {GACHA_STEP, "ステップガチャ結果", SCENE_GACHA},
        {GACHA_TICKET, "チケットガチャ結果", SCENE_GOODS_BOX},
    };
    // A type without a row, such as the tutorial's, gets the title of a rare draw but leads home.
    static constexpr Result OTHER{-1, "レアガチャ結果", SCENE_HOME};
    const Result* const found = std::ranges::find(RESULTS, type, &Result::type);
    return found == std::end(RESULTS) ? OTHER : *found;
}

CCBSceneGachaFriendResult::CCBSceneGachaFriendResult()
    : FooterScreen({.background = BACKGROUND_GACHA, .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

CCBSceneGachaFriendResult::~CCBSceneGachaFriendResult() = default;

void CCBSceneGachaFriendResult::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbGetCharacterNone", m_ccbGetCharacterNone);
    layout.member("_ccbGetItemNone", m_ccbGetItemNone);
    layout.member("_ccbGetItemNode", m_ccbGetItemNode);
    layout.member("_ccbTitleLabel", m_ccbTitleLabel);
    layout.member("m_ccbGetWarriorNode", m_ccbGetWarriorNode);
    layout.member("m_ccbPartsPopGachaGift", m_ccbPartsPopGachaGift);
    layout.control("pressedNext:", &CCBSceneGachaFriendResult::pressedNext);
    layout.timeline(OUT_TO_NEW_CARD);
    layout.timeline(CCB_TIMELINE_SCENEFROMSTATUS);
}

void CCBSceneGachaFriendResult::onEntry()
{
    const int type = GachaResultData::type, count = GachaResultData::count;
    // A rare draw of 10 is titled 10連レアガチャ結果; a single one takes its title from the table.
    m_ccbTitleLabel->setText(
        type == GACHA_RARE && count > 1 ? format("%d連レアガチャ結果", count) : resultOf(type).title);
    m_ccbGetCharacterNone->setVisible(GachaResultData::characterDataList.empty());
    m_ccbGetItemNone->setVisible(GachaResultData::itemDataList.empty());
    m_ccbGetItemNode->setVisible(type == GACHA_FRIEND);
    // Cards beyond the first row need space, so the item node moves by one ROW_HEIGHT, once,
    // however many rows there are.
    if (GachaResultData::characterDataList.size() > CCBGetCardIconObj::PER_ROW)
        m_ccbGetItemNode->setY(m_ccbGetItemNode->y() - CCBGetCardIconObj::ROW_HEIGHT);
    m_ccbPartsPopGachaGift->setDelegate(this);
}

void CCBSceneGachaFriendResult::onReady(std::string_view timeline)
{
    // After a visit the icons are still in place, so only the next card is due. Sliding in again
    // would append a second set to m_icons.
    if (timeline == CCB_TIMELINE_SCENEFROMSTATUS)
        openNextCard();
    else
        slideInCards();
}

void CCBSceneGachaFriendResult::onLeaving()
{
    // A new card's entrance is only a visit, and the icons must keep their state and delegate for
    // the return. Any other way out stops the waiting step and unhooks the icons, so that none
    // calls back into a screen being left.
    if (m_nextSceneFile == SCENE_GET_WARRIOR_DIRECTION)
        return;
    m_ccbGetWarriorNode->stopActions();
    for (const Ref<CCBGetCardIconObj>& icon : m_icons) {
        icon->setDelegate(nullptr);
        icon->endOutAction();
    }
}

// ---- The icons

void CCBSceneGachaFriendResult::slideInCards()
{
    const auto& cards = GachaResultData::characterDataList;
    for (int i = 0; i < std::ssize(cards); ++i) {
        m_icons.push_back(CCBGetCardIconObj::readObjFile());
        m_icons.back()->initWithCharacterData(
            cards[i].serialid, m_ccbGetWarriorNode, i, cards.size(), cards[i].libraryState != 0);
        m_icons.back()->setDelegate(this);
    }
    // With no cards the wait is 0 and the items follow directly.
    slideIn(0, &CCBSceneGachaFriendResult::slideInItems);
}

void CCBSceneGachaFriendResult::slideInItems()
{
    const auto& items = GachaResultData::itemDataList;
    // Taken before the items are added, this is the index of the first item. With 10 cards and 3
    // items, the items stand at 10 to 12 and only they slide in below.
    const size_t cards = m_icons.size();
    for (int i = 0; i < std::ssize(items); ++i) {
        m_icons.push_back(CCBGetCardIconObj::readObjFile());
        m_icons.back()->initWithItemData(
            items[i].serialid, m_ccbGetWarriorNode, i, items.size(), items[i].libraryState != 0, cards);
        m_icons.back()->setDelegate(this);
    }
    slideIn(cards, &CCBSceneGachaFriendResult::openNextCard);
}

// Starts the icons from firstIcon on and calls the next step after the longest time that
// startInAction returned. The wait runs on m_ccbGetWarriorNode, so stopActions there cancels the
// step too.
void CCBSceneGachaFriendResult::slideIn(size_t firstIcon, void (CCBSceneGachaFriendResult::*then)())
{
    float longest = 0;
    for (size_t i = firstIcon; i < m_icons.size(); ++i)
        longest = std::max(longest, m_icons[i]->startInAction());
    m_ccbGetWarriorNode->run(sequence({delay(longest), call(this, then)}));
}

void CCBSceneGachaFriendResult::openItemAction()
{
    // The counter rises before it is used, so the first item is never opened here. With 10 cards
    // and 3 items, three calls give 11, 12 and 13: the first two open an item, and 13 is past the
    // end.
    const size_t next = GachaResultData::characterDataList.size() + ++m_openedItems;
    if (next < m_icons.size())
        m_icons[next]->openAction(true);
    // Once the cards are opening they drive themselves; a further start from here would open two
    // at a time.
    if (m_haveCardsBegun)
        return;
    m_ccbGetWarriorNode->stopActions(); // They wait for the last item.
    if (next >= m_icons.size())
        openNextCard();
}

// Opens one card per call. The counter moves on before the card opens, so a return from its
// entrance goes to the one after it. With 3 cards, the calls open 0, 1 and 2, and the fourth tells
// the gifts.
void CCBSceneGachaFriendResult::openNextCard()
{
    m_haveCardsBegun = true;
    if (m_openedCards < GachaResultData::characterDataList.size())
        m_icons[m_openedCards++]->openAction(true);
    else
        tellGifts();
}

void CCBSceneGachaFriendResult::getNewCharacter(CCBGetCardIconObj* icon)
{
    // An item has no entrance of its own and counts as opened at once.
    if (icon->isItem()) {
        compItemOpen(icon);
        return;
    }
    const int card = GachaResultData::characterDataList[icon->getCount()].inventoryId;
    // SCENEFROMSTATUS is the timeline that onReady looks for on the way back, and true has the
    // status screen visited too, so that this grid is kept beneath.
    Dictionary* const parameter = CCBSceneGetWarriorDirection::createParameterFromInventoryId(
        card, SCENE_GACHA_RARE_WARRIOR, CCB_TIMELINE_SCENEFROMSTATUS, true);
    parameter->set("scenePop", 1);
    // Makes the card speak even if the player's option limits voices to first meetings.
    CCBSceneGetWarriorDirection::greetVoiceFlag = true;
    visit(SCENE_GET_WARRIOR_DIRECTION, {.out = OUT_TO_NEW_CARD, .in = "SceneInFriend", .parameter = parameter});
}

// The way out to a new card may end in a black screen of its own.
void CCBSceneGachaFriendResult::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The base class hears of the black ending under the name that getNewCharacter gave visit() as
    // its way out.
    FooterScreen::completedAnimationSequenceNamed(timeline == OUT_TO_BLACK ? OUT_TO_NEW_CARD : timeline);
}

// ---- What is left to tell

void CCBSceneGachaFriendResult::tellGifts()
{
    // With gifts, the chain waits in the pop-up until its closePop arrives at
    // pressedDialogButtonName.
    if (GachaResultData::additionCharacterDataList.empty())
        tellLostItems();
    else
        m_ccbPartsPopGachaGift->openPop(GachaResultData::additionCharacterDataList);
}

void CCBSceneGachaFriendResult::tellLostItems()
{
    static constexpr size_t MOST = 10;

    std::vector<DialogThumbnailImgSeting> icons;
    // Only the thumbnails are limited: of 12 lost items 10 are shown, under the same text.
    for (const picojson::value& number : GachaResultData::itemDeleteInventry) {
        SaveItemData item;
        // The id may also be written as text. The atoi value is the fallback, and is 0 for text
        // that does not begin with a number.
        saveStore().getItemDataFromInventoryId(json::integer(number, std::atoi(json::text(number).c_str())), &item);
        if (icons.size() < MOST)
            icons.push_back({ICON_ITEM, item.serialid});
    }
    // With nothing lost, the next button works from here on; otherwise it waits for the OK in
    // answerButton.
    m_isAllTold = icons.empty();
    if (m_isAllTold)
        return;
    DialogObj* const dialog = createBaseDialog(false);
    dialog->addItemThumbnailImgGroupSetings(icons, "thumbnail", false, "");
    dialog->addItemString(
        "覚醒精霊の所持数が最大に達しました。\n上限を超えた覚醒精霊は\n獲得することができません。", WHITE, "info_1");
    dialog->addItemButtonGroupSetings(ScreenNotice::ok(LOST_OK), "button");
    openOwnDialog(dialog);
}

void CCBSceneGachaFriendResult::pressedDialogButtonName(std::string name)
{
    if (name == "closePop")
        tellLostItems();
    else
        FooterScreen::pressedDialogButtonName(name);
}

void CCBSceneGachaFriendResult::answerButton(const std::string& name)
{
    if (name != LOST_OK)
        return;
    closeOwnDialog();
    m_isAllTold = true;
}

void CCBSceneGachaFriendResult::pressedNext(Object*, unsigned)
{
    // Presses are ignored until the whole chain is over, so no card or notice can be skipped.
    if (!m_isAllTold)
        return;
    playSe(SE_TAP);
    setSceneOut(resultOf(GachaResultData::type).next);
}
