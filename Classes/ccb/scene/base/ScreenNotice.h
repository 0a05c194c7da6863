#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/node/Label.h"

#include <vector>

class DialogObj;
class DialogObjDelegate;

// What a screen tells or asks: a dialog of texts and one row of buttons, as a value that can stand in a table.
struct ScreenNotice {
    struct Text {
        Text(const char* text) : text(text) {}
        Text(std::string text, engine::Colour colour = engine::WHITE, engine::Align align = engine::Align::centre)
            : text(std::move(text)),
              colour(colour),
              align(align)
        {}

        std::string text;
        engine::Colour colour = engine::WHITE;
        engine::Align align = engine::Align::centre; // of its lines
    };

    std::string title = {}; // may be empty
    std::vector<Text> texts = {};
    std::vector<DialogBtnSeting> buttons = {};
    float top = 0; // from the screen's upper edge to its middle; 0: in the middle of the screen
    DialogAnimeType animation = DialogAnimeType::scale;
    std::string footnote = {}; // in larger letters, above the buttons

    static std::vector<DialogBtnSeting> ok(std::string name);
    static std::vector<DialogBtnSeting> yesOrNo(std::string yes, std::string no);

    ScreenNotice leftAligned() const;
    ScreenNotice sliding() const;
    DialogObj* build(DialogObjDelegate* delegate) const; // for the caller to add and to open
};
