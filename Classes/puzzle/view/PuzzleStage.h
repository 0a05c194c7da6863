#pragma once

#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "ccb/obj/battle/CCBPuzzleUnits.h"

#include <array>

// The nodes of the battle screen's layout on which a battle is shown.
struct PuzzleStage {
    static constexpr engine::Point BOARD_MIDDLE{160, 132.5f}; // what opens here leaves the teams in sight
    static constexpr engine::Point OVER_BOARD{160, 160};      // where dialogs open

    void bind(engine::LayoutBindings& layout);

    // The part centre: 320 points wide, in the middle of the screen and as high as it. The rules' places are its
    // places.
    engine::Ref<engine::Node> field;
    engine::Ref<engine::Node> backdrop; // behind it, for the scenery
    engine::Ref<engine::Node> front;    // the edge-to-edge node

    // On the field
    std::array<engine::Ref<CCBPuzzleActiveUnit>, 5> places; // of the members
    engine::Ref<CCBPuzzleMyHpBarObj> hpBar;
    engine::Ref<engine::BitmapLabel> hpLabel;
    engine::Ref<engine::Node> targetMarker, pinch;

    // Along its upper edge
    engine::Ref<engine::Node> header, menu;
    engine::Ref<CCBPuzzleTresureIconObj> treasureIcon, coinIcon;
    engine::Ref<engine::BitmapLabel> treasureLabel, coinLabel, waveLabel;
};
