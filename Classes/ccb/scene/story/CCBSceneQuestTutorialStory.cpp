/*
 * Keeps the start button locked until the entrance timeline has ended, then lets one press play
 * the exit timeline, whose end opens the next scene. The press stores that scene in
 * m_nextSceneFile, which is read only at that end.
 */
#include "ccb/scene/story/CCBSceneQuestTutorialStory.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestTutorialStory);

void CCBSceneQuestTutorialStory::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbNodeStart", m_ccbNodeStart);
    layout.member("_ccbButtonStart", m_ccbButtonStart);
    layout.member("_ccbSpriteDoorR", m_ccbSpriteDoorR);
    layout.member("_ccbSpriteDoorL", m_ccbSpriteDoorL);
    layout.control("pressedStart:", &CCBSceneQuestTutorialStory::pressedStart);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneQuestTutorialStory::enter()
{
    CCBSceneLayer::enter();
    dropUnusedPictures();
    setAnimationManager(Timelines::of(this), this);
    // Both doors use the same picture in rgb565, which takes two bytes a pixel instead of the four
    // of rgba8888.
    for (Sprite* door : {m_ccbSpriteDoorR.get(), m_ccbSpriteDoorL.get()})
        QNCommon::reloadSpritePixelFormat(door, "images/layout/door.png", PixelFormat::rgb565);
    m_ccbButtonStart->setTouchEnabled(false);
}

void CCBSceneQuestTutorialStory::pressedStart(Object*, unsigned)
{
    // std::exchange sets the flag and returns the old value, so a second press ends here and the
    // exit timeline starts only once.
    if (std::exchange(m_bStarted, true))
        return;
    m_nextSceneFile = SCENE_PUZZLE;
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    m_ccbNodeStart->setVisible(false);
    m_ccbButtonStart->setTouchEnabled(false);
}

void CCBSceneQuestTutorialStory::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN)
        m_ccbButtonStart->setTouchEnabled(true);
    else if (timeline == CCB_TIMELINE_SCENEOUT || timeline == "SceneToPuzzle")
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile);
}
