#pragma once

class DialogObj;

// For a dialog that must be answered before its screen takes touches again: all behind it is dark while it is open.
// Call it before open(); a second call changes nothing.
void shadeScreenBehind(DialogObj& dialog);
