#pragma once

#include "engine/layout/LayoutFile.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "engine/node/Scene.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

class LayoutReader;

// Makes nodes of one class and lays the properties of a layout over them. Each kind of node has one; the game derives
// from it and overrides createNode(). A property that the kind does not have is skipped silently.
//
// The properties, by the type of their value:
//   all            place, size (place), anchor, scale, rotation (numbers), visible, cascadeColour, cascadeOpacity
//                  (boolean), z, tag, opacity (integer), colour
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
    virtual Node* createNode(Node* parent, LayoutReader* reader);
    virtual void apply(Node* node, const LayoutProperty& property, LayoutReader& reader);
};

class LayerLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class SpriteLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class NineSliceLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class TextLabelLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class BitmapLabelLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class ButtonLoader : public NodeLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
};
class ScrollViewLoader : public LayerLoader {
public:
    Node* createNode(Node* parent, LayoutReader* reader) override;
    void apply(Node* node, const LayoutProperty& property, LayoutReader& reader) override;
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

// Turns layout files into nodes. Members and selectors are complete, and the timeline that starts by itself is running,
// when read() returns. A missing sub-layout, an unknown class or a loader that gives null is logged, and a plain node
// takes the place, so that the rest of the tree stands.
class LayoutReader {
public:
    // The root, autoreleased, or null. A name without an ending gets ".ccbi".
    static Node* read(std::string_view name, Size parentSize = Director::shared().size());
    static Node* readBytes(std::string_view bytes, Size parentSize = Director::shared().size());
    // A new scene with the root as its only child, without tag or user object; null when the file is missing.
    static Scene* readScene(std::string_view name);
    // Never null: an empty node with empty Timelines stands in for a missing file.
    static Node* readOrEmpty(std::string_view name);
    // The parsed files are kept by full path until files::purgePaths().

    // For loaders, while a file is being read:
    Size parentSize() const { return m_parentSize; }
    Object* target() const { return m_target; } // the file's root, which answers all names
    Selector<Object*> menuSelector(std::string_view name) const;
    Selector<Object*, unsigned> controlSelector(std::string_view name) const;
    Node* subLayout(std::string_view name);

private:
    LayoutReader(std::shared_ptr<const LayoutFile> file, Size parentSize);

    Node* build();
    Node* buildNode(const LayoutNode& record, Node* parent);

    std::shared_ptr<const LayoutFile> m_file;
    Size m_parentSize;
    Object* m_target = nullptr;
    Ref<Timelines> m_timelines;
};

// The points that a place or size means inside its parent.
Point resolvePlace(const LayoutValue& value, Size parent);
Size resolveSize(const LayoutValue& value, Size parent);

}
