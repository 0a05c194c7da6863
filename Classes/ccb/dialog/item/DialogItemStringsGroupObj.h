#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Label.h"

// A name and its value on one line.
class DialogItemStringsGroupObj : public DialogItemBaseObj {
public:
    void addStrings(const std::string& label, const std::string& value); // at both ends of the line
    void addStringsForAlignmentCenter(const std::string& label, const std::string& value);

    engine::Size getItemContentSize() const override;

private:
    struct Pair {
        engine::BitmapLabel *label, *value;
    };

    Pair addPair(const std::string& label, const std::string& value);
};
