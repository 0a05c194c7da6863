#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogItemTableObj.h"
#include "ccb/dialog/DialogItemTextObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "save/StoredPlayer.h"
#include "util/QNRandom.h"

#include <algorithm>

using namespace engine;

// ---- The whole road of a request

// One request from its first sending to its end. It is the reply's target, so that it needs no other mark.
class CCBSceneLayer::Pending : public Object {
public:
    Pending(CCBSceneLayer* screen, ScreenRequest request) : request(std::move(request)), m_screen(screen) {}
    ~Pending() override { QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this); }

    void completed(Node*, Object* response)
    {
        const Ref<CCBSceneLayer> screen = m_screen;
        QNHttpResponseData reply(response);
        screen->receive(this, reply);
    }

    const ScreenRequest request;
    int resultCode = -1, refusals = 0;
    bool isRepeat = false;

private:
    CCBSceneLayer* const m_screen; // owns it
};

void CCBSceneLayer::request(ScreenRequest request)
{
    send(engine::create<Pending>(this, std::move(request)));
}

void CCBSceneLayer::send(Pending* pending)
{
    const ScreenRequest& request = pending->request;
    if (request.mode != CHECK_RESUME)
        m_lastApi = request.api;
    if (httpRequestBase(request.api, request.body, {pending, &Pending::completed}, request.delay)) {
        m_pending.push_back(pending);
        onWaitingChanged();
        return;
    }
    const bool hadError = isOpen(DigType::error);
    refuseRequest(request.mode);
    keepForRepeat(pending, hadError);
    if (request.failed)
        request.failed();
}

void CCBSceneLayer::receive(Pending* pending, QNHttpResponseData& reply)
{
    const ScreenRequest& request = pending->request;
    std::erase(m_pending, Ref<Object>(pending));
    onWaitingChanged();

    const bool hasArrived = !isResponseConnectError(&reply);
    const int code = pending->resultCode = hasArrived ? reply.getResultCode() : -1;
    if (const auto own = request.ownCodes.find(code); hasArrived && own != request.ownCodes.end()) {
        closeConnectionDialog();
        m_lastResultCode = code;
        own->second(reply);
        return;
    }

    const bool hadError = isOpen(DigType::error);
    bool hasFailed = isRefused(reply, request.mode);
    pending->refusals += hasFailed && hasArrived && code != RESULT_SUCCESS;
    if (!hasFailed && request.isWhole && !request.isWhole(reply)) {
        openConnectErrorDialogFromType(request.mode, code, ConnectError::byResultCode);
        hasFailed = true;
    }
    if (hasFailed) {
        keepForRepeat(pending, hadError);
        if (request.failed)
            request.failed();
        return;
    }
    updateServerData(&reply);
    if (request.checksAssets && noticeNewAssets(reply))
        return;
    if (request.done)
        request.done(reply);
    if (pending->isRepeat && !m_failed.empty() && !isOpen(DigType::error))
        pressedDialogButtonName("http_errdig_ok");
}

void CCBSceneLayer::keepForRepeat(Pending* pending, bool overAnotherError)
{
    // Other dialogs lead away, or repeat the resume check by a button of their own.
    const bool isAsked = isOpen(DigType::error) && !isOpen(DigType::resumeError);
    if (!isAsked && pending->resultCode != RESULT_REBOOT)
        return;
    if (overAnotherError && m_failed.empty())
        m_failed.emplace_back();
    m_failed.push_back(pending);
}

// False when it is the screen's turn.
bool CCBSceneLayer::repeatFailedRequest()
{
    static constexpr int MOST_REFUSALS = 2;

    Ref<Pending> pending;
    if (!m_failed.empty()) {
        pending = static_cast<Pending*>(m_failed.back().get());
        m_failed.pop_back();
    }
    if (!pending && !m_goToLoading)
        return false;
    playSe(SE_TAP);
    if (!m_goToLoading && pending->request.givesUp && pending->request.givesUp(pending->resultCode))
        return true;
    // Before the login there is nothing to load.
    if (m_goToLoading || (pending->refusals >= MOST_REFUSALS && saveStore().isLoaded())) {
        layerReplaceScene(SCENE_LOADING, true);
        return true;
    }
    pending->isRepeat = true;
    send(pending);
    return true;
}

bool CCBSceneLayer::isWaiting() const
{
    return std::ranges::any_of(
        m_pending, [](const Ref<Object>& pending) { return static_cast<Pending*>(pending.get())->request.locksInput; });
}

void CCBSceneLayer::cancelRequests()
{
    QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
    client->clearTargetRequestQueue(this);
    for (const Ref<Object>& pending : std::exchange(m_pending, {}))
        client->clearTargetRequestQueue(pending);
    while (m_connecting > 0)
        closeConnectionDialog();
}

// ---- Its steps

bool CCBSceneLayer::httpRequestBase(
    const std::string& api, const picojson::object& body, Completion completed, float delay)
{
    const bool accepted = QNHttpClient::sharedQNHttpClient()->request(api, body, completed);
    if (accepted && delay >= 0)
        openConnectionDialog(delay);
    return accepted;
}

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
    openConnectErrorDialogFromType(mode, -1, ConnectError::noReply);
}

// ---- The indicator of requests in flight

void CCBSceneLayer::openConnectionDialog(float delay)
{
    ++m_connecting;
    if (!isOpen(DigType::connection))
        scheduleOnce({this, &CCBSceneLayer::openConnectionDialogEvent}, delay);
}

void CCBSceneLayer::closeConnectionDialog()
{
    ActivityIndicator::stopAnimating();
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
    if (!dialog)
        dialog = createConnectionDialog();
    dialog->setDelegate(this); // which closing has taken away
    dialog->setZ(Z_TOP);
    showBaseDialog(DigType::connection, dialog);
}

std::array<Node*, 2> CCBSceneLayer::createSoldiers()
{
    static constexpr int KINDS = 5;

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
