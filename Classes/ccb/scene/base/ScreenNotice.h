#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/node/Label.h"

#include <vector>

class DialogObj;
class DialogObjDelegate;

// A dialog of texts and one row of buttons, as a screen's tables describe it.
struct ScreenNotice {
    static constexpr engine::Colour WARNING{255, 221, 0};

    struct Text {
        std::string text;
        engine::Colour colour = engine::WHITE;
    };

    std::string title; // may be empty
    std::vector<Text> texts;
    std::vector<DialogBtnSeting> buttons = {};
    float top = 0; // from the screen's upper edge to its middle; 0: in the middle of the screen
    DialogAnimeType animation = DialogAnimeType::scale;
    engine::Align align = engine::Align::left;

    static std::vector<DialogBtnSeting> ok(std::string name);
    static std::vector<DialogBtnSeting> yesOrNo(std::string yes, std::string no);

    DialogObj* build(DialogObjDelegate* delegate) const; // for the caller to add and to open
};
