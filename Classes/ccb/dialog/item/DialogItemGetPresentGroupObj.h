#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Label.h"

// A picture and how many of it the player gets.
class DialogItemGetPresentGroupObj : public DialogItemBaseObj {
public:
    void addStrings(const DialogGetPresentSeting& present);

    engine::Size getItemContentSize() const override { return withInsets({260, 100}); }
};
