/*
 * Sends a screen's requests through the shared HTTP client and shows an indicator while replies
 * are awaited. An accepted request with a delay of 0 or more raises m_connecting and schedules the
 * indicator; closeConnectionDialog() lowers the count and hides the indicator at the last one. A
 * refused request goes to the error dialog instead.
 */
#include "QNRandom.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/dialog/DialogItemTableObj.h"
#include "ccb/dialog/DialogItemTextObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/CCBSceneLayer.h"
#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNHttpClient.h"

using namespace engine;

// ---- Requests

bool CCBSceneLayer::httpRequestBase(
    const std::string& api, const picojson::object& body, Completion completed, float delay)
{
    // A refused request is not counted here and opens no dialog; the caller must act on false.
    const bool accepted = QNHttpClient::sharedQNHttpClient()->request(api, body, completed);
    if (accepted && delay >= 0)
        openConnectionDialog(delay);
    return accepted;
}

void CCBSceneLayer::httpRequest(const std::string& api, const picojson::object& body, Completion completed, float delay)
{
    m_lastApi = api;
    // Drops the repeat of an earlier request, which no longer fits m_lastApi.
    m_repeat = nullptr;
    if (!httpRequestBase(api, body, completed, delay))
        refuseRequest(CHECK_NORMAL);
}

void CCBSceneLayer::httpRequestUrl(const std::string& url, const std::string& tag, Completion completed, float delay)
{
    m_lastApi = tag;
    m_repeat = nullptr;
    if (!QNHttpClient::sharedQNHttpClient()->requestUrlGet(url, tag, completed))
        refuseRequest(CHECK_NORMAL);
    else if (delay >= 0)
        openConnectionDialog(delay);
}

void CCBSceneLayer::sendOwnRequest(
    const std::string& api, const picojson::object& body, Completion completed, Repeat repeat)
{
    httpRequest(api, body, completed, 1);
    // Set after httpRequest(), which clears it.
    m_repeat = repeat;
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
    // The request is counted even when the indicator is already open, so that it stays until the
    // last reply.
    if (!isOpen(DigType::connection))
        scheduleOnce({this, &CCBSceneLayer::openConnectionDialogEvent}, delay);
}

void CCBSceneLayer::closeConnectionDialog()
{
    ActivityIndicator::stopAnimating();
    // With two in flight, the first reply leaves 1 and the indicator stays. The test for 0 keeps
    // the count from going negative.
    if (m_connecting == 0 || --m_connecting > 0)
        return;
    // Cancels an indicator that is still waiting for its delay; otherwise it would appear after
    // the last reply, with nothing left to close it.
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
    // Made once and then reused, so its pair of soldiers stays the same for this screen.
    if (!dialog)
        dialog = createConnectionDialog();
    dialog->setDelegate(this); // which closing has taken away
    dialog->setZ(Z_TOP);
    showBaseDialog(DigType::connection, dialog);
}

// Null when its layout is missing.
static Node* createSoldier(int kind)
{
    static constexpr float SIZE = 55;

    // Kind 3 reads CCBLoadingUnit03.ccbi.
    Node* const soldier = CCBSceneManager::readCCBFromFile(format("interface/obj/CCBLoadingUnit%02d.ccbi", kind));
    if (!soldier)
        return nullptr;
    soldier->setContentSize({SIZE, SIZE});
    Timelines::of(soldier)->run("walk");
    return soldier;
}

// Two soldiers of one kind walk beside the words.
DialogObj* CCBSceneLayer::createConnectionDialog()
{
    static constexpr int SOLDIERS = 5, FONT_SIZE = 16;
    // Half of the SIZE in createSoldier(), so change the two together.
    static constexpr float PLACE = 27.5f; // of a soldier's feet in its cell

    DialogObj* const dialog = createBaseDialog();
    auto* const row = engine::create<DialogItemTableObj>();
    row->initWithNode(dialog, "table");
    dialog->addContent(row);
    // Drawn once for both soldiers, so that they match.
    const int kind = QNRandom::next() % SOLDIERS;
    // A missing layout leaves out only the soldier; the words still appear.
    if (Node* const soldier = createSoldier(kind))
        row->addHorizontal(soldier, PLACE, PLACE);
    row->addHorizontalText("　通信中　", FONT_SIZE);
    if (Node* const soldier = createSoldier(kind))
        row->addHorizontal(soldier, PLACE, PLACE);
    dialog->addItemString(
        "通信環境の良いところで通信を行ってください。\nデータが破損する場合があります。", WHITE, "info_1");
    return dialog;
}
