/*
 * Takes a growth from the player's "yes" to the server's reply. answerButton() calls grow(), which
 * starts the first of two timelines; completedAnimationSequenceNamed() links them and calls
 * sendRequest() when the second has ended. The derived class supplies the body of the request and
 * stores the reply, and then the stage opens. When the request is given up, the screen named in
 * m_road.afterFailure takes over.
 */
#include "ccb/scene/card/growth/GrowthScreen.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"

using namespace engine;

static constexpr char TO_STAGE[] = "SceneToStage", SAVE[] = "SceneSave", OUT_LOAD[] = "SceneOutLoad";

GrowthScreen::GrowthScreen(const Road& road)
    : FooterScreen({road.marquee, BACKGROUND_MENU, {CCB_TIMELINE_SCENEIDLE}, road.backTo}),
      m_road(road)
{}

void GrowthScreen::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbLabelNeedCoin", m_ccbLabelNeedCoin);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    for (const char* timeline : {TO_STAGE, SAVE, OUT_LOAD, CCB_TIMELINE_SCENETOSTATUS})
        layout.timeline(timeline);
}

void GrowthScreen::onEntry()
{
    lockFooter(QNCommon::isTutorial());
    m_ccbButtonBack->setEnabled(!QNCommon::isTutorial());
}

// Else the buttons would take the touches of a dialog that lies over them.
void GrowthScreen::setInputEnabled(bool on)
{
    m_ccbButtonBack->setTouchEnabled(on);
    m_next.button->setTouchEnabled(on);
}

void GrowthScreen::addThumbnail(Node* holder, ThumbnailSprite* thumbnail, float scale)
{
    thumbnail->setDelegate(this);
    thumbnail->setScale(scale);
    holder->addChild(thumbnail);
}

void GrowthScreen::showStatus(int inventoryId)
{
    showStatus(CCBSceneStatus::createParameterFromInventoryId(inventoryId, m_road.screen, CCB_TIMELINE_SCENEIDLE));
}

void GrowthScreen::showStatus(Dictionary* parameter)
{
    playSe(SE_TAP);
    // Both overloads end here, so the sound, the voice flag and the way out are the same whether
    // the card comes by id or as a ready parameter.
    parameter->set("voicePlay", 1);
    setSceneOut(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS, .parameter = parameter});
}

void GrowthScreen::answerButton(const std::string& name)
{
    // The guide has the first claim on a button. After that only a button of this screen's own
    // dialog counts; one that belongs to another dialog is left alone.
    if (m_guide.closeAt(name) || !hasOwnDialog() || ownerOfButton(name) != DigType::none)
        return;
    // Only the end of the name matters: "no" gives the back sound, "yes" grows, and any other name
    // merely closes the dialog.
    playSe(name.ends_with("no") ? SE_BACK : SE_TAP);
    closeOwnDialog();
    if (name.ends_with("yes"))
        grow();
}

// ---- The request

void GrowthScreen::grow()
{
    // The time is taken at the confirmation and not in sendRequest(), since two timelines run in
    // between.
    m_confirmedAt = QNCommon::getServerClock();
    m_guide.stopPointing();
    setReady(false);
    run(TO_STAGE);
}

void GrowthScreen::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);

    if (timeline == TO_STAGE)
        run(SAVE);
    else if (timeline == SAVE)
        sendRequest();
}

ScreenRequest GrowthScreen::requestOf(const char* api, picojson::object body, ScreenRequest::Answer done)
{
    // Requests built here share one way out on failure, so a derived screen that sends its own
    // should build it here as well.
    return {.api = api,
        .body = std::move(body),
        .done = std::move(done),
        .givesUp = thenLeaveFor(m_road.afterFailure, OUT_LOAD)};
}

void GrowthScreen::sendRequest()
{
    picojson::object body = requestBody();
    // This is written after requestBody() has returned, so it replaces an entry of the same name.
    body["triggertime"] = json::value(m_confirmedAt);
    request(requestOf(m_road.api, body, [this](QNHttpResponseData& reply) {
        // The stage sends nothing itself, so the reply has to be stored before it opens.
        saveLocalData(reply);
        CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath(m_road.stage);
    }));
}
