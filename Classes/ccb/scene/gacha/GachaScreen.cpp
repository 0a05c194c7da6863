/*
 * Leads the player through one draw, from the offer to the scene that shows the result. onEntry
 * reads the balance and opens a dialog that the subclass fills in makeOffer; the button names then
 * come back to answerButton. A choice is kept in m_count and m_price, gem kinds ask once more, and
 * drawingGacha sends a check of the server and then the request. takeDraw stores the reply and
 * leaves. What differs between the gachas comes from the table of kinds and the virtual methods.
 */
#include "ccb/scene/gacha/GachaScreen.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/gacha/CCBGachaWidgets.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "framework/QNHttpResponseData.h"
#include "records/BadgeData.h"
#include "records/GachaResultData.h"
#include "save/FreePlaces.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

static constexpr char DRAW_ONE[] = "gacha_button_ok", DRAW_MANY[] = "gacha_button_plural_ok";
static constexpr char BUY[] = "gacha_button_buy", YES[] = "caution_key_yes", NO[] = "caution_key_no";
static constexpr char MAINTENANCE[] = "gacha_button_maintenance", TICKET_GONE[] = "gacha_button_goodsid_error";

// ---- The kinds

namespace {

// Bits, so that a row of the table can join several of them and has() can test each by itself.
enum Trait {
    GEMS = 1 << 0,      // is paid with gems: asks before it draws, and offers to buy some
    NAMED = 1 << 1,     // the request names the offer
    ITEMS = 1 << 2,     // and free places for items
    GIFTS = 1 << 3,     // and for gifts
    LIMITED = 1 << 4,   // when its period turns out to be over, the menu has others
    LESSON = 1 << 5,    // can be the tutorial's draw
    NO_FOOTER = 1 << 6, // is left by its own buttons
};

}

// One row for each gacha. `one` is sent for a single card and `many` for more, so the rare gacha
// asks for "rare" with 1 card and "rare_n" with 11.
struct GachaScreen::Kind {
    GachaType type;
    const char *title, *maintenanceTitle;
    const char *one, *many; // its names in a request
    int traits;
    const char* backTo = SCENE_GACHA;
    const char* buttonForOne = DIALOG_BUTTON_SMALL_STRONG; // where it stands alone

    bool has(Trait trait) const { return traits & trait; }
};

// Static, because the constructor needs the row for its base class before m_kind is set. The table
// lives as long as the program, so m_kind can be a reference into it. A type needs its row here
// before a screen can be built with it. The ticket row has empty request names, since that screen
// builds a request of its own.
const GachaScreen::Kind& GachaScreen::kindOf(GachaType type)
{
    static constexpr Kind KINDS[] = {
        {GACHA_FRIEND, "フレンドガチャ", "フレンドガチャ", "friend", "friend", ITEMS},
        {GACHA_RARE, "レアガチャ", "レアガチャ", "rare", "rare_n", GEMS | NAMED | GIFTS | LESSON},
        {GACHA_BEGINNER, "初心者限定ガチャ", "初心者応援ガチャ", "beginner", "beginner", GEMS | LIMITED | LESSON,
            SCENE_GACHA, "interface/dialog/CCBDialogBtnGachaBeginnersObj.ccbi"},
        {GACHA_SERIAL, "シリアルコードガチャ", "シリアルコードガチャ", "serial", "serial_n", GEMS | GIFTS | LIMITED},
        {GACHA_STEP, "ステップガチャ", "ステップガチャ", "step", "step", GEMS | NAMED | LIMITED | NO_FOOTER},
        {GACHA_TICKET, "チケットガチャ", "チケットガチャ", "", "", 0, SCENE_GOODS_BOX},
    };
    return *std::ranges::find(KINDS, type, &Kind::type);
}

// ---- Coming and going

GachaScreen::GachaScreen(GachaType type)
    : FooterScreen(
        {.background = BACKGROUND_GACHA, .readyAfter = {CCB_TIMELINE_SCENEIN}, .backTo = kindOf(type).backTo}),
      m_kind(kindOf(type))
{}

GachaScreen::~GachaScreen() = default;

void GachaScreen::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbBackButton", m_ccbBackButton);
    layout.member("m_ccbDialogNode", m_ccbDialogNode);
    layout.member("m_ccbNodeTutorialArrow1", m_ccbNodeTutorialArrow1);
    if (!m_kind.has(LESSON))
        return;
    // The names count from 1 and the stages from 0: pressedDebug1 forces stage 0, pressedDebug5
    // stage 4. takeDraw prefers a forced stage to the one in the reply.
    layout.control("pressedDebug1:", &GachaScreen::pressedDebug<0>);
    layout.control("pressedDebug2:", &GachaScreen::pressedDebug<1>);
    layout.control("pressedDebug3:", &GachaScreen::pressedDebug<2>);
    layout.control("pressedDebug4:", &GachaScreen::pressedDebug<3>);
    layout.control("pressedDebug5:", &GachaScreen::pressedDebug<4>);
}

void GachaScreen::onEntry()
{
    // The balance in the currency of this gacha, read once. The offer is worked out from it, and
    // the request sends what remains of it after the price.
    m_funds = m_kind.has(GEMS) ? storedPlayer().stone : storedPlayer().friendPt;
    // Must be known before openOfferDialog, because an offer may depend on isTutorial().
    m_isTutorial = m_kind.has(LESSON) && getTutorialStep() == LESSON_GACHA;
    holdInput(m_isTutorial); // The lesson leaves only the dialog's button.
    m_ccbBackButton->setEnabled(!m_isTutorial);
    lockFooter(m_kind.has(NO_FOOTER));
    openOfferDialog();
}

void GachaScreen::onReady(std::string_view)
{
    if (m_isTutorial)
        showFinger(m_ccbNodeTutorialArrow1);
}

void GachaScreen::onLeaving()
{
    hideFinger(m_ccbNodeTutorialArrow1);
    m_dialog->close();
}

// ---- The dialogs

std::string GachaScreen::title() const
{
    return m_kind.title;
}

// The order matters: makeOffer has to fill m_offer before the warning and the buttons are chosen
// from it, and the lines are added in the order of these calls.
void GachaScreen::openOfferDialog()
{
    m_dialog = ScreenNotice{title()}.sliding().build(this);
    m_ccbDialogNode->addChild(m_dialog);

    DialogObj& dialog = *m_dialog;
    m_offer = makeOffer(dialog, m_funds);
    // An offer with neither button gets the warning here and the button for buying gems in
    // addButtons.
    if (m_kind.has(GEMS) && !m_offer.single && m_offer.batch <= 0)
        dialog.addItemInfoString("ダイヤが足りません。", INK_WARNING, "info_3");
    addButtons(dialog);
    addClosingLines(dialog);
    dialog.open();
}

void GachaScreen::addClosingLines(DialogObj& dialog)
{
    const int owned = saveStore().getInventoryTotalNum();
    dialog.addItemInfoString(format("現在所持数 %d / %d", owned, storedPlayer().boxMax), "info_4");
}

void GachaScreen::addButtons(DialogObj& dialog)
{
    std::vector<DialogBtnSeting> buttons;
    // Beside a button for many, the single draw takes the plain look and leaves the strong one to
    // the batch. Alone it takes the look that its kind asks for.
    if (m_offer.single)
        buttons.push_back({"ガチャを引く", DRAW_ONE, m_offer.batch > 0 ? DIALOG_BUTTON_SMALL : m_kind.buttonForOne});
    if (m_offer.batch > 0)
        buttons.push_back({format("%d連続で引く", m_offer.batch), DRAW_MANY, DIALOG_BUTTON_SMALL_STRONG});
    if (buttons.empty() && m_kind.has(GEMS))
        buttons.push_back({"購入", BUY, DIALOG_BUTTON_STRONG});
    // Reached without buttons by kinds that are not paid with gems, such as the friend gacha with
    // too few points. The dialog then stays without a row.
    if (buttons.empty())
        return;

    DialogItemButtonGroupObj* const row = dialog.addItemButtonGroupSetings(buttons, "button");
    // A batch can be a single card, when a step draws just one; that is not highlighted.
    if (m_offer.batch > 1)
        row->setColorButtonName(DRAW_MANY, INK_HIGHLIGHT);
    if (Node* const badge = m_offer.batchBringsGift ? createGachaGiftObj() : nullptr)
        row->setAddChildObj(DRAW_MANY, badge);
}

// Returns null, and so no badge, if no offer of this type is on, if the offer names no bonus card
// or if the layout does not give the expected object.
Node* GachaScreen::createGachaGiftObj()
{
    const auto* const offer = GachaLayoutDataManager::sharedGachaLayoutManager()->findOnOffer(m_kind.type);
    if (!offer || offer->config.bonus_serialid.empty())
        return nullptr;
    m_gift = as<CCBGachaGiftObj>(LayoutReader::read("interface/obj/CCBGachaGiftObj.ccbi"));
    if (!m_gift)
        return nullptr;
    m_gift->setGiftTexture(offer->config.bonus_serialid);
    m_giftEnd = offer->config.bonus_end_time;
    // Sets the time and the visibility at once instead of showing the layout's own until the first
    // frame. Both this call and the scheduled ones use m_gift, so it must be set before.
    update(0);
    scheduleUpdate();
    return m_gift;
}

// Counts down by the server's clock, not the device's. With an end at 1000 and the clock at 940
// the badge shows 60; at 1000 nothing is left and it disappears.
void GachaScreen::update(float)
{
    const int64_t left = m_giftEnd - QNCommon::getServerClock();
    m_gift->setVisible(left > 0);
    m_gift->setTimeText(left);
}

void GachaScreen::openCautionDialog()
{
    // choose() has raised a negative price to 0, so 0 is the one case for the text about a free
    // draw.
    const std::string question =
        m_price > 0 ? format("ダイヤを%d個消費して\n%d回ガチャを引きます。\n本当によろしいですか？", m_price, m_count)
                    : format("無料で%d回ガチャを引きます。\n本当によろしいですか？", m_count);
    showDialog(m_dialog, ScreenNotice{"確認", {question}, ScreenNotice::yesOrNo(YES, NO)}.build(this));
}

// `button` must be one of the names that answerButton takes as leading back, or a tap on OK does
// nothing.
void GachaScreen::openNotice(const std::string& title, const std::string& text, const std::string& button)
{
    showDialog(
        m_dialog, ScreenNotice{title, {text}, {{"OK", button, DIALOG_BUTTON_SMALL_STRONG}}}.sliding().build(this));
}

void GachaScreen::answerButton(const std::string& name)
{
    // These stay answerable after a draw is confirmed, since the notices about maintenance and a
    // missing ticket open only then.
    const bool leadsBack = name == NO || name == MAINTENANCE || name == TICKET_GONE;
    const bool isChoice = name == DRAW_ONE || name == DRAW_MANY || name == YES || name == BUY;
    // m_triggerTime leaves -1 when the draw is confirmed and is never set back, so a second tap on
    // a choice cannot send another draw.
    if (!leadsBack && (!isChoice || m_triggerTime != -1))
        return;
    playSe(SE_TAP);
    if (name == DRAW_ONE)
        choose(m_offer.cards, m_offer.price);
    else if (name == DRAW_MANY)
        choose(m_offer.batch, m_offer.batchPrice);
    else if (name == YES)
        drawingGacha();
    else
        setSceneOut(leadsBack ? m_kind.backTo : SCENE_SHOP_GEM);
}

void GachaScreen::choose(int count, int price)
{
    m_count = count;
    // The request subtracts the price from the balance, so a negative one would add to it.
    m_price = std::max(price, 0);
    // Friend points and tickets are spent without a question. The tutorial skips it for the rare
    // gacha only; a beginners' draw asks even there.
    if (m_kind.has(GEMS) && !(m_isTutorial && m_kind.type == GACHA_RARE))
        openCautionDialog();
    else
        drawingGacha();
}

// ---- The draw

void GachaScreen::drawingGacha()
{
    // Closes the choices in answerButton and goes into the request as the time of the draw, so it
    // is set before anything is sent.
    m_triggerTime = QNCommon::getServerClock();
    hideFinger(m_ccbNodeTutorialArrow1);
    m_dialog->close();
    holdInput(true);
    // The draw is built and sent only once this check has succeeded. If the check fails, givesUp
    // leaves the screen with no draw sent.
    send({"tool/checkalive"}, [this](const picojson::object&) {
        send(drawRequest(), [this](const picojson::object& reply) { takeDraw(reply); });
    });
}

// Sets the handlers that the check and the draw share. The codes that a subclass put into ownCodes
// stay in the request, but a `done` or `givesUp` of its own would be overwritten here.
void GachaScreen::send(ScreenRequest request, std::function<void(const picojson::object& reply)> done)
{
    request.done = [done](QNHttpResponseData& reply) { done(reply.getBody()); };
    request.checksAssets = true;
    request.givesUp = [this](int code) {
        // When the period is over, a limited gacha returns to the menu; other failures lead home.
        setSceneOut(code == RESULT_GACHA_OVER && m_kind.has(LIMITED) ? SCENE_GACHA : SCENE_HOME);
        return true;
    };
    FooterScreen::request(std::move(request));
}

// Writes places as six digits and leaves out the first `skipped`: 3, 7 and 12 with one skipped
// become "000007" and "000012". If there are no more places than that, the list is empty.
static picojson::value numbersOf(const std::vector<int>& places, int skipped = 0)
{
    picojson::array numbers;
    for (int i = skipped; i < std::ssize(places); ++i)
        numbers.push_back(json::value(format("%06d", places[i])));
    return picojson::value(numbers);
}

ScreenRequest GachaScreen::drawRequest()
{
    static constexpr int MOST_GIFTS = 5;

    // The balance after the draw, not the price: 300 gems and a price of 50 send 250.
    picojson::object player{{m_kind.has(GEMS) ? "stone" : "friendPt", json::value(m_funds - m_price)}};
    picojson::object places{{"character", numbersOf(freeCardPlaces(m_count))}};
    picojson::object body{{"gacha", json::value(m_count > 1 ? m_kind.many : m_kind.one)},
        {"count", json::value(m_count)}, {"triggertime", json::value(m_triggerTime)}};
    // The tutorial's draw goes under its own name and reports the new tutorial step in the same
    // request.
    if (m_isTutorial && m_kind.type == GACHA_RARE) {
        body["gacha"] = json::value("tutorial");
        player["tutorial"] = json::value(LESSON_DRAWN);
    }
    if (m_kind.has(NAMED))
        body["gacha_id"] = json::value(m_offer.id);
    if (m_kind.has(ITEMS))
        places["item"] = numbersOf(freeItemPlaces(m_count));
    // The gifts must not take the places of the drawn cards. For 11 cards it asks for 16 places
    // and drops the first 11, which leaves 5. This relies on freeCardPlaces beginning with the
    // same places for a larger number.
    if (m_kind.has(GIFTS))
        body["bonusinventryid"] =
            picojson::value(picojson::object{{"character", numbersOf(freeCardPlaces(m_count + MOST_GIFTS), m_count)}});
    // The objects are copied into the body, so each addition to them has to come before this.
    body["player"] = picojson::value(player);
    body["inventryid"] = picojson::value(places);
    return {"gacha/exec", body};
}

void GachaScreen::takeDraw(const picojson::object& reply)
{
    // Comes first, so that nothing is stored from a reply under maintenance. Only the button of
    // the notice leads on from here.
    if (json::integer(reply, "maintenance_flag") != 0) {
        openNotice(
            m_kind.maintenanceTitle, "ガチャ機能は現在\nメンテナンス中につき、\nご利用いただけません。", MAINTENANCE);
        return;
    }
    const int stage = m_forcedStage >= 0 ? m_forcedStage : json::integer(json::object(reply, "info"), "stage");
    GachaResultData::initGachaState(m_isTutorial ? GACHA_TUTORIAL : m_kind.type, m_count, stage);
    GachaResultData::parseReply(reply);
    readCounters(reply);
    if (m_isTutorial)
        setTutorialStep(LESSON_DRAWN);
    storeRewards({{"player", json::find(reply, "player")}, {"areas", json::find(reply, "areas")}});
    GachaResultData::writeSaveDataManager();
    m_ccbFooter->setGachaCount(BadgeData::getFriendGachaCount());

    // With neither cards nor items there is nothing to present, so the direction scene is passed
    // over.
    const bool isEmpty = GachaResultData::characterDataList.empty() && GachaResultData::itemDataList.empty();
    setSceneOut(isEmpty ? SCENE_GACHA_FRIEND_RESULT : SCENE_GACHA_DIRECTION);
}
