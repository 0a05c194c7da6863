#pragma once

#include "ccb/dialog/DialogSettings.h"

#include <vector>

class DialogObj;
class DialogObjDelegate;
namespace engine {
class Node;
}

// What the shop tells or asks.
struct ShopDialog {
    std::string text;
    std::vector<DialogBtnSeting> buttons;
    std::string title = {}, footnote = {};
    DialogAnimeType animation = DialogAnimeType::slide;

    static ShopDialog notice(std::string text, std::string button); // with an OK of that name

    DialogObj* open(engine::Node* parent, DialogObjDelegate* delegate) const; // in the middle of the screen
};
