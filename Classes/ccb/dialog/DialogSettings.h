#pragma once

#include <string>

// How a dialog opens and closes.
enum class DialogAnimeType { scale = 0, appear = 1, slide = 2 };

// Stored with an item; the layout of a dialog does not read it.
enum class DialogItemAlignment { centre = 0, left = 1, right = 2 };

// Layout files of dialog buttons.
inline constexpr char DIALOG_BUTTON[] = "interface/dialog/CCBDialogBtnObj.ccbi";
inline constexpr char DIALOG_BUTTON_STRONG[] = "interface/dialog/CCBDialogBtnStrongObj.ccbi";
inline constexpr char DIALOG_BUTTON_BLUE[] = "interface/dialog/CCBDialogBtnBlueObj.ccbi";
inline constexpr char DIALOG_BUTTON_LONG[] = "interface/dialog/CCBDialogBtnLongObj.ccbi";
inline constexpr char DIALOG_BUTTON_SMALL[] = "interface/dialog/CCBDialogBtnSmallObj.ccbi";
inline constexpr char DIALOG_BUTTON_SMALL_STRONG[] = "interface/dialog/CCBDialogBtnSmallStrongObj.ccbi";
inline constexpr char DIALOG_BUTTON_SORT[] = "interface/dialog/CCBDialogBtnSObj.ccbi";

struct DialogBtnSeting {
    std::string title;
    std::string name; // reported to the dialog's delegate
    std::string file = DIALOG_BUTTON;
};
using DialogCustomBtnSeting = DialogBtnSeting;

struct DialogOptionBtnSeting {
    std::string label;
    std::string title1, name1;
    std::string title2, name2;
};

struct DialogOptionSliderSeting {
    std::string label;
    int value = 0; // 0 to 100
};

struct DialogStringsSeting {
    std::string label, value;
};

enum DialogIcon { ICON_CARD = 0, ICON_ITEM, ICON_GEM, ICON_COIN, ICON_FRIEND_POINTS, ICON_QUEST_TICKET };

struct DialogThumbnailImgSeting {
    int kind = ICON_CARD; // a DialogIcon
    std::string id;
};

struct DialogVoiceChangeSeting {
    std::string id; // two prefix characters, then the card's serial id
};

struct DialogGetPresentSeting {
    std::string image;
    int amount = 0;
    int kind = 0; // 0: points
};

// What an item keeps free around its content, in points.
struct DIInsetsSpase {
    int top = 4, bottom = 4, left = 6, right = 6;
};
