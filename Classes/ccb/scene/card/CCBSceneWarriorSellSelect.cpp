/*
 * Lets the player pick cards and stacks, shows what they bring, and sells them after he has
 * agreed. Each change of the picks runs through the base class to onPicksChanged(), which
 * refreshes totals, texts and buttons. OK leads to the confirmation, by way of a warning if a pick
 * is rare, and the dialogs' buttons come back by name to answerButton(). The sale is built from
 * the picks as they stand then, and on success the screen opens itself anew.
 */
#include "ccb/scene/card/CCBSceneWarriorSellSelect.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/parts/card/ItemPopUps.h"
#include "ccb/scene/card/CardWarnings.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/Growth.h"
#include "protocol/Limits.h"
#include "save/Rewards.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneWarriorSellSelect);

static constexpr char OUT_TO_LOAD[] = "SceneOutLoad";

CCBSceneWarriorSellSelect::CCBSceneWarriorSellSelect()
    : CardGridScreen(
        {.marquee = "MQ001211", .backTo = SCENE_WARRIOR}, {.mode = SortTargetMode::selling,
                                                              .context = LIST_SELLING,
                                                              .mostPicks = MOST_SOLD,
                                                              .emptyTitle = "売却",
                                                              .emptyText = "売却できるユニットがいません。"})
{}

void CCBSceneWarriorSellSelect::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopItemSell", m_ccbScenePartsPopItemSell);
    layout.member("_ccbLabelGetCoin", m_ccbLabelGetCoin);
    layout.member("_ccbLabelGetRing", m_ccbLabelGetRing);
    layout.member("_ccbLabelSelectCnt", m_ccbLabelSelectCnt);
    layout.member("_ccbLabelSelect", m_ccbLabelSelect);
    layout.member("_ccbLabelClear", m_ccbLabelClear);
    layout.member("_ccbLabelOK", m_ccbLabelOK);
    layout.member("_ccbButtonOK", m_ccbButtonOK);
    layout.member("_ccbButtonClear", m_ccbButtonClear);
    layout.timeline(OUT_TO_LOAD);
}

void CCBSceneWarriorSellSelect::onEntry()
{
    CardGridScreen::onEntry();
    // There are no picks yet, so this sets the totals to zero and disables OK and Clear.
    onPicksChanged();
}

void CCBSceneWarriorSellSelect::onApplicationResume()
{
    m_ccbScenePartsPopItemSell->letGo();
    CardGridScreen::onApplicationResume();
}

// ---- Picking

void CCBSceneWarriorSellSelect::tapped(ThumbnailSprite* thumbnail)
{
    // A picked thumbnail is dropped at once, and a single one needs no count. With a stack of
    // five, the first tap asks how many to sell and the second drops the pick. When there is no
    // room left, a tap on such a stack does nothing.
    if (isPicked(thumbnail) || thumbnail->getHavingNumber() <= 1) {
        togglePick(thumbnail);
    } else if (hasRoomForPick()) {
        playSe(SE_TAP);
        m_ccbScenePartsPopItemSell->setParameter(thumbnail->getInventoryId());
        openPopUp(m_ccbScenePartsPopItemSell);
    }
}

void CCBSceneWarriorSellSelect::pressedButtonTop(Object*, unsigned)
{
    // The count goes in before the pick is made, because togglePick() ends in onPicksChanged(),
    // which reads it for the label and the total.
    m_chosen->setItemSellCount(m_ccbScenePartsPopItemSell->getTotalCount());
    togglePick(m_chosen);
    closePopUp();
}

int64_t CCBSceneWarriorSellSelect::coins() const
{
    // Price times count, summed: three items at 50 and one card at 200 with a count of 1 make 350.
    // The label and the confirmation both take their figure from here.
    int64_t coins = 0;
    for (const ThumbnailSprite* const pick : picks())
        coins += pick->getSellCoin() * pick->getItemSellCount();
    return coins;
}

int CCBSceneWarriorSellSelect::rings() const
{
    int rings = 0;
    for (const ThumbnailSprite* const pick : picks()) {
        // Items and material cards bring no rings. For the others the rarity alone decides how
        // many, whatever they bring in coins.
        if (!pick->getIsItem() && pick->getCharType1() != MATERIAL_CARD)
            rings += QNCommon::calcGetRing(pick->getRarity());
    }
    return rings;
}

void CCBSceneWarriorSellSelect::onPicksChanged()
{
    // This goes over the whole grid and not just the picks, because a thumbnail that was just
    // dropped is no longer in picks() and must lose its flag too.
    for (ThumbnailSprite* const thumbnail : m_ccbScrollView->getThumbnailList())
        thumbnail->setIsSelectedSellItem(isPicked(thumbnail));
    m_ccbScrollView->refreshThumbnail();
    for (const ThumbnailSprite* const pick : picks())
        showText(pick->getFontItemStockNumber(), format("%d個売却", pick->getItemSellCount()));

    showNumber(m_ccbLabelGetCoin, coins());
    showNumber(m_ccbLabelGetRing, rings());
    // Reads "3/10" when three of ten possible picks are made.
    showText(m_ccbLabelSelectCnt, format("%zu/%zu", picks().size(), m_list.mostPicks));
    const bool hasPicks = !picks().empty();
    m_ccbButtonOK->setEnabled(hasPicks);
    m_ccbButtonClear->setEnabled(hasPicks);
    for (Label* const caption : {m_ccbLabelSelect.get(), m_ccbLabelClear.get(), m_ccbLabelOK.get()})
        showCaption(caption, hasPicks);
}

// ---- Asking

void CCBSceneWarriorSellSelect::pressedOK(Object*, unsigned)
{
    static constexpr int RARE = 2;

    playSe(SE_TAP);
    // One pick of rarity 2 or more is enough for the warning. It doesn't replace the confirmation
    // but comes before it.
    if (std::ranges::any_of(picks(), [](const ThumbnailSprite* pick) { return pick->getRarity() >= RARE; }))
        openRarityWarning();
    else
        openConfirmation();
}

void CCBSceneWarriorSellSelect::openRarityWarning()
{
    openOwnDialog({"",
        {{"レア以上の\nユニットが含まれています", INK_WARNING},
            "売却後、選択したユニットと精霊はなくなります。\n本当によろしいですか？"},
        ScreenNotice::yesOrNo("warning_yes", "warning_no")});
}

// The dialog gets copies, so that the scale and the hidden new mark don't touch the thumbnails in
// the grid. The sell count must be carried over by hand, since the copy is made from the kind and
// the inventory id alone.
static ThumbnailSprite* createSmallCopy(const ThumbnailSprite& pick)
{
    static constexpr float SCALE = 0.78f;

    ThumbnailSprite* const copy =
        ThumbnailSprite::createNoSpriteInstanceWithInventoryId(pick.m_kind, pick.getInventoryId());
    copy->setIsSelectedSellItem(true);
    copy->setItemSellCount(pick.getItemSellCount());
    copy->setNewEnabled(false);
    copy->setScale(SCALE);
    return ThumbnailSpriteFactory().createThumbnailSprite(THUMBNAIL_STYLE_LV_DEFAULT, pick.getInventoryId(), copy);
}

void CCBSceneWarriorSellSelect::openConfirmation()
{
    std::vector<ThumbnailSprite*> thumbnails;
    for (const ThumbnailSprite* const pick : picks())
        thumbnails.push_back(createSmallCopy(*pick));
    DialogObj* const dialog = ScreenNotice{"ユニット・精霊確認"}.build(this);
    dialog->addItemThumbnailThumbnailSprites(thumbnails, "thumbnail");
    // The sum is worked out again from the picks, which are the same ones that sell() will send.
    dialog->addItemString("選択したユニットと精霊をまとめて資金にします。\n合計 " + std::to_string(coins())
                              + " Gです。\n本当によろしいですか？",
        "info_1");
    dialog->addItemButtonGroupSetings(ScreenNotice::yesOrNo("yes", "no"), "button");
    openOwnDialog(dialog);
}

void CCBSceneWarriorSellSelect::answerButton(const std::string& name)
{
    playSe(name == "no" || name == "warning_no" ? SE_BACK : SE_TAP);
    // The answered dialog is closed before openConfirmation() opens the next one. With "no" and
    // "warning_no" nothing else happens, and the picks stay as they were.
    closeOwnDialog();
    if (name == "warning_yes")
        openConfirmation();
    else if (name == "yes")
        sell();
}

// ---- Selling

void CCBSceneWarriorSellSelect::sell()
{
    // Cards go as a list of keys, items as an object from key to count, as only a stack can be
    // sold in part. For one card and three of an item, "character" holds one key and "stack_item"
    // one key with the count 3.
    picojson::array cards;
    picojson::object items, sale;
    for (const ThumbnailSprite* const pick : picks()) {
        const std::string key = QNSaveDataManager::keyOf(pick->getInventoryId());
        if (pick->getIsItem())
            items[key] = json::value(pick->getItemSellCount());
        else
            cards.push_back(json::value(key));
    }
    // A kind of which nothing was picked is left out of the request altogether.
    if (!cards.empty())
        sale["character"] = picojson::value(cards);
    if (!items.empty())
        sale["stack_item"] = picojson::value(items);
    // The server can't tell a repeat from a second sale out of the same stack. Home loads what has become of it.
    request({.api = "box/sell",
        .body = {{"sell", picojson::value(sale)}},
        .done = [this](QNHttpResponseData& reply) { sold(reply); },
        .givesUp = thenLeaveFor(SCENE_HOME, OUT_TO_LOAD)});
}

void CCBSceneWarriorSellSelect::sold(QNHttpResponseData& reply)
{
    const picojson::object& answer = json::object(reply.getDocument());
    // What goes is taken from the server's answer and not from the picks: the cards it names under
    // "character" are removed, then the answer is stored.
    removeCards(json::array(answer, "character"));
    storeRewards(answer);
    playSe("se/se_01033");
    setReady(false);
    // The same scene is opened again instead of mending the list, so onEntry() builds the grid
    // from the changed data, with no picks.
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_WARRIOR_SELL, CCB_TIMELINE_SCENEIDLE);
}
