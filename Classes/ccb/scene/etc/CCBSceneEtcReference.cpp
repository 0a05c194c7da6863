/*
 * Shows the library as a grid filtered by one refinement target, which buildList reads from the
 * saved options. Later changes come in through recreateList, which filters the same list again and
 * starts a pause of half a second. A tap on a card leaves for the status screen, while a tap on an
 * item fills the pop-up and opens it here.
 */
#include "ccb/scene/etc/CCBSceneEtcReference.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/card/ItemPopUps.h"
#include "ccb/parts/etc/CCBScenePartsListEtcReference.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcReference);

CCBSceneEtcReference::CCBSceneEtcReference() : CardGridScreen({.marquee = "MQ002611", .backTo = SCENE_ETC}, {}) {}

void CCBSceneEtcReference::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopItemStatus", m_ccbScenePartsPopItemStatus);
}

CCBScenePartsListEtcReference& CCBSceneEtcReference::library() const
{
    return *as<CCBScenePartsListEtcReference>(m_ccbScrollView);
}

void CCBSceneEtcReference::buildList()
{
    m_shown = saveStore().getSaveOptionData()->refinementTarget;
    setToggleRefinementImage(*m_shown);
    library().initList(this);
    library().refine(*m_shown);
}

void CCBSceneEtcReference::recreateList(RefinementTarget shown)
{
    static constexpr float PAUSE = 0.5f;

    // The exchange stores the new target and yields the old one, so choosing the target already on
    // show neither filters again nor starts a pause.
    if (std::exchange(m_shown, shown) == shown)
        return;
    library().refine(shown);
    fitScrollBar();
    m_isRecreating = true;
    scheduleOnce({this, &CCBSceneEtcReference::endRecreating}, PAUSE);
}

bool CCBSceneEtcReference::answerDialogButton(const std::string& name)
{
    // During the pause, with a list dialog held, a name that isExistDialog denies is answered with
    // true at once and does not reach the base class.
    return (m_isRecreating && m_listDialog && !isExistDialog(name)) || CardGridScreen::answerDialogButton(name);
}

void CCBSceneEtcReference::tapped(ThumbnailSprite* tile)
{
    if (!tile->getIsItem()) {
        visitStatus(CCBSceneStatus::createParameterFromSerialId(
            tile->getSerialId(), SCENE_ETC_REFERENCE, tile->getIsAlreadyGet(), CCB_TIMELINE_SCENEIDLE));
        return;
    }
    playSe(SE_TAP);
    m_ccbScenePartsPopItemStatus->setParameterFromSerialId(tile->getSerialId());
    openPopUp(m_ccbScenePartsPopItemStatus);
}
