#include "ccb/scene/card/growth/GrowthLook.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/card/ThumbnailStyle.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"

using namespace engine;

void CaptionedButton::setEnabled(bool on) const
{
    button->setEnabled(on);
    showCaption(caption, on);
}

void showLevel(BitmapLabel* label, int level, bool isGolden)
{
    showNumber(label, level);
    label->setColor(isGolden ? ccLimitBreakLv : WHITE);
}

bool canPay(int price)
{
    SavePlayerData player;
    QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player);
    return player.coin >= price;
}

void showPrice(BitmapLabel* label, int price)
{
    showNumber(label, price);
    showWarning(label, !canPay(price));
}

void TutorialGuide::say(CCBSceneLayer* screen, CCBNaviCharaControlerDelegate* listener, const char* text, int face)
{
    if (!m_navigator)
        m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(screen->getEtoENode(), screen, BUTTON);
    if (!m_navigator)
        return;
    m_navigator->setDelegate(listener);
    m_navigator->setMessage(text, face, 0);
}

bool TutorialGuide::closeAt(const std::string& button)
{
    if (button != BUTTON || !m_navigator)
        return false;
    playSe(SE_TAP);
    m_navigator->close();
    return true;
}

void TutorialGuide::pointAt(Node* holder)
{
    m_pointedAt = holder;
    showFinger(holder);
}

DialogObj* GrowthNotice::fill(DialogObj* dialog) const
{
    if (!title.empty())
        dialog->addItemTitleString(title, "title");
    int number = 0;
    for (const Line& line : lines)
        dialog->addItemString(
            line.text, line.align, DialogItemAlignment::centre, line.colour, format("info_%d", ++number));
    if (!buttons.empty())
        dialog->addItemButtonGroupSetings(buttons, "button");
    return dialog;
}

std::vector<DialogBtnSeting> okButton(const char* name)
{
    return {{"OK", name, DIALOG_BUTTON_STRONG}};
}

std::vector<DialogBtnSeting> yesAndNo(const std::string& prefix)
{
    return {{"はい", prefix + "yes", DIALOG_BUTTON_STRONG}, {"いいえ", prefix + "no", DIALOG_BUTTON_BLUE}};
}
