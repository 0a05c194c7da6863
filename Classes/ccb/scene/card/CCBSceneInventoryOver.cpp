/*
 * Opens a dialog with three buttons on entry and turns the chosen button's name into the next
 * screen. The dialog belongs to this screen alone: it is built in onEntry, held in m_pDialog and
 * closed in onLeaving.
 */
#include "ccb/scene/card/CCBSceneInventoryOver.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "engine/core/Text.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneInventoryOver);

CCBSceneInventoryOver::CCBSceneInventoryOver()
    : FooterScreen({.background = BACKGROUND_MENU, .readyAfter = {CCB_TIMELINE_SCENEIN}})
{}

void CCBSceneInventoryOver::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST})
        layout.timeline(timeline);
}

void CCBSceneInventoryOver::onEntry()
{
    const ScreenNotice notice{"これ以上所持できません",
        {"ユニット･精霊一覧が一杯になりました。\nユニット･精霊一覧の拡張、ユニット強化、\n売却を行ってください。"},
        {{"拡張する", "BoxOver_Expansion", DIALOG_BUTTON_STRONG}, {"強化する", "BoxOver_PowerUp"},
            {"売却する", "BoxOver_Sell"}}};
    DialogObj* const dialog = notice.leftAligned().build(this);
    const int owned = saveStore().getInventoryTotalNum(), room = storedPlayer().boxMax;
    // The line with the numbers is added only when the box is full by the stored data, such as 50
    // / 50 or 52 / 50; below that the dialog appears without it.
    if (owned >= room)
        dialog->addItemInfoString(format("現在所持数 %d / %d", owned, room), "info_2");
    showDialog(m_pDialog, dialog);
}

void CCBSceneInventoryOver::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // The expansion shop receives this screen's own parameter, so the player's goal is passed on.
    // The other two screens get a fixed number instead.
    if (name == "BoxOver_Expansion")
        setSceneOut(SCENE_SHOP_EXPANSION_BOX, {.parameter = getSceneParameter()});
    else if (name == "BoxOver_PowerUp")
        setSceneOut(SCENE_POWER_UP_BASE_SELECT, {.parameter = Integer::create(2)});
    else if (name == "BoxOver_Sell")
        setSceneOut(SCENE_WARRIOR_SELL, {.parameter = Integer::create(1)});
}

void CCBSceneInventoryOver::onLeaving()
{
    m_pDialog->close();
}
