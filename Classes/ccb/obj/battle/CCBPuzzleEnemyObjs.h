#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/node/Sprite.h"
#include "util/CntValue.h"

#include <optional>

// The figure of an enemy.
class CCBPuzzleEnemyChrBaseObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrBaseObj> {
public:
    engine::Ref<engine::Sprite> spriteChr, spriteChrWhite, spriteShadow;
    engine::Ref<engine::Node> nodeHpBar, nodeMarkPosition, nodeSkillIcon, shadowNode;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// Sizes that a layout can name
class CCBPuzzleEnemyChrSSObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrSSObj, CCBPuzzleEnemyChrBaseObj> {};
class CCBPuzzleEnemyChrSObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrSObj, CCBPuzzleEnemyChrBaseObj> {};
class CCBPuzzleEnemyChrMObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrMObj, CCBPuzzleEnemyChrBaseObj> {};
class CCBPuzzleEnemyChrLObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrLObj, CCBPuzzleEnemyChrBaseObj> {};
class CCBPuzzleEnemyChrLLObj : public PuzzleWidgetOf<CCBPuzzleEnemyChrLLObj, CCBPuzzleEnemyChrBaseObj> {};

// How many turns an enemy waits. The number loops in a way of its own for 3, 2 and 1.
class CCBPuzzleWaitCountObj : public PuzzleWidgetOf<CCBPuzzleWaitCountObj> {
public:
    // Follows this number of the enemy until releaseParam(). The enemy calls updateCount() every frame.
    void createParam(const int* count);
    void releaseParam() { m_count.reset(); }
    void updateCount(float seconds);
    void actionIn();
    void actionOut();

    static const char* loopTimeline(int count); // null below 0

    engine::Ref<engine::BitmapLabel> labelCountDownNumber;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showCount();

    std::optional<CntValue> m_count;
    float m_rest = 0;      // until the loop starts again
    int m_loopingFor = -1; // the count whose loop runs
    bool m_out = false;
};

// An enemy's HP bar with its wait count.
class CCBPuzzleEnemyHpFrameBaseObj : public PuzzleWidgetOf<CCBPuzzleEnemyHpFrameBaseObj> {
public:
    engine::Ref<engine::NineSlice> spriteBar;
    engine::Ref<CCBPuzzleWaitCountObj> nodeWaitCountObj;
    engine::Ref<engine::Node> nodeSkillIcon;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
