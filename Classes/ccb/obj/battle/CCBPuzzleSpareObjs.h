/*
 * Declares small battle widgets, most of which do no more than hold children bound from a layout.
 * CCBPuzzleNameObj is the one with behaviour: it listens to its own timelines and moves from one
 * to the next in update(), with m_ended carrying the news between the two and m_keep deciding
 * whether the name leaves.
 */
#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "engine/input/Layer.h"
#include "engine/node/Label.h"

// Widgets that are there for layouts to name. No code reads a layout of theirs.

class CCBPuzzleAllEffectClowd : public PuzzleWidgetOf<CCBPuzzleAllEffectClowd> {};
class CCBPuzzleTimerObj : public PuzzleWidgetOf<CCBPuzzleTimerObj> {};

class CCBPuzzleBattleCntObj : public PuzzleWidgetOf<CCBPuzzleBattleCntObj> {
public:
    engine::Ref<engine::BitmapLabel> labelBattle;

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("_ccbLabelBattle", labelBattle); }
};

class CCBPuzzleMyChrBgLightObj : public PuzzleWidgetOf<CCBPuzzleMyChrBgLightObj> {
public:
    engine::Ref<engine::ColourLayer> layerIconBg;

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("_ccbLayerIconBg", layerIconBg); }
};

class CCBPuzzleUnitCommand : public PuzzleWidgetOf<CCBPuzzleUnitCommand> {
public:
    engine::Ref<engine::Sprite> spriteCommand;

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("_ccbSpriteCommand", spriteCommand); }
};

class CCBPuzzleMyChrObj : public PuzzleWidgetOf<CCBPuzzleMyChrObj> {
public:
    engine::Ref<ThumbnailSprite> spriteChr;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // Bound as a layout callback, so it has to stay even though it is empty.
    void playSE_02066(engine::Node*) {} // silent
};

// A name that plays "in", "idle" and "out" by itself. One that is kept stays after "idle".
class CCBPuzzleNameObj : public PuzzleWidgetOf<CCBPuzzleNameObj>, public engine::TimelineListener {
public:
    // Restarts from "in", even when an earlier name is still showing.
    void setName(const std::string& name, bool keep);
    bool getStopFlag() const { return m_keep; }
    // May change while the name shows: clearing it after "idle" has ended makes the next update()
    // play "out".
    void setStopFlag(bool keep) { m_keep = keep; }

    void enter() override;
    void exit() override;
    void update(float seconds) override;
    // Just notes the name. The next timeline starts from update(), not from within this callback.
    void completedAnimationSequenceNamed(std::string_view timeline) override { m_ended = timeline; }

    engine::Ref<engine::BitmapLabel> nameLabel;

protected:
    void bindLayout(engine::LayoutBindings& layout) override { layout.member("_ccbNameLabel", nameLabel); }

private:
    void play(std::string_view timeline);

    std::string m_ended; // empty while a timeline runs
    // Read when "idle" has ended; it does not hold back "in" or "idle".
    bool m_keep = false;
};
