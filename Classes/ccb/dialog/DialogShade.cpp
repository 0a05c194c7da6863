#include "ccb/dialog/DialogShade.h"

#include "ccb/dialog/DialogObj.h"
#include "engine/input/Layer.h"

using namespace engine;

void shadeScreenBehind(DialogObj& dialog)
{
    static constexpr int BEHIND_FRAME = -1, TAG = 1;
    // It fades, moves and shrinks with the dialog, and must cover the screen all the while.
    static constexpr float SIDE = 100000;

    if (dialog.child(TAG))
        return;
    Node* const shade = ColourLayer::create({36, 32, 72, 140}, SIDE, SIDE);
    shade->setPosition(-SIDE / 2, -SIDE / 2);
    dialog.addChild(shade, BEHIND_FRAME, TAG);
}
