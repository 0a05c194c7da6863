#pragma once

#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "ccb/CCBEdgeToEdge.h"
#include "engine/node/Sprite.h"
#include "tests/support/Errors.h"
#include "tests/support/Fingers.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

// Widgets from their real layouts, on a screen before the meadow.
class ToolkitTest : public testing::Test {
protected:
    explicit ToolkitTest(engine::Size pixels = {640, 960}) : screen(pixels) {}

    void SetUp() override
    {
        if (!screen)
            GTEST_SKIP() << "needs a GL context and the packed content";
        CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
        CCBEdgeToEdge::initDeviceResolutionSize();
        auto* meadow = engine::Sprite::create("images/layout/background001.jpg");
        meadow->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
        stage().add(meadow);
    }

    engine::Stage& stage() { return screen.stage(); }
    void shot(const std::string& name)
    {
        screen.shot(name + ".png");
        EXPECT_THAT(engine::takeErrors(), testing::IsEmpty());
    }

    engine::Screen screen;
};
