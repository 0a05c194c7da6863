/*
 * Carries a screen's request from the HTTP client to the callback that fits its reply. send puts
 * it into m_pending, completed hands the reply to receive, and receive sends it anew, calls an
 * own-code handler, fails it or finishes it. Failed requests wait in m_failed until the OK of the
 * error dialog, when answerFailures sends them again. m_connecting counts the requests that the
 * indicator stands for, so opening and closing it must stay paired.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemTableObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "ccb/scene/base/PendingRequest.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "util/QNRandom.h"

#include <algorithm>

using namespace engine;

// ---- The whole road of a request

PendingRequest::~PendingRequest()
{
    // Keeps the client from calling completed on an object that no longer exists.
    QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this);
}

void PendingRequest::completed(Node*, Object* response)
{
    // Holds the screen until receive is through, since a callback may replace the scene.
    const Ref<CCBSceneLayer> screen = m_screen;
    // Lives on the stack, so callbacks must copy what they want to keep of the reply.
    QNHttpResponseData reply(response);
    screen->receive(this, reply);
}

void CCBSceneLayer::request(ScreenRequest request)
{
    send(engine::create<PendingRequest>(this, std::move(request)));
}

void CCBSceneLayer::send(PendingRequest* pending)
{
    const ScreenRequest& request = pending->request;
    // A resume check leaves m_lastApi alone, so it goes on naming the request before it.
    if (request.mode != CHECK_RESUME)
        m_lastApi = request.api;
    if (httpRequestBase(request.api, request.body, {pending, &PendingRequest::completed}, request.delay)) {
        m_pending.push_back(pending);
        onWaitingChanged();
        return;
    }
    // Marks the request that the error dialog is about, and is cleared before the failed callback,
    // which may start another one.
    m_checked = pending;
    refuseRequest(request.mode);
    m_checked = nullptr;
    if (request.failed)
        request.failed();
}

void CCBSceneLayer::receive(PendingRequest* pending, QNHttpResponseData& reply)
{
    const ScreenRequest& request = pending->request;
    // Taken out before any callback runs, so isWaiting no longer counts it.
    std::erase(m_pending, Ref<PendingRequest>(pending));
    onWaitingChanged();

    // The server has not done it yet. The second stand-in in a row is a failure like any other.
    pending->isSentAnew = isStandIn(reply) && !pending->isSentAnew;
    if (pending->isSentAnew) {
        // Takes off the count of the first try, since send adds one for the next.
        closeConnectionDialog();
        send(pending);
        return;
    }

    const bool hasArrived = !isResponseConnectError(&reply);
    const int code = pending->resultCode = hasArrived ? reply.getResultCode() : -1;
    // Own codes bypass isRefused and updateServerData, so closing the indicator and storing the
    // code are done here.
    if (const auto own = request.ownCodes.find(code); hasArrived && own != request.ownCodes.end()) {
        closeConnectionDialog();
        m_lastResultCode = code;
        own->second(reply);
        return;
    }

    // sendRebootId reads this while the refusal is being answered.
    m_checked = pending;
    bool hasFailed = isRefused(reply, request.mode);
    // Counts refusals by result code; lost replies and those with RESULT_SUCCESS add nothing.
    pending->refusals += hasFailed && hasArrived && code != RESULT_SUCCESS;
    // Lets the screen reject a successful reply that lacks something it needs.
    if (!hasFailed && request.isWhole && !request.isWhole(reply)) {
        openConnectErrorDialogFromType(request.mode, code, ConnectError::byResultCode);
        hasFailed = true;
    }
    m_checked = nullptr;
    if (hasFailed) {
        if (request.failed)
            request.failed();
        return;
    }
    updateServerData(&reply);
    if (request.checksAssets && noticeNewAssets(reply))
        return;
    if (request.done)
        request.done(reply);
}

bool CCBSceneLayer::answerFailures()
{
    // Closed before anything is sent, because send can fail at once and open the error dialog
    // again.
    closeBaseDialog(DigType::error);
    const FailedRequests::Answer answer = m_failed.answer();
    if (!answer.isLeftToScreen)
        playSe(SE_TAP);
    // A restart wins over the repeats, which are then not sent.
    if (answer.restarts) {
        layerReplaceScene(SCENE_LOADING, true);
        return true;
    }
    for (const Ref<PendingRequest>& failed : answer.repeats)
        send(failed);
    return !answer.isLeftToScreen;
}

bool CCBSceneLayer::isWaiting() const
{
    // Requests that leave the input free don't count.
    return std::ranges::any_of(m_pending, [](const PendingRequest* pending) { return pending->request.locksInput; });
}

void CCBSceneLayer::cancelRequests()
{
    QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
    client->clearTargetRequestQueue(this);
    // The exchange empties m_pending first, while the returned list keeps the requests alive until
    // the loop ends.
    for (const Ref<PendingRequest>& pending : std::exchange(m_pending, {}))
        client->clearTargetRequestQueue(pending);
    // One call takes off one count, and the last closes the dialog.
    while (m_connecting > 0)
        closeConnectionDialog();
}

// ---- Its steps

bool CCBSceneLayer::httpRequestBase(
    const std::string& api, const picojson::object& body, Completion completed, float delay)
{
    const bool accepted = QNHttpClient::sharedQNHttpClient()->request(api, body, completed);
    // A negative delay means a request without an indicator.
    if (accepted && delay >= 0)
        openConnectionDialog(delay);
    return accepted;
}

// Unlike request, this keeps no PendingRequest, so the receiver of the completion has to check the
// reply itself.
void CCBSceneLayer::httpRequest(const std::string& api, const picojson::object& body, Completion completed, float delay)
{
    m_lastApi = api;
    if (!httpRequestBase(api, body, completed, delay))
        refuseRequest(CHECK_NORMAL);
}

void CCBSceneLayer::httpRequestUrl(const std::string& url, const std::string& tag, Completion completed, float delay)
{
    m_lastApi = tag;
    if (!QNHttpClient::sharedQNHttpClient()->requestUrlGet(url, tag, completed))
        refuseRequest(CHECK_NORMAL);
    else if (delay >= 0)
        openConnectionDialog(delay);
}

// Too many are in flight. The OK of the error dialog tries again.
void CCBSceneLayer::refuseRequest(int mode)
{
    ++m_connecting; // The dialog takes one off, as for a reply.
    // The same values that checkResponseErrorMode uses for a null reply.
    openConnectErrorDialogFromType(mode, -1, ConnectError::noReply);
}

// ---- The indicator of requests in flight

void CCBSceneLayer::openConnectionDialog(float delay)
{
    ++m_connecting;
    // A reply that comes before the delay is over unschedules this, so short requests show no
    // dialog.
    if (!isOpen(DigType::connection))
        scheduleOnce({this, &CCBSceneLayer::openConnectionDialogEvent}, delay);
}

void CCBSceneLayer::closeConnectionDialog()
{
    ActivityIndicator::stopAnimating();
    // Going from 2 to 1 leaves the dialog open, from 1 to 0 closes it, and at 0 the count stays
    // where it is.
    if (m_connecting == 0 || --m_connecting > 0)
        return;
    releaseConnectDialog();
    closeBaseDialog(DigType::connection);
}

void CCBSceneLayer::releaseConnectDialog()
{
    unschedule({this, &CCBSceneLayer::openConnectionDialogEvent});
}

void CCBSceneLayer::openConnectionDialogEvent(float)
{
    DialogObj* dialog = baseDialog(DigType::connection);
    // Built on first use and shown again later.
    if (!dialog)
        dialog = createConnectionDialog();
    dialog->setDelegate(this); // which closing has taken away
    dialog->setZ(Z_TOP);
    showBaseDialog(DigType::connection, dialog);
}

std::array<Node*, 2> CCBSceneLayer::createSoldiers()
{
    static constexpr int KINDS = 5;

    // Five files, 00 to 04: a random 13 gives 13 % 5 = 3 and so CCBLoadingUnit03.ccbi. Both
    // soldiers come from the same file.
    const std::string file = format("interface/obj/CCBLoadingUnit%02d.ccbi", QNRandom::next() % KINDS);
    std::array<Node*, 2> soldiers;
    for (Node*& soldier : soldiers) {
        soldier = LayoutReader::readOrEmpty(file);
        Timelines::of(soldier)->run("walk");
    }
    return soldiers;
}

// The soldiers walk beside the words.
DialogObj* CCBSceneLayer::createConnectionDialog()
{
    static constexpr int FONT_SIZE = 16;
    static constexpr Size CELL{55, 55};
    // Half of the 55 of CELL, used for both axes, which centres the feet.
    static constexpr float PLACE = 27.5f; // of a soldier's feet in its cell

    DialogObj* const dialog = createBaseDialog();
    auto* const row = engine::create<DialogItemTableObj>();
    row->initWithNode(dialog, "table");
    dialog->addContent(row);
    const auto [left, right] = createSoldiers();
    left->setContentSize(CELL);
    right->setContentSize(CELL);
    row->addHorizontal(left, PLACE, PLACE);
    row->addHorizontalText("　通信中　", FONT_SIZE);
    row->addHorizontal(right, PLACE, PLACE);
    dialog->addItemString(
        "通信環境の良いところで通信を行ってください。\nデータが破損する場合があります。", WHITE, "info_1");
    return dialog;
}
