/*
 * Judges the server's replies for a screen and turns refusals into dialogs. A reply passes three
 * tests in turn: whether it arrived and could be parsed, whether its digest fits, and what the
 * table of rules says about its result code. The dialog that follows comes back as a button name,
 * which pressedDialogButtonName resolves into a repeat, a change of screen or a browser page.
 * Judging and answering share m_lastResultCode, m_failed and the m_reboot members. Replies that
 * pass bring clocks, points, save data and the list of assets.
 */
#include "BuildSettings.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "ccb/scene/base/PendingRequest.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/Calendar.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <ctime>
#include <utility>

using namespace engine;

// ---- Result codes

namespace {

// Callers of checkResponseErrorMode see these as described. isRefused is stricter: there goOn on a
// code other than success, and silence too, end in the connection error.
enum class Reaction {
    goOn,    // the screen handles the code
    silence, // the screen stops and shows a reaction of its own
    dialog,  // the one of the row, or one that needs values of the reply
    error,   // the connection error, whose OK tries again
    restart, // the same, but its OK leads through the loading screen
};

struct ResultRule {
    int code;
    Reaction reaction;
    // May be null on a dialog row just for the codes that the switch in answerRefusal names;
    // elsewhere on such a row it is called without a test.
    void (CCBSceneLayer::*open)() = nullptr;
};

}

// The first row with a code wins, so a second row for the same code would have no effect. A code
// without a row counts as Reaction::error.
static constexpr ResultRule RULES[] = {
    {RESULT_SUCCESS, Reaction::goOn},
    {RESULT_OLD_VERSION, Reaction::dialog, &CCBSceneLayer::openAppliUpdateDialog},
    {RESULT_BAD_REQUEST, Reaction::restart},
    {RESULT_NOT_AUTHENTIC, Reaction::dialog, &CCBSceneLayer::openOAuthErrorDialog},
    {RESULT_NO_STAMINA, Reaction::dialog, &CCBSceneLayer::openStaminaErrorErrorDialog},
    {RESULT_QUEST_OVER, Reaction::dialog, &CCBSceneLayer::openQuestTimeLimitErrorDialog},
    {RESULT_BAD_REQUEST_12, Reaction::restart},
    {RESULT_BAD_REQUEST_13, Reaction::restart},
    {RESULT_BAD_REQUEST_14, Reaction::restart},
    {RESULT_BAD_REQUEST_15, Reaction::restart},
    {RESULT_BAD_REQUEST_18, Reaction::restart},
    {RESULT_NOT_POSSIBLE, Reaction::restart},
    {RESULT_OWN_FRIENDS_FULL, Reaction::goOn},
    {RESULT_WRONG_CLOCK, Reaction::dialog, &CCBSceneLayer::openTimeErrorDialog},
    {RESULT_MAINTENANCE, Reaction::dialog},
    {RESULT_ACCOUNT_BLOCKED, Reaction::dialog},
    {RESULT_FORBIDDEN_NAME, Reaction::dialog, &CCBSceneLayer::openNGWardErrorDialog},
    {RESULT_OTHERS_FRIENDS_FULL, Reaction::goOn},
    {RESULT_ALREADY_ASKED, Reaction::goOn},
    {RESULT_TOO_MANY_REQUESTS, Reaction::goOn},
    {RESULT_NO_SUCH_FRIEND, Reaction::goOn},
    {RESULT_NO_SUCH_DUNGEON, Reaction::dialog},
    {RESULT_COINS_FULL, Reaction::dialog, &CCBSceneLayer::openMailCoinErrorDialog},
    {RESULT_FRIEND_POINTS_FULL, Reaction::dialog, &CCBSceneLayer::openMailFriendErrorDialog},
    {RESULT_OWN_ID, Reaction::dialog, &CCBSceneLayer::openFriendSearchErrorDialog},
    {RESULT_UNKNOWN_ID, Reaction::dialog, &CCBSceneLayer::openFriendSearchError},
    {RESULT_FALSE_RECEIPT, Reaction::goOn},
    {RESULT_ALREADY_TAKEN, Reaction::silence},
    {RESULT_RECEIPT_USED, Reaction::goOn},
    {RESULT_CODE_USED, Reaction::goOn},
    {RESULT_UNKNOWN_SERIAL_CODE, Reaction::goOn},
    {RESULT_WRONG_CODE, Reaction::silence},
    {RESULT_WRONG_PASSWORD_FORM, Reaction::silence},
    {RESULT_WRONG_FORM_68, Reaction::silence},
    {RESULT_WRONG_FORM_69, Reaction::silence},
    {RESULT_WRONG_FORM_70, Reaction::silence},
    {RESULT_WRONG_FORM_71, Reaction::silence},
    {RESULT_MOVED_AWAY, Reaction::dialog, &CCBSceneLayer::openChangedPhoneErrorDialog},
    {RESULT_REBOOT, Reaction::dialog},
    {RESULT_SERIAL_CODE_USED, Reaction::goOn},
    {RESULT_SERIAL_GACHA_RUNNING, Reaction::goOn},
    {RESULT_COINS_AND_FRIEND_POINTS_FULL, Reaction::dialog, &CCBSceneLayer::openMailCoinAndFriendPointErrorDialog},
    {RESULT_GACHA_OVER, Reaction::dialog, &CCBSceneLayer::openGachaTimeLimitErrorDialog},
    {RESULT_ENOUGH_STAMINA, Reaction::silence},
    {RESULT_NO_QUEST_FOR_STAMINA, Reaction::silence},
    {RESULT_NO_ORB, Reaction::dialog, &CCBSceneLayer::openOrbErrorErrorDialog},
    {RESULT_NO_TICKET, Reaction::silence},
    {RESULT_TICKET_REFUSED, Reaction::silence},
    {RESULT_ITEMS_FULL, Reaction::dialog, &CCBSceneLayer::openItemRecieveErrorDialog},
    {RESULT_KEYS_FULL, Reaction::dialog, &CCBSceneLayer::openQuestTicketReceiveErrorDialog},
};

static const ResultRule& ruleOf(int code)
{
    // Static because the function returns a reference, which must outlive the call.
    static constexpr ResultRule UNKNOWN{0, Reaction::error};
    const auto* const found =
        std::find_if(std::begin(RULES), std::end(RULES), [=](const ResultRule& rule) { return rule.code == code; });
    return found == std::end(RULES) ? UNKNOWN : *found;
}

// True tells the caller to stop. For a silence code no dialog has been opened by then, so the
// caller has to react itself; after false it still has to look at the code, which need not be
// success.
bool CCBSceneLayer::checkResponseErrorMode(QNHttpResponseData* data, int mode)
{
    // Comes before the tests, so the count of open connections drops for a missing or broken reply
    // too.
    closeConnectionDialog();
    const int code = m_lastResultCode = data ? data->getResultCode() : -1;
    ConnectError error = getResponseConnectErrorType(data);
    // The digest is tested once the reply is known to exist and to be parsed, because
    // isAuthHashError uses the pointer without a test.
    if (error == ConnectError::byResultCode && isAuthHashError(data, code))
        error = ConnectError::integrity;
    if (error != ConnectError::byResultCode) {
        openConnectErrorDialogFromType(mode, code, error);
        return true;
    }
    // A quest check gets RESULT_NO_SUCH_DUNGEON back to handle itself, although its row says
    // dialog.
    if (ruleOf(code).reaction == Reaction::goOn || (code == RESULT_NO_SUCH_DUNGEON && mode == CHECK_QUEST))
        return false;
    // A null reply has left above as noReply, so the reference is valid.
    answerRefusal(*data, mode);
    return true;
}

// Does nothing for goOn and silence. The mode matters just for the text of the connection error.
void CCBSceneLayer::answerRefusal(const QNHttpResponseData& reply, int mode)
{
    const int code = reply.getResultCode();
    const ResultRule& rule = ruleOf(code);
    // The demand waits in m_failed until the OK of the error dialog, where answerFailures reads it
    // and leads to the loading screen instead of sending again.
    if (rule.reaction == Reaction::restart)
        m_failed.demandRestart();
    if (rule.reaction == Reaction::error || rule.reaction == Reaction::restart)
        openConnectErrorDialogFromType(mode, code, ConnectError::byResultCode);
    if (rule.reaction != Reaction::dialog)
        return;

    // These codes need values of the reply or of the player, which the parameterless functions of
    // the table can't receive.
    switch (code) {
    case RESULT_MAINTENANCE:
        openMaintenanceDialog(reply.getMaintenanceEndTime());
        break;
    case RESULT_ACCOUNT_BLOCKED:
        openAccountBlockDialog(QNCommon::getUserId());
        break;
    case RESULT_NO_SUCH_DUNGEON:
        openConnectionErrorDialog(code, ConnectError::byResultCode);
        break;
    case RESULT_REBOOT:
        answerReboot(reply);
        break;
    default:
        (this->*rule.open)();
    }
}

// The check for requests whose screen handles no further codes. With RESULT_OWN_FRIENDS_FULL, for
// example, checkResponseErrorMode returns false, but the code is not success, so the connection
// error opens and the result is true. A screen that wants such a code lists it in ownCodes, which
// receive looks at first.
bool CCBSceneLayer::isRefused(QNHttpResponseData& reply, int mode)
{
    const bool stops = checkResponseErrorMode(&reply, mode);
    if (!stops && m_lastResultCode == RESULT_SUCCESS && !isStandIn(reply))
        return false;
    // checkResponseErrorMode has shown nothing in these cases, so without this the request would
    // fail unseen.
    if (!stops || ruleOf(m_lastResultCode).reaction == Reaction::silence)
        openConnectErrorDialogFromType(mode, m_lastResultCode, ConnectError::byResultCode);
    return true;
}

// No screen asks for these two blocks alone.
bool CCBSceneLayer::isStandIn(const QNHttpResponseData& reply)
{
    // The arrays are compared element by element, so a request with a third block or with these
    // two in another order does not match.
    static const picojson::array BLOCKS{picojson::value("savedata"), picojson::value("temporarysavedata")};

    if (isResponseConnectError(&reply) || reply.getResultCode() != RESULT_SUCCESS)
        return false;
    // Judged by the request that the response belongs to, not by the content of the reply.
    const HttpRequest& request = *reply.getResponse()->request;
    if (request.tag != "load")
        return false;
    const std::optional<picojson::value> body = json::parse(request.body);
    return body && json::array(json::object(*body), "cmd") == BLOCKS;
}

// ---- Transfer and integrity

ConnectError CCBSceneLayer::getResponseConnectErrorType(const QNHttpResponseData* data)
{
    // The order decides the answer: a failed transfer whose body could not be parsed is notParsed,
    // and transferFailed remains for one that could. byResultCode means that nothing went wrong on
    // the way.
    if (!data)
        return ConnectError::noReply;
    if (!data->isParsed())
        return ConnectError::notParsed;
    return data->getResponse()->succeeded ? ConnectError::byResultCode : ConnectError::transferFailed;
}

// The digest is not looked at here; ConnectError::integrity comes from checkResponseErrorMode.
bool CCBSceneLayer::isResponseConnectError(const QNHttpResponseData* data)
{
    return getResponseConnectErrorType(data) != ConnectError::byResultCode;
}

// The server signs the body with a filler in the place of the digest.
bool CCBSceneLayer::isAuthHashError(const QNHttpResponseData* data, int resultCode)
{
    static constexpr std::string_view FILLER = settings::REPLY_DIGEST_FILLER;
    // Three characters stand between key and digest, so the digest starts 8 + 3 = 11 after the
    // place where the key is found. This counts on JSON without spaces around the colon.
    static constexpr std::string_view KEY = "hashcode", BETWEEN = "\":\"";

    const std::string digest = data->getAuthHash();
    if (resultCode != RESULT_SUCCESS || digest.empty())
        return false;
    std::string body = data->getResponse()->body;
    const size_t key = body.find(KEY);
    // npos has to be tested first, since adding to it would wrap round to a small number. A body
    // too short to hold a digest counts as an error.
    if (key == std::string::npos || key + KEY.size() + BETWEEN.size() + FILLER.size() > body.size())
        return true;
    // Overwrites as many characters as the filler has, so the body keeps its length.
    body.replace(key + KEY.size() + BETWEEN.size(), FILLER.size(), FILLER);
    // The digest covers the address and both ids besides the body, so the address is built again
    // from the tag of the request.
    const std::string url = QNHttpClient::getConnectURL(data->getResponse()->request->tag);
    return QNHttpClient::calcSha1Parameter(url, QNCommon::getUUID(), QNCommon::getUserId(), body) != digest;
}

// ---- What every good reply brings

void CCBSceneLayer::updateServerData(QNHttpResponseData* data)
{
    if (!data->isParsed())
        return;
    QNCommon::setServerClock(data->getServerTime());
    QNCommon::setStaminaHealClock(data->getStaminaHealTime());
    QNCommon::setBattlePointHealClock(data->getBattlePointHealTime());
    QNCommon::setOrbHealClock(data->getOrbHealTime());
    // The points belong to the save data and are skipped until it is loaded; the clocks above are
    // set regardless.
    if (QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager(); save->isLoaded()) {
        save->setStamina(data->getStamina());
        save->setBattlePoint(data->getBattlePoint());
        save->setOrb(data->getOrb());
    }
    // Follows the setters, so that the header is refreshed after the new values are in place.
    if (m_ccbHeader)
        m_ccbHeader->updateStatusHeader();
    CCBScenePartsHeader::m_serverTime = data->getServerTime();
}

// False if the reply has no savedata block, in which case the stored data is left alone, or if
// loading fails.
bool CCBSceneLayer::replaceSaveData(const QNHttpResponseData& reply)
{
    picojson::object document;
    reply.getObject(document, "savedata");
    return !document.empty() && saveStore().loadSaveDataFromJsonString(picojson::value(document).serialize());
}

bool CCBSceneLayer::noticeNewAssets(const QNHttpResponseData& reply)
{
    // The list of the reply has to be loaded before the versions are checked.
    CCBSceneAssetsDownload::loadAssetsList(reply);
    if (!CCBSceneAssetsDownload::checkAssetsVersion())
        return false;
    openAssetsUpdateDialog();
    // receive stops on true, so the done callback of that request does not run.
    return true;
}

std::string CCBSceneLayer::getCheckedName(const QNHttpResponseData* data) const
{
    return data->getResultCode() == RESULT_FORBIDDEN_NAME ? data->getChecked() : "";
}

// ---- Dialogs with values

static std::string playerId()
{
    return QNCommon::getUserId().empty() ? "未取得" : QNCommon::getUserId();
}

void CCBSceneLayer::openConnectErrorDialogFromType(int mode, int code, ConnectError type)
{
    // Indexed by the mode, so CHECK_QUEST and CHECK_RESUME must keep the numbers that fit the
    // order of these texts. Other modes get the plain connection error.
    static constexpr BaseText TEXTS[] = {BaseText::connectionError, BaseText::questError, BaseText::resumeError};
    const BaseText text = mode == CHECK_QUEST || mode == CHECK_RESUME ? TEXTS[mode] : BaseText::connectionError;
    // The dialog shows the result code, the number of the ConnectError and the player's id. A code
    // of -1 stands for a reply that did not arrive.
    openBaseDialog(text, {std::to_string(code), std::to_string(static_cast<int>(type)), playerId()});
}

void CCBSceneLayer::openOAuthErrorDialog()
{
    // Adding the offset before gmtime_r gives Japanese time whatever zone the device is set to:
    // 15:30 UTC becomes 00:30 of the next day.
    const time_t time = QNCommon::getServerClock() + JAPAN;
    tm fields;
    gmtime_r(&time, &fields);
    char text[32];
    // The text takes 19 characters and the closing zero, which fits into 32.
    std::strftime(text, sizeof(text), "%Y-%m-%d %H:%M:%S", &fields);
    openBaseDialog(BaseText::authentication, {text, playerId()});
}

void CCBSceneLayer::openMaintenanceDialog(const std::string& endTime)
{
    // The string is either an end time to show, a fixed word for the shop, or empty when no end is
    // given.
    if (endTime.empty())
        openBaseDialog(BaseText::emergencyMaintenance);
    else if (endTime == "shop_maintenance")
        openBaseDialog(BaseText::shopMaintenance);
    else
        openBaseDialog(BaseText::maintenance, {endTime});
}

// ---- Restarts that the server asks for

void CCBSceneLayer::answerReboot(const QNHttpResponseData& reply)
{
    // Some screens ask the player first and go to the title afterwards. The others confirm the
    // reboot id at once and then repeat the refused request.
    if (isReboootDialogScene())
        openRebootDialog(reply.getRebootMessage(), reply.getRebootId(), m_lastApi);
    else
        sendRebootId(reply.getRebootId(), m_lastApi, false);
}

void CCBSceneLayer::openRebootDialog(const std::string& message, const std::string& rebootId, const std::string& api)
{
    // Makes the callback in sendRebootId go to the title instead of repeating.
    m_rebootPending = true;
    m_rebootId = rebootId;
    m_rebootApi = api;
    openBaseDialog(BaseText::reboot, {message});
}

void CCBSceneLayer::sendRebootId(const std::string& rebootId, const std::string& api, bool pending)
{
    m_rebootPending = pending;
    m_rebootId = rebootId;
    // Has to be copied before the request below, because send writes the new api into m_lastApi,
    // which the parameter may refer to.
    m_rebootApi = api;
    const picojson::object body{
        {"reboot_id", picojson::value(m_rebootId)}, {"action", picojson::value("reboot_id_update")}};
    // m_checked is set just while a request is being judged, so the refused one is captured now;
    // the Ref keeps it until the confirmation arrives.
    request({"tool/update_user_reboot_id", body, [this, refused = Ref(m_checked)](QNHttpResponseData&) {
                 if (m_rebootPending) {
                     layerReplaceScene(SCENE_TITLE, true);
                     return;
                 }
                 // What the server refused before is sent again.
                 m_failed.add(refused);
                 // Puts back the api that the confirmation replaced. The press by code then takes
                 // the way of a real OK: answerFailures finds the refused request in m_failed and
                 // sends it.
                 m_lastApi = m_rebootApi;
                 pressedDialogButtonName(ERROR_DIALOG_OK);
             }});
}

void CCBSceneLayer::resendRebootId()
{
    // The members are assigned to themselves on the way, which leaves them unchanged.
    sendRebootId(m_rebootId, m_rebootApi, m_rebootPending);
}

// ---- Buttons

namespace {

// Bits that a row combines, so each needs its own power of two.
enum Press { TAP = 1, STOP_MUSIC = 2, FADE = 4, FADE_UNLESS_QUEST = 8, NEW_DAY = 16 };

struct ButtonRule {
    const char* name;
    int press;
    const char* screen = nullptr; // where it leads
    const char* page = nullptr;   // in the device's browser; the dialog stays
};

}

// Rows with neither screen nor page just make their sound; answerDialogButton then returns false
// and answerButton gets the name as well.
static constexpr ButtonRule BUTTONS[] = {
    {"http_appupddig_ok", TAP, nullptr, settings::STORE_PAGE_URL},
    {"http_maintenance_dialog_ok", 0, nullptr, settings::WEBSITE_URL},
    {"http_maintedig_ok", TAP | STOP_MUSIC | FADE, SCENE_TITLE},
    {"datechanged_dialog_ok", TAP | STOP_MUSIC | FADE | NEW_DAY, SCENE_TITLE},
    {"purchased_ok", FADE, SCENE_HOME},
    {"buttonGemPurchaseError2", FADE, SCENE_LOADING},
    {"friendsearch_dialog_ok", TAP | FADE, SCENE_FRIENDS_SEARCH},
    {"assets_update_ok", TAP | FADE_UNLESS_QUEST, SCENE_ASSETS_DOWNLOAD},
    {"event_timelimit_ok", TAP | FADE_UNLESS_QUEST, SCENE_QUEST},
    {"http_errdig_mail_money_max_over_ok", TAP},
    {"http_errdig_mail_friendpoint_max_over_ok", TAP},
    {"http_errdig_mail_money_and_frinedpoint_max_over_ok", TAP},
    {"http_errdig_item_max_over_ok", TAP},
    {"http_errdig_questticket_max_over_ok", TAP},
};

// The name is taken by value, so it stays valid while the handlers close the dialog it came from.
void CCBSceneLayer::pressedDialogButtonName(std::string name)
{
    if (!answerDialogButton(name))
        answerButton(name);
}

// True means that the press is dealt with. A derived screen can try this first and then its own
// buttons, as CCBSceneThumbnailList does.
bool CCBSceneLayer::answerDialogButton(const std::string& name)
{
    if (name == "http_resume_connect_errdig_ok") {
        playSe(SE_TAP);
        closeBaseDialog(DigType::resumeError);
        sendResumeCheck(1);
        return true;
    }
    // Comes before the table, so waiting requests are repeated first. If answerFailures leaves the
    // press to the screen, the search goes on below.
    if (ownerOfButton(name) == DigType::error && answerFailures())
        return true;
    if (name == "http_reboot_dialog_ok") {
        resendRebootId();
        return true;
    }

    const auto* const rule =
        std::find_if(std::begin(BUTTONS), std::end(BUTTONS), [&](const ButtonRule& row) { return row.name == name; });
    if (rule == std::end(BUTTONS))
        return false;
    if (rule->press & STOP_MUSIC)
        QNResourceManager::sharedSoundManager()->stopSoundBgm();
    if (rule->press & TAP)
        playSe(SE_TAP);
    if (rule->press & NEW_DAY)
        setDateChanged(false);
    if (rule->page)
        BrowserLauncher::launchUrl(rule->page);
    if (rule->screen) {
        closeBaseDialog(ownerOfButton(name));
        // With TAP | FADE_UNLESS_QUEST the value is 1 + 8 = 9, so the FADE bit 4 is missing and
        // the second half decides: true outside a quest, false within one.
        layerReplaceScene(rule->screen, rule->press & FADE || (rule->press & FADE_UNLESS_QUEST && !getIsQuest()));
    }
    return rule->page || rule->screen;
}
