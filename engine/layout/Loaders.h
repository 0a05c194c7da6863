#pragma once

#include "engine/layout/LayoutFile.h"
#include "engine/node/Node.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class LayoutReader;
struct PropertyRules;

// Makes nodes of one class and lays the properties of a layout over them. Each kind of node has one; the game derives
// from it and overrides createNode(). A property that the kind does not have is skipped silently.
//
// The properties, by the type of their value:
//   all            place, size (place), anchor, scale, rotation (numbers), visible, cascadeColour, cascadeOpacity
//                  (boolean), z, tag, opacity (integer), colour (its alpha is left to the opacity)
//   layers         touch, oneTouch, keypad (boolean), priority (integer)
//   sprite, slice  frame, texture, flipX, flipY (boolean), blend (text: normal, add), insets (numbers: left, top,
//                  right, bottom)
//   labels         text, font, box (numbers), align, verticalAlign (integer)
//   button         frame, title (text), titleColour (colour), each also for a state: "frame.highlighted", ".disabled",
//                  ".selected"; font, press (selector), priority, enabled, touch, zoom, insets
//   slider         frame, "frame.progress", "frame.knob", range (numbers: minimum, maximum, value), press, priority,
//                  enabled, touch
//   menu           touch, enabled
//   image item     frame, "frame.selected", "frame.disabled", press, enabled
//   scroll view    container (layout), direction (integer), clip, bounce, touch (boolean), priority
//   particles      file (text)
class NodeLoader : public Object {
public:
    NodeLoader();
    virtual Node* createNode(Node* parent, LayoutReader* reader);
    virtual void apply(Node* node, const LayoutProperty& property, LayoutReader& reader);

protected:
    // Adds the properties of a kind; they come before those that are known already.
    void know(const PropertyRules& rules);

private:
    std::vector<const PropertyRules*> m_rules;
};

// Those that the game derives from.
class LayerLoader : public NodeLoader {
public:
    LayerLoader();
    Node* createNode(Node* parent, LayoutReader* reader) override;
};
class SpriteLoader : public NodeLoader {
public:
    SpriteLoader();
    Node* createNode(Node* parent, LayoutReader* reader) override;
};
class BitmapLabelLoader : public NodeLoader {
public:
    BitmapLabelLoader();
    Node* createNode(Node* parent, LayoutReader* reader) override;
};
class ScrollViewLoader : public LayerLoader {
public:
    ScrollViewLoader();
    Node* createNode(Node* parent, LayoutReader* reader) override;
};

// Loaders by exact class name, for the whole process. It keeps them alive. The engine's own kinds are in it from the
// start: Node, Layer, ColourLayer, Sprite, NineSlice, TextLabel, BitmapLabel, Button, Slider, Menu, ImageItem,
// ScrollView, ParticleSystem.
class LoaderLibrary {
public:
    static LoaderLibrary& shared();

    void add(std::string_view className, NodeLoader* loader);
    void remove(std::string_view className);
    NodeLoader* find(std::string_view className) const;
    std::vector<std::string> names() const;

private:
    LoaderLibrary();

    std::map<std::string, Ref<NodeLoader>, std::less<>> m_loaders;
};

}
