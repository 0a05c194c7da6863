#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"

// Nodes and texts side by side, centred on one line.
class DialogItemTableObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    // The entry takes its content size; the place shifts it from where the row ends.
    void addHorizontal(engine::Node* entry, float x = 0, float y = 0);
    void addHorizontalText(std::string_view text, int fontSize = 12);

private:
    void reCalcContentSize();
};
