#include "ccb/scene/boot/CCBSceneCodeInterchange.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"

LAYOUT_CLASS(CCBSceneCodeInterchange);

static void openLoading()
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_LOADING);
}

void CCBSceneCodeInterchange::enter()
{
    CCBSceneLayer::enter();
    request({"auth/check", {}, [this](QNHttpResponseData& reply) { checked(reply.getIntegerObject("uuid_status")); }});
}

void CCBSceneCodeInterchange::checked(int status)
{
    enum { RENEW = 1, CONFIRM = 2 };

    if (status == RENEW)
        saveNewId();
    else if (status == CONFIRM)
        confirmId();
    else
        openLoading();
}

void CCBSceneCodeInterchange::saveNewId()
{
    const std::string uuid = QNCommon::generateUUID();
    const auto saved = [this, uuid](QNHttpResponseData&) {
        QNCommon::setUUID(uuid);
        QNCommon::saveUserKeyData();
        confirmId();
    };
    const auto tryAnother = [this](int) {
        saveNewId();
        return true;
    };
    request({.api = "auth/save", .body = {{"new_uuid", json::value(uuid)}}, .done = saved, .givesUp = tryAnother});
}

void CCBSceneCodeInterchange::confirmId()
{
    request(
        {"auth/finish", {{"new_uuid", json::value(QNCommon::getUUID())}}, [](QNHttpResponseData&) { openLoading(); }});
}
