/*
 * Fills a dialog with a finding, the request to form the teams again and one strong OK button.
 */
#include "ccb/scene/card/CardWarnings.h"

#include "ccb/dialog/DialogObj.h"

DialogObj* askToMendTeam(DialogObj* dialog, const char* finding)
{
    dialog->addItemString(finding, "info_1");
    dialog->addItemString("再度部隊編成をしてください。", "info_2");
    dialog->addItemButtonGroupSetings({{"OK", "ok", DIALOG_BUTTON_STRONG}}, "button");
    return dialog;
}
