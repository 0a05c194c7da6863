#include "ccb/scene/base/ScreenNotice.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/dialog/DialogObj.h"
#include "engine/core/Text.h"

using namespace engine;

std::vector<DialogBtnSeting> ScreenNotice::ok(std::string name)
{
    return {{"OK", std::move(name), DIALOG_BUTTON_STRONG}};
}

std::vector<DialogBtnSeting> ScreenNotice::yesOrNo(std::string yes, std::string no)
{
    return {{"はい", std::move(yes), DIALOG_BUTTON_STRONG}, {"いいえ", std::move(no), DIALOG_BUTTON_BLUE}};
}

DialogObj* ScreenNotice::build(DialogObjDelegate* delegate) const
{
    const Point middle = CCBEdgeToEdge::getEtoEResolutionCenterPostion();
    DialogObj* const dialog = DialogObj::dialogWithFrameNode(nullptr, DialogObj::FrameType::sharp, animation);
    dialog->setDelegate(delegate);
    dialog->setPosition(top > 0 ? CCBEdgeToEdge::getEtoEResolutionPostion(1, {middle.x, top}) : middle);
    if (!title.empty())
        dialog->addItemTitleString(title, "title");
    int number = 0;
    for (const auto& [text, colour] : texts)
        dialog->addItemString(text, align, DialogItemAlignment::left, colour, format("info_%d", ++number));
    if (!buttons.empty())
        dialog->addItemButtonGroupSetings(buttons, "button");
    return dialog;
}
