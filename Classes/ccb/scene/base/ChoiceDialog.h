#pragma once

#include "ccb/dialog/DialogSettings.h"

#include <vector>

class DialogObj;
class DialogObjDelegate;

// How a list is sorted or what it shows: a grid of buttons, of which the one in force is marked. It stays open after a
// choice.
namespace choiceDialog {

inline constexpr char SORT_CLOSE[] = "dialog_sort_close";

DialogObj* build(
    DialogObjDelegate* delegate, const std::vector<DialogBtnSeting>& choices, int marked, const char* closeButton);
void mark(DialogObj& dialog, int choice);

}
