/*
 * Changes the navigator's face by running the layout timeline that belongs to the face's number.
 */
#include "ccb/navi/CCBNaviCharactor.h"

#include "ccb/LayoutClass.h"
#include "engine/layout/Timelines.h"

LAYOUT_CLASS(CCBNaviCharactor);

// Timelines of the layout, by face.
static constexpr const char* FACES[] = {"normal", "normal_open", "angry", "angry_open", "smile", "smile_open", "sad",
    "sad_open", "cry", "cry_open", "cry_open2", "happy", "fight"};

void CCBNaviCharactor::setFaceType(int face)
{
    engine::Timelines* timelines = engine::Timelines::of(this);
    if (face == m_face || face < 0 || face >= static_cast<int>(std::size(FACES)) || !timelines)
        return;
    // Remembered only after the checks, so a refused face doesn't block a later request. Face 4,
    // for example, runs "smile"; the names must keep the order of NaviFace.
    m_face = face;
    timelines->run(FACES[face]);
}
