/*
 * Shows the opening and, once the exit timeline has ended, calls chooseCharacter(), queues the
 * first story and opens the story screen.
 */
#include "ccb/scene/story/CCBScenePrologue.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/quest/CCBScenePartsLoading.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "engine/draw/Texture.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePrologue);

// Before the layout's pictures are read: their gradients need all colours.
CCBScenePrologue::CCBScenePrologue()
{
    Texture::setDefaultFormat(PixelFormat::rgba8888);
}

void CCBScenePrologue::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbBg", m_ccbBg);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBScenePrologue::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    Texture::setDefaultFormat(PixelFormat::rgba8888);
}

void CCBScenePrologue::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline != CCB_TIMELINE_SCENEOUT)
        return;
    CCBScenePartsLoading::chooseCharacter();
    // Queued before the story screen opens, because that screen takes its request from the queue
    // in enter(). The last argument names the screen to open when the story ends.
    CCBSceneScenario::setScenario("prologue01", false, SCENE_QUEST_START_AREA_STORY);
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_SCENARIO);
}
