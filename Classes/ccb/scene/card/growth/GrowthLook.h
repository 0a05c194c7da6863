#pragma once

#include "ccb/parts/card/CardLabels.h"
#include "engine/ui/Button.h"

// What the screens of power-up, limit break and awakening show alike.

inline constexpr char CCB_TIMELINE_SCENEFROMSTAGE[] = "SceneFromStage";

// A button whose caption is a label of its own.
struct CaptionedButton {
    void setEnabled(bool on) const;

    engine::Ref<engine::Button> button;
    engine::Ref<engine::BitmapLabel> caption;
};

void showLevel(engine::BitmapLabel* label, int level, bool isGolden);
bool canPay(int price);
void showPrice(engine::BitmapLabel* label, int price); // red and blinking when the player cannot pay it
