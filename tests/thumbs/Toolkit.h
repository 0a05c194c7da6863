/*
 * Draws the meadow behind whatever a test adds to the stage, and makes each shot() also a check
 * that the engine has reported no errors.
 */
#pragma once

#include "engine/node/Sprite.h"
#include "tests/phone/OnScreen.h"

// Widgets from their real layouts, on a screen before the meadow.
class ToolkitTest : public OnScreen {
protected:
    explicit ToolkitTest(engine::Size pixels = {640, 960}) : OnScreen(pixels) {}

    void SetUp() override
    {
        OnScreen::SetUp();
        // A skip in the base only leaves its own SetUp, so this one has to stop by itself.
        if (IsSkipped())
            return;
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
};
