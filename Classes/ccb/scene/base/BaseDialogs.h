#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/node/Label.h"

#include <string>
#include <vector>

// The dialogs of the screen base. Each has one place on a screen: it is replaced when it opens again.
enum class DigType {
    none = 0,
    connection = 1, // the indicator of requests in flight
    error = 2,      // shared by all errors whose texts are below
    maintenance = 3,
    appUpdate = 4,
    preparing = 5,
    dateChange = 6,
    deviceClock = 7,
    accountBlock = 8,
    age = 9, // also the place of the next
    parentAgree = 10,
    downloadError = 11,
    privacy = 12,
    purchased = 13,
    resumeError = 15, // on a modal layer of its own
    purchaseRequest = 17,
    reboot = 18,
    assetsUpdate = 19,
    eventLimit = 20,
    friendSearch = 21,
};

// The OK of the error dialogs, at which the last request is sent again.
inline constexpr char ERROR_DIALOG_OK[] = "http_errdig_ok";

// What they say.
enum class BaseText {
    connectionError,
    questError,
    resumeError,
    authentication,
    stamina,
    keys,
    questPeriod,
    gachaPeriod,
    forbiddenWord,
    longText,
    manyLines,
    ownId,
    transferred,
    coinLimit,
    friendPointLimit,
    coinAndFriendPointLimit,
    cardLimit,
    metalKeyLimit,

    appUpdate,
    deviceClock,
    accountBlock,
    maintenance,
    shopMaintenance,
    emergencyMaintenance,
    reboot,
    friendSearch,
    dateChange,

    purchaseRequest,
    purchased,
    purchaseError,
    age,
    parentAgree,

    assetsUpdate,
    eventLimit,
    preparing,
    downloadError,
    privacy,
};

struct BaseDialogText {
    BaseText which;
    DigType type;
    const char* title;
    std::vector<const char*> lines; // "$" stands for a value of the moment
    std::vector<DialogBtnSeting> buttons;
    engine::Align align = engine::Align::centre;
};

const BaseDialogText& textOf(BaseText which);
// A line whose value is missing is left out.
std::vector<std::string> linesWith(const BaseDialogText& text, const std::vector<std::string>& values);
// The dialog that has the button; none for buttons of other dialogs.
DigType ownerOfButton(const std::string& name);
