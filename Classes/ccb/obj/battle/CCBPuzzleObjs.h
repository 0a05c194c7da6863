#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"

#include <string>

// On a single line of its own, which shrinks where it would be wider than the room. Bears a label that the layout
// lacks.
void showWithin(engine::TextLabel* label, const std::string& text, float room);

class CCBPuzzleGridObj : public PuzzleWidgetOf<CCBPuzzleGridObj> {
public:
    engine::Ref<engine::Sprite> spriteGrid;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// The HP bar of the player's team, with the gauge of the drag time.
class CCBPuzzleMyHpBarObj : public PuzzleWidgetOf<CCBPuzzleMyHpBarObj> {
public:
    engine::Ref<engine::Sprite> spriteBar, timerGauge, spriteHeart, spriteBarPoison, spriteHeartPoison;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

class CCBPuzzleComboNumObj : public PuzzleWidgetOf<CCBPuzzleComboNumObj> {
public:
    engine::Ref<engine::BitmapLabel> labelComboNum, labelComboNum2;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// A lasting state with the turns it has left.
class CCBSkillIconBase : public PuzzleWidgetOf<CCBSkillIconBase> {
public:
    void setTurn(int turn);

    engine::Ref<engine::BitmapLabel> labelTurn;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    int m_shown = -1;
};

// The name of the skill that an enemy uses.
class CCBPuzzleEnemySkillWord : public PuzzleWidgetOf<CCBPuzzleEnemySkillWord> {
public:
    void setText(const std::string& text);

    engine::Ref<engine::TextLabel> spriteWarning;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// What a leader's or an enemy's skill does.
class CCBPuzzleLeaderSkillInfo : public PuzzleWidgetOf<CCBPuzzleLeaderSkillInfo> {
public:
    void setText(const std::string& text);

    engine::Ref<engine::TextLabel> labelText;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

class CCBPuzzleItemObj : public PuzzleWidgetOf<CCBPuzzleItemObj> {
public:
    engine::Ref<engine::Sprite> spriteItem, spriteWhiteCircle; // the circle flies with the item

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

class CCBPuzzleTresureObj : public PuzzleWidgetOf<CCBPuzzleTresureObj> {
public:
    engine::Ref<engine::BitmapLabel> money;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// The effect of a skill. Its timelines may ask for sounds.
class CCBPuzzleSkill : public PuzzleWidgetOf<CCBPuzzleSkill> {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void playSE_02008(engine::Node*) {} // silent
};

// Nodes without named children
class CCBPuzzleBossWarningObj : public PuzzleWidgetOf<CCBPuzzleBossWarningObj> {};
class CCBPuzzleCharacterSoulObj : public PuzzleWidgetOf<CCBPuzzleCharacterSoulObj> {};
class CCBPuzzleTargetLowerObj : public PuzzleWidgetOf<CCBPuzzleTargetLowerObj> {};
class CCBPuzzleTargetUpperObj : public PuzzleWidgetOf<CCBPuzzleTargetUpperObj> {};
class CCBPuzzleTargetMarkerObj : public PuzzleWidgetOf<CCBPuzzleTargetMarkerObj> {};
class CCBPuzzleTresureIconObj : public PuzzleWidgetOf<CCBPuzzleTresureIconObj> {};
