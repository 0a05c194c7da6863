/*
 * Signs the device up when it has no user id yet, logs in, sends the boot request and then opens
 * the transfer scene. The end of the scene-in timeline starts the chain: signUp(), its reply,
 * login(), a short pause, boot(), its reply, and last the scene-out timeline, whose end opens
 * m_nextSceneFile. The user id in QNCommon steers it: while that is empty a try begins with the
 * sign-up, afterwards with the boot.
 */
#include "ccb/scene/boot/CCBSceneBoot.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/java/Services.h"
#include "framework/QNHttpResponseData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneBoot);

void CCBSceneBoot::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneBoot::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
}

void CCBSceneBoot::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEOUT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile);
    if (timeline != CCB_TIMELINE_SCENEIN)
        return;
    if (QNCommon::getUserId().empty())
        signUp();
    else
        login();
}

// ---- The requests

static picojson::object describeDevice()
{
    // One version string fills both app_version and resource_version.
    const std::string version = QNCommon::getAppliVersionString();
    return {
        {"device_id", json::value(QNCommon::getUUID())},
        {"device_name", json::value(QNCommon::getDeviceString())},
        {"app_version", json::value(version)},
        {"ip_address", json::value(QNCommon::getMacAddress())},
        {"resource_version", json::value(version)},
        {"client_type", json::value("native-android")},
        {"platform_os_version", json::value(QNCommon::getOSVersionString())},
        {"sensor", json::value(QNCommon::getSensor())},
        {"fingerprint", json::value(QNCommon::getFingerprint())},
        {"useragent", json::value(QNCommon::getUseragent())},
    };
}

picojson::object CCBSceneBoot::createSignUpPostData()
{
    return {{"device", picojson::value(describeDevice())}};
}

picojson::object CCBSceneBoot::createBootPostData()
{
    picojson::object device = describeDevice();
    // A boot names its viewer. A sign-up cannot, as it runs while the user id is still empty.
    device["viewer_id"] = json::value(QNCommon::getUserId());
    return {{"device", picojson::value(device)}};
}

// Each try comes from a new device id: the server may have kept the last one without this device hearing of it.
void CCBSceneBoot::signUp()
{
    QNCommon::calcUUID();
    httpRequest("tool/signup", createSignUpPostData(), {this, &CCBSceneBoot::onSignUpDataCompleted}, 1);
}

void CCBSceneBoot::onSignUpDataCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    // After a refusal the user id stays empty, so the dialog's OK leads answerButton() back to
    // signUp().
    if (isRefused(reply))
        return;
    // The id must be set before login(), which reports it as a conversion and, after the pause,
    // has it read again for the boot's body.
    QNCommon::setUserId(reply.getUserID());
    QNCommon::saveUserKeyData();
    login();
}

void CCBSceneBoot::login()
{
    static constexpr float PAUSE = 0.5f;

    Services::shared().promotion().conversion(QNCommon::getUserId());
    scheduleOnce({this, &CCBSceneBoot::scheduledBootRequest}, PAUSE);
}

void CCBSceneBoot::boot(Invoker invoker)
{
    picojson::object body = createBootPostData();
    body["invoker_type"] = json::value(invoker);
    httpRequest("tool/boot", body, {this, &CCBSceneBoot::onLoadBootDataCompleted}, 1);
}

void CCBSceneBoot::onLoadBootDataCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    CCBSceneAssetsDownload::loadAssetsList(reply);
    // Set before the timeline runs, because the end of that timeline reads it.
    m_nextSceneFile = SCENE_DATA_TRANSFER;
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
}

// ---- The next try

void CCBSceneBoot::answerButton(const std::string& name)
{
    if (name != ERROR_DIALOG_OK)
        return;
    playSe(SE_TAP);
    // A repeated boot goes out at once, without the pause and without reporting the conversion
    // again. It carries invoker_type 1, where the scheduled one carries 0.
    if (QNCommon::getUserId().empty())
        signUp();
    else
        boot(NEXT_TRY);
}
