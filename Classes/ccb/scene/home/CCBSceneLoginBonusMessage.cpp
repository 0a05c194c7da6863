/*
 * Shows queued texts one by one, a tap leading from each to the next, and then opens the scene
 * that the parameter names. The texts wait in a static list, which has to be filled before enter()
 * runs and is emptied on exit. Taps and timelines take turns: a tap uses up m_touchOn and starts a
 * timeline, and the end of that timeline shows the next text and gives the touch back.
 */
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "engine/core/Values.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

LAYOUT_CLASS(CCBSceneLoginBonusMessage);

static constexpr char NEXT_MESSAGE[] = "SceneChange";

// Their keys are their places, from 1. Where places are missing, the next ones close up.
void CCBSceneLoginBonusMessage::parseMessageList(const picojson::object& messages)
{
    m_messageList.clear();
    for (const auto& [key, text] : messages) {
        // Key "3" gives place 2. A key that is no number reads as 0 and is lifted to 1, so the
        // subtraction cannot wrap around.
        const size_t place = std::max(std::atoi(key.c_str()), 1) - 1;
        // The map sorts its keys as strings, so "10" comes before "2". It lands at index 1 behind
        // "1", and "2" then goes in at 1 and pushes it back.
        m_messageList.insert(m_messageList.begin() + std::min(place, m_messageList.size()), json::text(text));
    }
}

Dictionary* CCBSceneLoginBonusMessage::createParameter(const std::string& nextScene, const std::string& timeline)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set("nextSceneFile", nextScene);
    parameter->set("nextTimeline", timeline);
    return parameter;
}

void CCBSceneLoginBonusMessage::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbMessageFont", m_ccbMessageFont);
    layout.menu("pressedScreen:", &CCBSceneLoginBonusMessage::pressedOK);
    for (const char* timeline : {CCB_TIMELINE_SCENEIDLE, NEXT_MESSAGE, CCB_TIMELINE_SCENEOUT})
        layout.timeline(timeline);
}

void CCBSceneLoginBonusMessage::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    // showNextMessage() reads the list without a check, so an empty one has to leave at once.
    if (m_messageList.empty())
        getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    else
        showNextMessage();
}

void CCBSceneLoginBonusMessage::exit()
{
    CCBSceneLayer::exit();
    // The list is static and outlives the scene, and the roulette takes texts in it as the sign to
    // open this screen.
    m_messageList.clear();
}

void CCBSceneLoginBonusMessage::showNextMessage()
{
    m_ccbMessageFont->setText(m_messageList[m_next++]);
}

void CCBSceneLoginBonusMessage::pressedOK(Object*)
{
    // The first tap closes the gate, so a second one during the timeline cannot skip a text.
    if (!std::exchange(m_touchOn, false))
        return;
    playSe(SE_TAP);
    // m_next counts the texts already shown. With two texts it is 1 at the first tap, which brings
    // the second text, and 2 at the next tap, which leaves.
    if (m_next < m_messageList.size()) {
        m_ccbMessageFont->setText("");
        getAnimationManager()->run(NEXT_MESSAGE);
    } else {
        getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    }
}

void CCBSceneLoginBonusMessage::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEOUT) {
        openNextScene();
        return;
    }
    if (timeline == NEXT_MESSAGE)
        showNextMessage();
    m_touchOn = timeline != CCB_TIMELINE_SCENEIN;
}

void CCBSceneLoginBonusMessage::openNextScene()
{
    const auto* const next = as<Dictionary>(getSceneParameter());
    CCBSceneManager::sharedCCBSceneManager()->openScene(next->text("nextSceneFile"), next->text("nextTimeline"));
}
