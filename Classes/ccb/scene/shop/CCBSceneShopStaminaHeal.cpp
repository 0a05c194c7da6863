/*
 * Fits the refill of stamina into the flow of GemOfferScreen, which asks the player, checks his
 * gems and sends the request. This class decides whether a refill is needed, adds the server clock
 * to the request and puts the full value into the record.
 */
#include "ccb/scene/shop/CCBSceneShopStaminaHeal.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "save/StoredPlayer.h"

LAYOUT_CLASS(CCBSceneShopStaminaHeal);

static const GemOfferScreen::Offer OFFER{.marquee = "MQ001611",
    .api = "update/stamina_heal",
    .price = QNCommon::getStoneValueStamina(),
    .title = "",
    .question = "ダイヤを%d個使用して、\nAPを全回復\nさせることができます。",
    .buyCaption = "回復する",
    .notNeeded = "APが最大なので\n回復することができません。",
    .notNeededSound = SE_BACK,
    .buy = "buttonStaminaHealConfirm",
    .cancel = "buttonStaminaHealCancel",
    .notNeededOk = "buttonStaminaHealNoneed",
    .toGemShop = "buttonStaminaHealGoGemShop",
    .boughtOk = "buttonStaminaHealSuccess"};

CCBSceneShopStaminaHeal::CCBSceneShopStaminaHeal() : GemOfferScreen(OFFER) {}

bool CCBSceneShopStaminaHeal::isNeeded(const SavePlayerData& player) const
{
    // The current value comes from the save store and the maximum from the record. At 50 of 50, or
    // above, nothing is offered.
    return saveStore().getStamina() < player.staminaMax;
}

void CCBSceneShopStaminaHeal::completeRequest(ScreenRequest& request)
{
    request.body["triggertime"] = json::value(QNCommon::getServerClock());
    // The server may also answer that there is enough stamina; the player then gets the same
    // dialog as from the check on entry.
    request.ownCodes[RESULT_ENOUGH_STAMINA] = [this](QNHttpResponseData&) { tellNotNeeded(); };
}

std::string CCBSceneShopStaminaHeal::receive(const picojson::object&, SavePlayerData& player)
{
    // The reply is not read. The base class stores the record after this call.
    player.stamina = player.staminaMax;
    return "APが全回復しました。";
}
