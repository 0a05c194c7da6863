#pragma once

#include "protocol/ResultCodes.h"

#include <functional>
#include <map>
#include <picojson.h>
#include <string>

class QNHttpResponseData;

// What a screen asks of the server and what it does with the answer; CCBSceneLayer::request() does all between. None of
// the functions is called once the screen has left.
struct ScreenRequest {
    using Answer = std::function<void(QNHttpResponseData& reply)>;
    using GivesUp = std::function<bool(int resultCode)>;

    // The two usual ways to give up. After either the screen stays as it is, and the player presses again.
    static bool always(int) { return true; }
    static bool whenRefused(int resultCode) { return resultCode > RESULT_SUCCESS; } // what may have arrived is repeated

    std::string api;
    picojson::object body = {}; // goes out again as it is, so that the server knows a repeat
    Answer done = {};           // result code 1; the server's clock and counters are taken over before

    // Result codes that the screen answers itself. The base shows no dialog for them and repeats nothing.
    std::map<int, Answer> ownCodes = {};
    // False makes a failure of a reply with code 1 that lacks what the screen needs.
    std::function<bool(const QNHttpResponseData& reply)> isWhole = {};
    // After every other failure, when the base has opened its dialog.
    std::function<void()> failed = {};
    // Asked at the OK of that dialog, with the result code. True: the screen goes another way, nothing is repeated.
    GivesUp givesUp = {};
    // The reply may name cards whose pictures the device lacks. Their download then takes the place of `done`.
    bool checksAssets = false;

    float delay = 1;        // seconds until the indicator appears: 0 on the next frame, below 0 never
    int mode = 0;           // a CCBSceneLayer::CheckMode
    bool locksInput = true; // the player waits for it
};
