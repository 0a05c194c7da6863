#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Node.h"

// The widgets of the battle are nodes of layout files that keep some of their children by name. Who reads the layout
// shows, moves and tints them; so they are public, and null where a layout lacks them.
class PuzzleWidget : public engine::Node, public engine::LayoutBound {};

// Gives a widget its create().
template <class Widget, class Base = PuzzleWidget>
class PuzzleWidgetOf : public Base {
public:
    static Widget* create() { return engine::create<Widget>(); }
};
