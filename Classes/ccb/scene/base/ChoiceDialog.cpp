/*
 * Adds the grid, a spacer and a close button to a sliding notice that brings no texts or buttons
 * of its own. mark() finds the grid by its item id, so it needs a dialog from build().
 */
#include "ccb/scene/base/ChoiceDialog.h"

#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/dialog/item/DialogItemSortGroupObj.h"
#include "ccb/scene/base/ScreenNotice.h"

// ScreenNotice::build() gives this id to its own button row, but skips an empty one, so here it is
// free.
static constexpr char GRID[] = "button";

DialogObj* choiceDialog::build(
    DialogObjDelegate* delegate, const std::vector<DialogBtnSeting>& choices, int marked, const char* closeButton)
{
    DialogObj* const dialog = ScreenNotice().sliding().build(delegate);
    dialog->addItemSortButtonGroupSetings(choices, marked, GRID);
    dialog->addItemString("", "space");
    dialog->addItemButtonGroupSetings({{"閉じる", closeButton, DIALOG_BUTTON_STRONG}}, "button2");
    shadeScreenBehind(*dialog);
    return dialog;
}

void choiceDialog::mark(DialogObj& dialog, int choice)
{
    engine::as<DialogItemSortGroupObj>(dialog.getObjFromitemId(GRID))->setSelect(choice);
}
