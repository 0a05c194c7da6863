/*
 * Passes a row's presses on to its delegate and plays the row's timelines, doing nothing where
 * either is absent.
 */
#include "ccb/parts/base/CCBScenePartsListButton.h"

#include "engine/layout/Timelines.h"

using namespace engine;

void CCBScenePartsListButton::runAnimationsForSequenceNamed(std::string_view timeline, float tween)
{
    if (Timelines* const timelines = Timelines::of(this))
        timelines->run(timeline, tween);
}

void CCBScenePartsListButton::pressedButton(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedListButton(this);
}
