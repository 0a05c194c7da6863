/*
 * Asks the server whether the device's id has to change, carries the change out and opens the
 * loading scene. enter() sends the check; DEVICE_ID_RENEWS leads through saveNewId() to
 * confirmId(), DEVICE_ID_CONFIRMS to confirmId() alone, and another status straight out. The
 * notices stand beside this chain and share m_notice, which setSceneOut() closes on leaving.
 */
#include "ccb/scene/boot/CCBSceneCodeInterchange.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneDataTransfer.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/AccountStates.h"

LAYOUT_CLASS(CCBSceneCodeInterchange);

void CCBSceneCodeInterchange::bindLayout(engine::LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneCodeInterchange::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(engine::Timelines::of(this), this);
    request({"auth/check", {}, [this](QNHttpResponseData& reply) { checked(reply.getIntegerObject("uuid_status")); }});
}

void CCBSceneCodeInterchange::checked(int status)
{
    if (status == DEVICE_ID_RENEWS)
        saveNewId();
    else if (status == DEVICE_ID_CONFIRMS)
        confirmId();
    else
        setSceneOut(SCENE_LOADING, false);
}

void CCBSceneCodeInterchange::saveNewId()
{
    // The new id lives only in this copy until the server has taken it. Until then QNCommon keeps
    // the old one.
    const std::string uuid = QNCommon::generateUUID();
    const auto saved = [this, uuid](QNHttpResponseData&) {
        QNCommon::setUUID(uuid);
        QNCommon::saveUserKeyData();
        confirmId();
    };
    // A save that is given up starts over with a freshly generated id instead of repeating this
    // one.
    const auto tryAnother = [this](int) {
        saveNewId();
        return true;
    };
    request({.api = "auth/save", .body = {{"new_uuid", json::value(uuid)}}, .done = saved, .givesUp = tryAnother});
}

void CCBSceneCodeInterchange::confirmId()
{
    // The id is read back from QNCommon, so after a save setUUID() has to come first. With
    // DEVICE_ID_CONFIRMS it is the id that the device already holds.
    request({"auth/finish", {{"new_uuid", json::value(QNCommon::getUUID())}},
        [this](QNHttpResponseData&) { setSceneOut(SCENE_LOADING, false); }});
}

// ---- Notices

void CCBSceneCodeInterchange::openInputError()
{
    openNotice(CCBSceneDataTransfer::WRONG_ENTRY, 30);
}

void CCBSceneCodeInterchange::openTransferComplete()
{
    openNotice(CCBSceneDataTransfer::COMPLETE, 30);
}

void CCBSceneCodeInterchange::openCurrencyCaution()
{
    openNotice(CCBSceneDataTransfer::CURRENCY_CAUTION, -20);
}

void CCBSceneCodeInterchange::openNotice(const ScreenNotice& notice, float aboveMiddle)
{
    showDialog(m_notice, notice.leftAligned().build(this));
    m_notice->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion() + engine::Point{0, aboveMiddle});
}

void CCBSceneCodeInterchange::answerButton(const std::string&)
{
    if (m_notice)
        m_notice->close();
}

// ---- Going on

void CCBSceneCodeInterchange::setSceneOut(std::string_view file, bool animate)
{
    // The flag is set and its old value tested in one step: the first call sees false and goes on,
    // a later one sees true and cannot replace the chosen file.
    if (std::exchange(m_leaving, true))
        return;
    m_nextSceneFile = file;
    if (m_notice)
        m_notice->close();
    // Without the animation the handler for its end is called directly, so both ways open the
    // scene in the same place.
    if (animate)
        getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    else
        completedAnimationSequenceNamed(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneCodeInterchange::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEOUT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile);
}
