#pragma once

#include "tests/phone/Shipped.h"
#include "tests/support/Errors.h"
#include "tests/support/Fingers.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

// An empty screen on which the game's real layouts can be read and looked at.
class OnScreen : public testing::Test {
protected:
    explicit OnScreen(engine::Size pixels = {640, 960}) : screen(pixels) {}

    void SetUp() override
    {
        if (!screen)
            GTEST_SKIP() << "needs a GL context and the packed content";
        prepareLayouts();
    }

    engine::Screen screen;
};
