/*
 * Runs a banner's timelines, plays the sounds its layout calls for by name and passes the end of
 * each timeline to the delegate.
 */
#include "ccb/parts/card/growth/CCBScenePartsPowerUpStage.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPowerUpStage);

// A callback is given only the node, so the number is fixed in the template argument; 1005 is
// padded to five digits and plays "se/se_01005".
template <int number>
void CCBScenePartsPowerUpStage::playEffect(Node*)
{
    playSe(format("se/se_%05d", number));
}

void CCBScenePartsPowerUpStage::bindLayout(LayoutBindings& layout)
{
    layout.callback("onPlaySE_01005", &CCBScenePartsPowerUpStage::playEffect<1005>);
    layout.callback("onPlaySE_01017", &CCBScenePartsPowerUpStage::playEffect<1017>);
    layout.callback("onPlaySE_05014", &CCBScenePartsPowerUpStage::playEffect<5014>);
}

void CCBScenePartsPowerUpStage::show(std::string_view timeline)
{
    // Nothing here hides the banner again when the timeline ends.
    setVisible(true);
    if (getAnimationManager())
        getAnimationManager()->run(timeline);
}

void CCBScenePartsPowerUpStage::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (m_delegate)
        m_delegate->completedPPUSAnimationSequenceNamed(timeline);
}
