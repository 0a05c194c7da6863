/*
 * Gives the growth shows their common means: sounds that the layout triggers, pictures fitted into
 * the layout's sprites, and the closing summary. openSummary() keeps the dialog in m_summary,
 * closeSummary() closes it, and completeDialogClose() recognises it by its pointer and leads to
 * the next screen.
 */
#include "ccb/scene/card/growth/GrowthStage.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/CardLook.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

using namespace engine;

// The number is a template argument because the callback receives only a node: each sound needs a
// function of its own. 1005 is padded to five digits and plays "se/se_01005".
template <int number>
void GrowthStage::playEffect(Node*)
{
    playSe(format("se/se_%05d", number));
}

void GrowthStage::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.callback("onPlaySE_01005", &GrowthStage::playEffect<1005>);
    layout.callback("onPlaySE_01017", &GrowthStage::playEffect<1017>);
    layout.callback("onPlaySE_05011", &GrowthStage::playEffect<5011>);
    layout.callback("onPlaySE_05012", &GrowthStage::playEffect<5012>);
    layout.callback("onPlaySE_05013", &GrowthStage::playEffect<5013>);
    layout.callback("onPlaySE_05014", &GrowthStage::playEffect<5014>);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void GrowthStage::showPicture(Sprite* sprite, const std::string& file)
{
    // The room is measured before setFile(), because the new picture brings its own size.
    const Size room = sprite->boundingBox().size;
    if (!sprite->setFile(file))
        return;
    const Size size = sprite->contentSize();
    // The smaller ratio keeps the proportions and fits the whole picture in: 400 by 400 in a room
    // of 200 by 300 gives 0.5 and 0.75, so it is drawn at 200 by 200.
    sprite->setScale(std::min(room.width / size.width, room.height / size.height));
}

void GrowthStage::showCard(std::initializer_list<Sprite*> sprites, Sprite* shadow, const std::string& serialId)
{
    const MasterCharacterData* const kind = findMasterCard(serialId);
    // For an unknown card the sprites and the shadow stay as the layout made them.
    if (!kind)
        return;
    for (Sprite* sprite : sprites)
        showPicture(sprite, cardPicture(serialId, "card"));
    fitShadow(shadow, *kind);
}

std::string GrowthStage::titleOf(const std::string& serialId)
{
    return findMasterCard(serialId) ? cardTitle(*findMasterCard(serialId)) : "";
}

void GrowthStage::openSummary(const ScreenNotice& summary, float y)
{
    // Closing does not clear m_summary, so a second call opens nothing, and the pointer is still
    // there for the comparison in completeDialogClose().
    if (m_summary)
        return;
    m_summary = summary.build(this);
    m_summary->setY(y);
    openOwnDialog(m_summary);
}

void GrowthStage::closeSummary()
{
    if (!hasOwnDialog())
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}

void GrowthStage::completeDialogClose(Object* dialog)
{
    FooterScreen::completeDialogClose(dialog);
    // The end of another dialog does not lead on.
    if (dialog == m_summary.get())
        setSceneOut(m_nextScreen, {.in = CCB_TIMELINE_SCENEFROMSTAGE});
}
