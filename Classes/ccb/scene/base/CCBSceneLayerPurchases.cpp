/*
 * Takes a store transaction through to the player's gems and asks the questions about age that
 * precede a purchase. processPurchased() copies one transaction into m_purchase, finishPurchase()
 * reports it to the game server, and on success it leaves the queue and
 * startLoadIndexHttpRequest() fetches the new state. The callbacks read m_purchase long after the
 * call that set it, so it must stay unchanged until announcePurchase() clears it.
 */
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "engine/java/Services.h"
#include "framework/ActivityIndicator.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNHttpResponseData.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using namespace engine;

// The store writes product ids in lower case. An unknown product is worth nothing.
static MasterProductData productOf(const QueuedPurchase& purchase)
{
    // Only the master's id is lowered for the comparison: "Gem_A" there matches "gem_a" in the
    // queue. Callers recognise an unknown product by its empty store_product_id.
    std::vector<MasterProductData> products;
    master().getProducts(products);
    for (const MasterProductData& product : products) {
        std::string id = product.store_product_id;
        std::transform(id.begin(), id.end(), id.begin(), [](unsigned char letter) { return std::tolower(letter); });
        if (id == purchase.product)
            return product;
    }
    return {};
}

// ---- The way of a transaction: from the store into the queue, to the game server, out of the queue, into the document

bool CCBSceneLayer::paymentTransactionCheck()
{
    // Comes first, so that what the store has just delivered is already in the queue that
    // processPurchased() loads.
    purchaseQueue::takeOverFromStore();
    return processPurchased(0);
}

bool CCBSceneLayer::processPurchased(int index)
{
    // The index must be 0 or more; one past the end, as with an empty queue, gives false.
    const std::vector<QueuedPurchase> queue = purchaseQueue::load();
    if (index >= static_cast<int>(queue.size()))
        return false;
    m_purchase = queue[index];
    finishPurchase();
    return true;
}

static void measurePurchase(const MasterProductData& product)
{
    static constexpr int PURCHASE_POINT = 3916;

    Services::Measurement& measurement = Services::shared().measurement();
    // Without a known product there is no price to report, but the point below is still counted.
    if (!product.store_product_id.empty()) {
        measurement.parameter("_sku", product.store_product_id);
        measurement.parameter("_price", std::to_string(product.price));
        measurement.event("課金", product.name, product.price, "JPY");
    }
    measurement.lifetimeValue(PURCHASE_POINT);
}

void CCBSceneLayer::finishPurchase()
{
    const MasterProductData product = productOf(m_purchase);
    picojson::object payment{{"payment_key", json::value(MyStoreHandler::urlEncode(m_purchase.receipt))},
        {"original_reciept", json::value(MyStoreHandler::urlEncode(m_purchase.signature))},
        {"agegroup", json::value(m_ageGroup)}};
    picojson::object player;
    // A transaction of an unknown product is sent all the same, with receipt and signature but no
    // key, price or gems. For a known one the volume is split: 60 with 10 free gives addstone 50
    // and addfstone 10.
    if (!product.store_product_id.empty()) {
        payment["product_key"] = json::value(product.store_product_id);
        payment["payment_money"] = json::value(product.price);
        player["addstone"] = json::value(product.volume - product.free_volume);
        player["addfstone"] = json::value(product.free_volume);
    }
    // The product is captured by value, since the reply comes after this method has returned. The
    // transaction leaves the queue before the load starts, so a load that fails does not bring it
    // back.
    const auto credited = [this, product](QNHttpResponseData&) {
        purchaseQueue::remove(m_purchase);
        measurePurchase(product);
        startLoadIndexHttpRequest();
    };
    // The server will never take this transaction. After every other failure it stays in the queue.
    const auto dropped = [this](QNHttpResponseData&) {
        purchaseQueue::remove(m_purchase);
        openPurchasedDialog(-1);
    };
    ActivityIndicator::startAnimating();
    request({"payment_android/finish", {{"payment", picojson::value(payment)}, {"player", picojson::value(player)}},
        credited, {{RESULT_FALSE_RECEIPT, dropped}, {RESULT_RECEIPT_USED, dropped}}});
}

static void addGems(int count)
{
    // Changes a copy, which has no effect until it is stored again.
    SavePlayerData player = storedPlayer();
    player.stone += count;
    storePlayer(player);
}

void CCBSceneLayer::startLoadIndexHttpRequest()
{
    const auto done = [this](QNHttpResponseData& reply) {
        replaceSaveData(reply);
        announcePurchase();
    };
    // The server has the gems already; the player sees them before it is back.
    const auto failed = [this] {
        // Only maintenance is handled here. After any other failure nothing is announced and the
        // gems are not added on the device.
        if (!isOpen(DigType::maintenance))
            return;
        // The maintenance dialog makes way for the news of the purchase. The gems must be added
        // before announcePurchase(), which empties m_purchase and with it the volume.
        closeMaintenanceDialog();
        addGems(productOf(m_purchase).volume);
        announcePurchase();
    };
    // isWhole accepts a reply only when its savedata has content, which is what done puts in place
    // of the player's state.
    request({.api = "load",
        .body = {{"cmd", picojson::value(picojson::array{picojson::value("savedata")})}},
        .done = done,
        .isWhole = [](const QNHttpResponseData& reply) { return !json::object(reply.getBody(), "savedata").empty(); },
        .failed = failed});
}

void CCBSceneLayer::announcePurchase()
{
    // The dialog reads the volume from m_purchase, so clearing comes second.
    openPurchasedDialog(0);
    m_purchase = {};
}

void CCBSceneLayer::openPurchasedDialog(int result)
{
    if (result == -1)
        openBaseDialog(BaseText::purchaseError);
    else
        openBaseDialog(BaseText::purchased, {std::to_string(productOf(m_purchase).volume)});
}

// ---- Questions before a purchase

void CCBSceneLayer::openConfirmAgeDialog(int z)
{
    static constexpr int ANSWERS = 3;
    static constexpr const char *GROUPS[] = {"button", "button2", "button3"},
                                *LIMITS[] = {"info_under16", "info_under19", "info_adult"};
    static constexpr Size ANSWER{130, 38}, LINK{145, 34};
    static constexpr float LINK_FONT = 0.6f, BELOW_CAPTION = 32;

    const BaseDialogText& text = textOf(BaseText::age);
    DialogObj* const dialog = createBaseDialog(false);
    if (getSceneName() != SCENE_SHOP_GEM && getSceneName() != SCENE_SHOP_GEM_PURCHASE)
        dialog->addItemTitleString(text.title, "title");
    else
        dialog->setY(dialog->y() - BELOW_CAPTION); // The screen has a caption of its own.
    dialog->addItemString(text.lines[0], WHITE, "info_1");
    for (int i = 0; i < ANSWERS; ++i) {
        dialog->addItemButtonGroupSetingsWithSize({text.buttons[i]}, GROUPS[i], ANSWER);
        dialog->addItemString(text.lines[i + 1], WHITE, LIMITS[i]);
    }
    const std::vector<DialogBtnSeting> links(text.buttons.begin() + ANSWERS, text.buttons.end());
    dialog->addItemButtonGroupSetingsWithSize(links, "button4", LINK)->setFontScale(LINK_FONT);
    askBeforePurchase(DigType::age, dialog, z);
}

void CCBSceneLayer::openParentAgreeDialog(int z)
{
    // Not modal, like the age question, because it hangs at the screen's own z and not on the
    // modal layer.
    DialogObj* const dialog = buildBaseDialog(BaseText::parentAgree, {}, false);
    dialog->addItemButtonGroupSetings(textOf(BaseText::parentAgree).buttons, "button");
    askBeforePurchase(DigType::parentAgree, dialog, z);
}

void CCBSceneLayer::askBeforePurchase(DigType question, DialogObj* dialog, int z)
{
    // Added first, so that showBaseDialog() finds a parent and keeps it off the modal layer.
    getEtoENode()->addChild(dialog, z);
    // Both questions are filed under age: the parents' question thus replaces the one about age,
    // and closeAgeDialog() closes either. Which of them is showing can be told only from the type
    // set below.
    showBaseDialog(DigType::age, dialog);
    setAgeDigType(question);
}
