#include "ccb/scene/card/CCBSceneInventoryOver.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneInventoryOver);

CCBSceneInventoryOver* CCBSceneInventoryOver::create()
{
    return engine::create<CCBSceneInventoryOver>();
}

CCBSceneInventoryOver::CCBSceneInventoryOver()
    : FooterScreen({.background = "images/layout/background001.jpg", .readyAfter = {CCB_TIMELINE_SCENEIN}})
{}

void CCBSceneInventoryOver::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST})
        layout.timeline(timeline);
}

void CCBSceneInventoryOver::onEntry()
{
    const QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    SavePlayerData player;
    save->getPlayerData(&player);

    m_pDialog = createBaseDialog(false);
    m_pDialog->addItemTitleString("これ以上所持できません", "title");
    m_pDialog->addItemString(
        "ユニット･精霊一覧が一杯になりました。\nユニット･精霊一覧の拡張、ユニット強化、\n売却を行ってください。", Align::left,
        DialogItemAlignment::left, WHITE, "info_1");
    m_pDialog->addItemButtonGroupSetings({{"拡張する", "BoxOver_Expansion", DIALOG_BUTTON_STRONG},
                                             {"強化する", "BoxOver_PowerUp"}, {"売却する", "BoxOver_Sell"}},
        "button");
    if (save->getInventoryTotalNum() >= player.boxMax)
        m_pDialog->addItemInfoString(format("現在所持数 %d / %d", save->getInventoryTotalNum(), player.boxMax), "info_2");
    getEtoENode()->addChild(m_pDialog);
    m_pDialog->open();
}

void CCBSceneInventoryOver::answerButton(const std::string& name)
{
    playSe(SE_TAP);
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
