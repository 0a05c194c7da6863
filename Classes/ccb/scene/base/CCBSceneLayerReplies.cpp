#include "BuildSettings.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"

#include <algorithm>
#include <ctime>
#include <utility>

using namespace engine;

// ---- Result codes

namespace {

enum Result { SUCCESS = 1, MAINTENANCE = 40, ACCOUNT_BLOCK = 41, FORBIDDEN_NAME = 42, QUEST_OVER = 50, REBOOT = 76 };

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
    void (CCBSceneLayer::*open)() = nullptr;
};

}

static constexpr ResultRule RULES[] = {
    {SUCCESS, Reaction::goOn},
    {2, Reaction::dialog, &CCBSceneLayer::openAppliUpdateDialog},
    {3, Reaction::restart},
    {4, Reaction::dialog, &CCBSceneLayer::openOAuthErrorDialog},
    {6, Reaction::dialog, &CCBSceneLayer::openStaminaErrorErrorDialog},
    {9, Reaction::dialog, &CCBSceneLayer::openQuestTimeLimitErrorDialog},
    {12, Reaction::restart},
    {13, Reaction::restart},
    {14, Reaction::restart},
    {15, Reaction::restart},
    {18, Reaction::restart},
    {20, Reaction::restart},
    {25, Reaction::goOn},
    {38, Reaction::dialog, &CCBSceneLayer::openTimeErrorDialog},
    {MAINTENANCE, Reaction::dialog},
    {ACCOUNT_BLOCK, Reaction::dialog},
    {FORBIDDEN_NAME, Reaction::dialog, &CCBSceneLayer::openNGWardErrorDialog},
    {45, Reaction::goOn},
    {46, Reaction::goOn},
    {47, Reaction::goOn},
    {48, Reaction::goOn},
    {QUEST_OVER, Reaction::dialog},
    {51, Reaction::dialog, &CCBSceneLayer::openMailCoinErrorDialog},
    {52, Reaction::dialog, &CCBSceneLayer::openMailFriendErrorDialog},
    {53, Reaction::dialog, &CCBSceneLayer::openFriendSearchErrorDialog},
    {54, Reaction::dialog, &CCBSceneLayer::openFriendSearchError},
    {55, Reaction::goOn},
    {56, Reaction::silence},
    {57, Reaction::goOn},
    {60, Reaction::goOn},
    {61, Reaction::goOn},
    {62, Reaction::silence},
    {67, Reaction::silence},
    {68, Reaction::silence},
    {69, Reaction::silence},
    {70, Reaction::silence},
    {71, Reaction::silence},
    {73, Reaction::dialog, &CCBSceneLayer::openChangedPhoneErrorDialog},
    {REBOOT, Reaction::dialog},
    {77, Reaction::goOn},
    {78, Reaction::goOn},
    {79, Reaction::dialog, &CCBSceneLayer::openMailCoinAndFriendPointErrorDialog},
    {80, Reaction::dialog, &CCBSceneLayer::openGachaTimeLimitErrorDialog},
    {82, Reaction::silence},
    {83, Reaction::silence},
    {84, Reaction::dialog, &CCBSceneLayer::openOrbErrorErrorDialog},
    {89, Reaction::silence},
    {90, Reaction::silence},
    {92, Reaction::dialog, &CCBSceneLayer::openItemRecieveErrorDialog},
    {94, Reaction::dialog, &CCBSceneLayer::openQuestTicketReceiveErrorDialog},
};

static const ResultRule& ruleOf(int code)
{
    static constexpr ResultRule UNKNOWN{0, Reaction::error};
    const auto* const found =
        std::find_if(std::begin(RULES), std::end(RULES), [=](const ResultRule& rule) { return rule.code == code; });
    return found == std::end(RULES) ? UNKNOWN : *found;
}

bool CCBSceneLayer::checkResponseErrorMode(QNHttpResponseData* data, int mode)
{
    closeConnectionDialog();
    const int code = m_lastResultCode = data ? data->getResultCode() : -1;
    ConnectError error = getResponseConnectErrorType(data);
    if (error == ConnectError::byResultCode && isAuthHashError(data, code))
        error = ConnectError::integrity;
    if (error != ConnectError::byResultCode) {
        openConnectErrorDialogFromType(mode, code, error);
        return true;
    }
    if (ruleOf(code).reaction == Reaction::goOn || (code == QUEST_OVER && mode == CHECK_QUEST))
        return false;
    answerRefusal(*data, mode);
    return true;
}

void CCBSceneLayer::answerRefusal(const QNHttpResponseData& reply, int mode)
{
    const int code = reply.getResultCode();
    const ResultRule& rule = ruleOf(code);
    m_goToLoading = m_goToLoading || rule.reaction == Reaction::restart;
    if (rule.reaction == Reaction::error || rule.reaction == Reaction::restart)
        openConnectErrorDialogFromType(mode, code, ConnectError::byResultCode);
    if (rule.reaction != Reaction::dialog)
        return;

    switch (code) {
    case MAINTENANCE:
        openMaintenanceDialog(reply.getMaintenanceEndTime());
        break;
    case ACCOUNT_BLOCK:
        openAccountBlockDialog(QNCommon::getUserId());
        break;
    case QUEST_OVER:
        openConnectionErrorDialog(code, ConnectError::byResultCode);
        break;
    case REBOOT:
        answerReboot(reply);
        break;
    default:
        (this->*rule.open)();
    }
}

bool CCBSceneLayer::isRefused(QNHttpResponseData& reply, int mode)
{
    const bool stops = checkResponseErrorMode(&reply, mode);
    if (!stops && m_lastResultCode == SUCCESS)
        return false;
    if (!stops || ruleOf(m_lastResultCode).reaction == Reaction::silence)
        openConnectErrorDialogFromType(mode, m_lastResultCode, ConnectError::byResultCode);
    return true;
}

// ---- Transfer and integrity

ConnectError CCBSceneLayer::getResponseConnectErrorType(const QNHttpResponseData* data)
{
    if (!data)
        return ConnectError::noReply;
    if (!data->isParsed())
        return ConnectError::notParsed;
    return data->getResponse()->succeeded ? ConnectError::byResultCode : ConnectError::transferFailed;
}

bool CCBSceneLayer::isResponseConnectError(const QNHttpResponseData* data)
{
    return getResponseConnectErrorType(data) != ConnectError::byResultCode;
}

// The server signs the body with a filler in the place of the digest.
bool CCBSceneLayer::isAuthHashError(const QNHttpResponseData* data, int resultCode)
{
    static constexpr std::string_view FILLER = settings::REPLY_DIGEST_FILLER;
    static constexpr std::string_view KEY = "hashcode", BETWEEN = "\":\"";

    const std::string digest = data->getAuthHash();
    if (resultCode != SUCCESS || digest.empty())
        return false;
    std::string body = data->getResponse()->body;
    const size_t key = body.find(KEY);
    if (key == std::string::npos || key + KEY.size() + BETWEEN.size() + FILLER.size() > body.size())
        return true;
    body.replace(key + KEY.size() + BETWEEN.size(), FILLER.size(), FILLER);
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
    if (QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager(); save->isLoaded()) {
        save->setStamina(data->getStamina());
        save->setBattlePoint(data->getBattlePoint());
        save->setOrb(data->getOrb());
    }
    if (m_ccbHeader)
        m_ccbHeader->updateStatusHeader();
    CCBScenePartsHeader::m_serverTime = data->getServerTime();
}

bool CCBSceneLayer::replaceSaveData(const QNHttpResponseData& reply)
{
    picojson::object document;
    reply.getObject(document, "savedata");
    return !document.empty()
           && QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(
               picojson::value(document).serialize());
}

std::string CCBSceneLayer::getCheckedName(const QNHttpResponseData* data) const
{
    return data->getResultCode() == FORBIDDEN_NAME ? data->getChecked() : "";
}

// ---- Dialogs with values

static std::string playerId()
{
    return QNCommon::getUserId().empty() ? "未取得" : QNCommon::getUserId();
}

void CCBSceneLayer::openConnectErrorDialogFromType(int mode, int code, ConnectError type)
{
    static constexpr BaseText TEXTS[] = {BaseText::connectionError, BaseText::questError, BaseText::resumeError};
    const BaseText text = mode == CHECK_QUEST || mode == CHECK_RESUME ? TEXTS[mode] : BaseText::connectionError;
    openBaseDialog(text, {std::to_string(code), std::to_string(static_cast<int>(type)), playerId()});
}

void CCBSceneLayer::openOAuthErrorDialog()
{
    static constexpr int64_t JAPAN = 9 * 3600;

    const time_t time = QNCommon::getServerClock() + JAPAN;
    tm fields;
    gmtime_r(&time, &fields);
    char text[32];
    std::strftime(text, sizeof(text), "%Y-%m-%d %H:%M:%S", &fields);
    openBaseDialog(BaseText::authentication, {text, playerId()});
}

void CCBSceneLayer::openMaintenanceDialog(const std::string& endTime)
{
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
    if (isReboootDialogScene())
        openRebootDialog(reply.getRebootMessage(), reply.getRebootId(), m_lastApi);
    else
        sendRebootId(reply.getRebootId(), m_lastApi, false);
}

void CCBSceneLayer::openRebootDialog(const std::string& message, const std::string& rebootId, const std::string& api)
{
    m_rebootPending = true;
    m_rebootId = rebootId;
    m_rebootApi = api;
    openBaseDialog(BaseText::reboot, {message});
}

void CCBSceneLayer::sendRebootId(const std::string& rebootId, const std::string& api, bool pending)
{
    m_rebootPending = pending;
    m_rebootId = rebootId;
    m_rebootApi = api;
    const picojson::object body{
        {"reboot_id", picojson::value(m_rebootId)}, {"action", picojson::value("reboot_id_update")}};
    request({"tool/update_user_reboot_id", body, [this](QNHttpResponseData&) {
                 if (m_rebootPending) {
                     layerReplaceScene(SCENE_TITLE, true);
                     return;
                 }
                 // What the server refused before is sent again.
                 m_lastApi = m_rebootApi;
                 pressedDialogButtonName("http_errdig_ok");
             }});
}

void CCBSceneLayer::resendRebootId()
{
    sendRebootId(m_rebootId, m_rebootApi, m_rebootPending);
}

// ---- Buttons

namespace {

enum Press { TAP = 1, STOP_MUSIC = 2, FADE = 4, FADE_UNLESS_QUEST = 8 };

struct ButtonRule {
    const char* name;
    int press;
    const char* screen = nullptr; // where it leads
    const char* page = nullptr;   // in the device's browser; the dialog stays
};

}

static constexpr ButtonRule BUTTONS[] = {
    {"http_appupddig_ok", TAP, nullptr, settings::STORE_PAGE_URL},
    {"http_maintenance_dialog_ok", 0, nullptr, settings::WEBSITE_URL},
    {"http_maintedig_ok", TAP | STOP_MUSIC | FADE, SCENE_TITLE},
    {"datechanged_dialog_ok", TAP | STOP_MUSIC | FADE, SCENE_TITLE},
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

void CCBSceneLayer::pressedDialogButtonName(std::string name)
{
    if (!answerDialogButton(name))
        answerButton(name);
}

bool CCBSceneLayer::answerDialogButton(const std::string& name)
{
    if (name == "http_resume_connect_errdig_ok") {
        playSe(SE_TAP);
        closeBaseDialog(DigType::resumeError);
        if (getCheckOnResume())
            sendResumeCheck(1);
        return true;
    }
    closeConnectionErrorDialog();
    if (name == "http_errdig_ok")
        return repeatFailedRequest();
    if (ownerOfButton(name) == DigType::error)
        m_failed.clear();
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
    if (rule->page)
        BrowserLauncher::launchUrl(rule->page);
    if (rule->screen) {
        closeBaseDialog(ownerOfButton(name));
        layerReplaceScene(rule->screen, rule->press & FADE || (rule->press & FADE_UNLESS_QUEST && !getIsQuest()));
    }
    return rule->page || rule->screen;
}
