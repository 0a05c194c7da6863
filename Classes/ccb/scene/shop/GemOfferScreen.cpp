/*
 * Runs the sale of one thing for gems, with the texts and names taken from an Offer and the
 * particulars left to virtual methods. onEntry() shows either the offer or the news that nothing
 * is needed, and answerButton() turns the dialog's buttons into a purchase or a way out. buy()
 * checks need and gems and sends the request; bought() updates the record, stores it and tells the
 * result. The button of that last dialog leads to screenAfterwards().
 */
#include "ccb/scene/shop/GemOfferScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "save/StoredPlayer.h"

using namespace engine;

// Only a reference to the offer is kept, so it must outlive the screen; the derived screens pass
// static objects.
GemOfferScreen::GemOfferScreen(const Offer& offer) : ShopScreen(offer.marquee, SCENE_SHOP, {SCENE_SHOP}), m_offer(offer)
{}

void GemOfferScreen::bindLayout(LayoutBindings& layout)
{
    ShopScreen::bindLayout(layout);
    layout.member("_ccbBackButton", m_ccbBackButton);
}

void GemOfferScreen::onEntry()
{
    if (!isNeeded(storedPlayer())) {
        tellNotNeeded();
        return;
    }
    show({.title = m_offer.title,
        .texts = {format(m_offer.question, m_offer.price)},
        .buttons = {{m_offer.buyCaption, m_offer.buy, DIALOG_BUTTON_STRONG}, {"戻る", m_offer.cancel}},
        .footnote = footnote(storedPlayer())});
}

void GemOfferScreen::tellNotNeeded()
{
    show({.title = m_offer.title,
        .texts = {m_offer.notNeeded},
        .buttons = ScreenNotice::ok(m_offer.notNeededOk),
        .footnote = footnote(storedPlayer())});
}

// The one before is still on its way out.
void GemOfferScreen::show(const ScreenNotice& notice)
{
    m_dialog = notice.sliding().build(this);
    getEtoENode()->addChild(m_dialog);
    m_dialog->open();
}

void GemOfferScreen::answerButton(const std::string& name)
{
    const auto leave = [this](const char* sound, const char* screen) {
        playSe(sound);
        setSceneOut(screen);
    };
    // The names are compared in turn, so those within one offer must differ from each other. A
    // name that is not among them does nothing.
    if (name == m_offer.buy)
        buy();
    else if (name == m_offer.cancel)
        leave(SE_BACK, SCENE_SHOP);
    else if (name == m_offer.notNeededOk)
        leave(m_offer.notNeededSound, SCENE_SHOP);
    else if (name == m_offer.toGemShop)
        leave(SE_TAP, SCENE_SHOP_GEM);
    else if (name == m_offer.boughtOk)
        leave(SE_TAP, screenAfterwards());
}

void GemOfferScreen::buy()
{
    playSe(SE_TAP);
    m_dialog->close();
    // The record is read again, as it may have changed while the offer stood open.
    const SavePlayerData player = storedPlayer();
    if (!isNeeded(player)) {
        tellNotNeeded();
        return;
    }
    if (player.stone < m_offer.price) {
        tell("ダイヤが足りません。\nショップへ移動します。", m_offer.toGemShop);
        return;
    }
    // The request carries the gems that will be left, not the price: with 12 gems and a price of 5
    // it says 7.
    const picojson::object left{{"stone", json::value(player.stone - m_offer.price)}};
    ScreenRequest purchase{
        m_offer.api, {{"player", picojson::value(left)}}, [this](QNHttpResponseData& reply) { bought(reply); }};
    // The way home loads the player's state, so he sees whether the server had sold it.
    purchase.givesUp = thenLeaveFor(SCENE_HOME);
    // Derived screens add their fields and result codes here, before the request is moved away.
    completeRequest(purchase);
    request(std::move(purchase));
}

void GemOfferScreen::bought(const QNHttpResponseData& reply)
{
    SavePlayerData player = storedPlayer();
    // The count in the reply wins; the local subtraction is only the fallback.
    player.stone = json::integer(json::object(reply.getBody(), "player"), "stone", player.stone - m_offer.price);
    // receive() changes this local copy, so it must run before storePlayer(). The header is
    // updated after that, when the new values are in place.
    const std::string news = receive(reply.getBody(), player);
    storePlayer(player);
    if (m_ccbHeader)
        m_ccbHeader->updateStatusHeader();
    tell(news, m_offer.boughtOk);
}

void GemOfferScreen::tell(const std::string& news, const char* button)
{
    openOwnDialog(ScreenNotice{"", {news}, ScreenNotice::ok(button)}.sliding());
}

void GemOfferScreen::setInputEnabled(bool on)
{
    ShopScreen::setInputEnabled(on);
    // Once the screen is leaving, the back button stays as it is, even if input is switched on
    // again.
    if (m_ccbBackButton && !isLeaving())
        m_ccbBackButton->setEnabled(on);
}

void GemOfferScreen::onLeaving()
{
    // Set by now, since both ways through onEntry() open a dialog.
    m_dialog->close();
    closeOwnDialog();
}
