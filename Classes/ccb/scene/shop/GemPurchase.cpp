/*
 * Takes one pack of gems from the first checks through the server and the store to a last dialog.
 * start() refuses at once or lets announce() tell the server; its reply opens the store, whose
 * result returns through callbackFunc() and is judged in processPayment() after a pause. Buttons
 * arrive by two ways: those of the dialogs built here in pressedDialogButtonName(), and the
 * screen's "purchased_ok" in answerButton(). Both ways can end in m_ended, which tells the owner
 * whether something broke.
 */
#include "ccb/scene/shop/GemPurchase.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/ActivityIndicator.h"
#include "save/StoredPlayer.h"

using namespace engine;

static constexpr char REFUSED_OK[] = "buttonGemPurchaseFull", CANCELLED_OK[] = "buttonGemPurchaseCancel",
                      ERROR_OK[] = "buttonGemPurchaseError";
static constexpr float PAUSE = 0.5f; // seconds between one dialog and what follows

GemPurchase::GemPurchase(CCBSceneLayer* screen, int mostGems, Ended ended)
    : m_screen(screen),
      m_mostGems(mostGems),
      m_ended(std::move(ended))
{}

void GemPurchase::start(const Dictionary& product, int ageGroup)
{
    m_productId = product.text("product_id");
    m_price = product.integer("price");
    m_volume = product.integer("volume");
    m_ageGroup = ageGroup;
    m_screen->setAgeGroup(ageGroup);

    // Both refusals come before anything is sent. Reaching the limit exactly is allowed: with a
    // limit of 1000 and 990 gems, a pack of 10 passes and one of 11 does not.
    if (!canMakePayments())
        tell("購入機能が制限されているため、\n購入できません。", REFUSED_OK);
    else if (storedPlayer().stone + m_volume > m_mostGems)
        tell("上限を超えてしまうため、\n購入できません。", REFUSED_OK);
    else
        announce();
}

void GemPurchase::announce()
{
    const picojson::object payment{{"product_key", json::value(m_productId)}, {"payment_money", json::value(m_price)},
        {"agegroup", json::value(m_ageGroup)}};
    const picojson::object player{{"addstone", json::value(m_volume)}};
    // A new try carries its own time. Refusals are left to the screen, which finds a way out of them.
    const auto tryAgain = [this](int resultCode) {
        // Only -1 sends the announcement again and returns true. For other codes this returns
        // false and does nothing itself.
        const bool wasLost = resultCode == -1;
        if (wasLost)
            announce();
        return wasLost;
    };
    m_screen->request({.api = "payment_android/start",
        .body = {{"payment", picojson::value(payment)}, {"player", picojson::value(player)},
            {"triggertime", json::value(QNCommon::getServerClock())}},
        .done = [this](QNHttpResponseData&) { openStore(); },
        .givesUp = tryAgain});
}

// ---- The store

void GemPurchase::openStore()
{
    // Registered before the request starts, so that even an immediate result finds its receiver.
    setCallback(this);
    m_screen->openPurchasedRequestDialog();
    ActivityIndicator::startAnimating();
    productRequestStart(m_productId);
}

void GemPurchase::callbackFunc(int result)
{
    // Unregistered first, so this purchase takes no second result. The result is kept in a member
    // because the scheduled call passes only a time.
    setCallback(nullptr);
    m_storeResult = result;
    m_screen->closePurchasedRequestDialog();
    scheduleOnce({this, &GemPurchase::processPayment}, PAUSE);
}

void GemPurchase::processPayment(float)
{
    ActivityIndicator::forceStopAnimating();
    // The transaction check runs only after a PURCHASED result. If it returns true, no dialog is
    // opened here, and the flow goes on when "purchased_ok" reaches answerButton(). If it returns
    // false, the code falls through to the error dialog in the last branch.
    if (m_storeResult == PURCHASED && m_screen->paymentTransactionCheck())
        return;
    if (m_storeResult == CANCELLED_BY_STORE)
        tell("購入がキャンセルされました。", CANCELLED_OK);
    else if (m_storeResult == CANCELLED_BY_PLAYER)
        tellCancelled();
    else
        tell("エラーが発生しました。\nホームボタンを押してからアプリを終了し\n端末の電源を落としてから\n"
             "再度アプリを起動してください。\n \nアプリを再起動するまでは\nダイヤを購入しないでください。",
            ERROR_OK);
}

// ---- The last dialog

bool GemPurchase::answerButton(const std::string& name)
{
    // False hands the name back to the screen, which passes it to its base class.
    if (name != "purchased_ok")
        return false;
    playSe(SE_TAP);
    m_screen->closePurchasedDialog();
    scheduleOnce({this, &GemPurchase::scheduledTransactionCheck}, PAUSE);
    return true;
}

// An earlier purchase may still be waiting for its gems.
void GemPurchase::scheduledTransactionCheck(float)
{
    // If the check returns true, the purchase stays open and a further "purchased_ok" brings the
    // flow here again. Otherwise it ends as not broken, which leads to the shop.
    if (!m_screen->paymentTransactionCheck())
        m_ended(false);
}

void GemPurchase::tellCancelled()
{
    tell("購入をキャンセルしました。", CANCELLED_OK);
}

void GemPurchase::tell(const char* text, const char* button)
{
    // Clears away an earlier dialog, so that this object holds one at a time.
    removeAllChildren();
    m_dialog = ScreenNotice{"", {text}, ScreenNotice::ok(button)}.sliding().build(this);
    addChild(m_dialog);
    m_dialog->open();
}

void GemPurchase::pressedDialogButtonName(std::string name)
{
    playSe(SE_TAP);
    m_dialog->close();
    // Only the button of the error dialog reports a breakdown; refusals and cancellations end with
    // false.
    m_ended(name == ERROR_OK);
}
