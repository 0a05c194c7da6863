/*
 * Works out what each gacha offers for the player's funds. Each makeOffer writes its price lines
 * into the dialog and returns the offer from which GachaScreen makes the buttons and later the
 * request. The beginners', serial and step gachas also take the server's new counters from the
 * reply of a draw. The ticket gacha has no price and sends a request of its own.
 */
#include "ccb/scene/gacha/GachaScreens.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "protocol/Limits.h"
#include "records/FriendGacha.h"
#include "records/GachaCounterData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneGachaFriend);
LAYOUT_CLASS(CCBSceneGachaRareWarrior);
LAYOUT_CLASS(CCBSceneGachaBeginners);
LAYOUT_CLASS(CCBSceneGachaSerialCode);
LAYOUT_CLASS(CCBSceneGachaStep);
LAYOUT_CLASS(CCBSceneGachaTicket);

// The price may come from the server's counters as it is, so a negative one is shown as 0.
static void tellPrice(DialogObj& dialog, int gems, int price)
{
    dialog.addItemString(format("ダイヤ所持数: %s 個", QNCommon::stringThousandsSeparator(gems).c_str()), "info_1");
    dialog.addItemString(format("1回:ダイヤ %d 個", std::max(price, 0)), "info_2");
}

// `price` is for the whole batch. Without at least two cards there is no batch to tell of.
static void tellBatch(DialogObj& dialog, int cards, int price)
{
    if (cards > 1)
        dialog.addItemString(format("%d回連続: %d 個", cards, price), INK_HIGHLIGHT, "info_10");
}

// Writes nothing for 0 draws, which leaves "info_3" to the warning that openOfferDialog adds when
// there is no button.
static void tellDrawsLeft(DialogObj& dialog, int draws)
{
    if (draws > 0)
        dialog.addItemString(format("あと %d 回引けます", draws), "info_3");
}

// ---- Friend points

GachaScreen::Offer CCBSceneGachaFriend::makeOffer(DialogObj& dialog, int points)
{
    static constexpr int PRICE = FRIEND_GACHA_PRICE;

    // The points may pay for more than one request can draw, so the number is capped. Points for 7
    // draws give a button for one and a button for 7 at 7 times the price; points for just one
    // draw give the single button alone.
    const int draws = std::min(friendGachaDraws(points), MOST_DRAWN);
    dialog.addItemString(format("現在のフレンドpt: %d pt", points), "info_1");
    dialog.addItemString(format("1回: %d pt", PRICE), "info_2");
    if (draws > 1)
        dialog.addItemString(format("%d回連続: %d pt", draws, draws * PRICE), INK_HIGHLIGHT, "info_3");
    else if (draws < 1)
        dialog.addItemInfoString("フレンドptが足りません", INK_WARNING, "info_3");
    return {.single = draws > 0, .price = PRICE, .batch = draws > 1 ? draws : 0, .batchPrice = draws * PRICE};
}

// ---- Rare

GachaScreen::Offer CCBSceneGachaRareWarrior::makeOffer(DialogObj& dialog, int gems)
{
    const std::string& id = GachaRareWarriorData::layout_id;
    const GachaLayoutElementData* const layout = GachaLayoutDataManager::sharedGachaLayoutManager()->findElement(id);
    // The tutorial draws one card whatever the layout says. A layout that is not found counts as 0
    // cards and ends in the empty offer below.
    const int cards = isTutorial() ? 1 : layout ? layout->config.draw_gacha_type : 0;
    const int unitPrice = QNCommon::getStoneValueRareGacha();
    tellPrice(dialog, gems, unitPrice);
    if (cards != 1 && cards != 11 && cards != 22)
        return {};

    // At 50 gems a card, 1 card costs 50, 11 cost 500 (11 - 1 = 10 paid) and 22 cost 1000 (22 - 2
    // = 20 paid).
    const int price = unitPrice * (cards - cards / 11); // every eleventh card is free
    tellBatch(dialog, cards, price);
    // Counts whole offers, not cards: 1200 gems at 500 for eleven cards give 2.
    tellDrawsLeft(dialog, gems / price);
    // The empty offer makes the base class show the warning and the button for buying gems.
    if (gems < price)
        return {};
    // The layout sets one size, so this gacha shows either the single button or the one for many,
    // never both.
    if (cards == 1)
        return {.single = true, .price = price, .id = id};
    return {.batch = cards, .batchPrice = price, .batchBringsGift = true, .id = id};
}

// ---- Beginners

GachaScreen::Offer CCBSceneGachaBeginners::makeOffer(DialogObj& dialog, int gems)
{
    const int price = GachaBeginnerData::next_stone;
    tellPrice(dialog, gems, price);
    // At a price of 0 the button is there even without gems, and the question then speaks of a
    // free draw.
    return {.single = gems >= price, .price = price};
}

void CCBSceneGachaBeginners::readCounters(const picojson::object& reply)
{
    // Without the block in the reply the present counters stay. The end time is not read from the
    // reply, so the known one is handed back unchanged.
    if (const picojson::object& info = json::object(reply, "beginner_info"); !info.empty()) {
        GachaBeginnerData::setBeginnerData(
            json::integer(info, "count"), json::integer(info, "stone"), GachaBeginnerData::end_time);
    }
}

// ---- Serial codes

GachaScreen::Offer CCBSceneGachaSerialCode::makeOffer(DialogObj& dialog, int gems)
{
    static constexpr int UNLIMITED = -1;

    const int price = std::max(GachaSerialData::next_stone, 0), allowed = GachaSerialData::count;
    const int left = price > 0 ? gems / price : allowed;
    // The smallest of three limits: what the gems pay for, what one request may draw and what the
    // code still allows. With 700 gems, a price of 100 and 5 draws allowed, that is 5.
    const int draws = std::min({left, MOST_DRAWN, allowed == UNLIMITED ? MOST_DRAWN : allowed});
    if (price > 0) {
        tellPrice(dialog, gems, price);
        tellBatch(dialog, draws, draws * price);
        tellDrawsLeft(dialog, draws > 0 ? left : 0);
    } else if (draws > 0) {
        dialog.addItemString(format(" \nあと %d 回引けます\nダイヤは、消費されません\n \n", left), "info_3");
    }
    // From two draws on, both buttons are offered. The gift badge belongs to a full batch only, so
    // a smaller one goes without it.
    return {.single = draws > 0,
        .price = price,
        .batch = draws > 1 ? draws : 0,
        .batchPrice = draws * price,
        .batchBringsGift = draws == MOST_DRAWN};
}

// Takes count and price from the reply as the beginners' gacha does, and keeps the known end time
// as well.
void CCBSceneGachaSerialCode::readCounters(const picojson::object& reply)
{
    if (const picojson::object& info = json::object(reply, "serial_info"); !info.empty()) {
        GachaSerialData::setSerialData(
            json::integer(info, "count"), json::integer(info, "stone"), GachaSerialData::end_time);
    }
}

// ---- Steps

GachaScreen::Offer CCBSceneGachaStep::makeOffer(DialogObj& dialog, int gems)
{
    // The price of the whole step, which is why it is not multiplied by the number of cards.
    const int price = GachaStepData::next_stone;
    tellPrice(dialog, gems, price);
    // Only the button for many is used, even for a step of one card. With too few gems the batch
    // is 0 and there is no button.
    return {
        .batch = gems >= price ? GachaStepData::draw_count : 0, .batchPrice = price, .id = GachaStepData::layout_id};
}

void CCBSceneGachaStep::readCounters(const picojson::object& reply)
{
    // All four values come from the reply, because the next step can differ in price, number of
    // cards and text.
    if (const picojson::object& info = json::object(reply, "step_info"); !info.empty()) {
        GachaStepData::setStepData(json::integer(info, "count"), json::integer(info, "draw_count"),
            json::integer(info, "next_stone"), json::text(info, "step_text"));
    }
}

// ---- Tickets

GachaScreen::Offer CCBSceneGachaTicket::makeOffer(DialogObj& dialog, int)
{
    // The goods box has put the tapped ticket here before it opened this screen.
    const GoodsListData& ticket = g_nGachaTicketGoodsData;
    dialog.addItemString(withLineBreaks(ticket.text), "info_1");
    dialog.addItemString("", "info_10");
    dialog.addItemString(format("1枚で %d 回分引けます", ticket.per_draw_count), "info_2");
    dialog.addItemString("", "info_11");
    dialog.addItemInfoString(format("現在所持数: %d", ticket.count), "info_4");
    dialog.addItemInfoString("消費数: 1枚", "info_5");
    // One tap draws all the cards of a ticket, so this is a single draw with several cards. The
    // price stays 0, and the draw starts without a question.
    return {.single = true, .cards = ticket.per_draw_count};
}

// Replaces the whole body of the base class: the ticket's id is enough, with no balance and no
// free places. GachaScreen::send still adds the handlers for success and failure.
ScreenRequest CCBSceneGachaTicket::drawRequest()
{
    const auto gone = [this](QNHttpResponseData&) {
        // The name of the button must match TICKET_GONE in GachaScreen.cpp, which makes OK lead
        // back to the goods box.
        openNotice("エラー", "エラーが発生しました。\nカバンに戻ります。", "gacha_button_goodsid_error");
    };
    return {.api = "goods/usegoods",
        .body = {{"goods_id", json::value(g_nGachaTicketGoodsData.goods_id)}},
        .ownCodes = {{RESULT_NO_TICKET, gone}}};
}
