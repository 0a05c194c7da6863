/*
 * Builds a dialog from a ShopDialog's fields and opens it on a parent node; title and footnote are
 * left out when empty, and the caller's delegate is set before it opens.
 */
#include "ccb/scene/shop/ShopDialog.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/dialog/DialogObj.h"

using namespace engine;

ShopDialog ShopDialog::notice(std::string text, std::string button)
{
    // Title, footnote and animation keep their defaults, so a notice slides in with neither.
    return {std::move(text), {{"OK", std::move(button), DIALOG_BUTTON_STRONG}}};
}

DialogObj* ShopDialog::open(Node* parent, DialogObjDelegate* delegate) const
{
    DialogObj* const dialog = DialogObj::dialogWithFrameNode(parent, DialogObj::FrameType::sharp, animation);
    dialog->setDelegate(delegate);
    dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    if (!title.empty())
        dialog->addItemTitleString(title, "title");
    dialog->addItemString(text, WHITE, "info_1");
    if (!footnote.empty())
        dialog->addItemInfoString(footnote, "info_2");
    dialog->addItemButtonGroupSetings(buttons, "button");
    parent->addChild(dialog);
    dialog->open();
    return dialog;
}
