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
class SpriteFrame;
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
    Object* target() const { return m_target; }               // the file's root, which answers all names
    const LayoutValue* property(std::string_view name) const; // of the node being made; null when it has none
    Selector<Object*> menuSelector(std::string_view name) const;
    Selector<Object*, unsigned> controlSelector(std::string_view name) const;
    Node* subLayout(std::string_view name, Size parentSize); // with a target of its own

private:
    // A node that is the root of another file: its record is laid over that root.
    struct Outer {
        LayoutReader& reader;
        const LayoutNode& record;
        Node* parent;
    };

    LayoutReader(std::shared_ptr<const LayoutFile> file, Size parentSize, const LayoutReader* outer = nullptr);

    Node* build(const Outer* outer = nullptr);
    Node* buildNode(const LayoutNode& record, Node* parent, const Outer* outer = nullptr);
    Node* makeNode(const LayoutNode& record, Node* parent, Ref<NodeLoader> loader, const Outer* outer);
    Node* readPart(std::string_view name, Size parentSize, const Outer* outer);
    void applyProperties(Node* node, NodeLoader& loader, const LayoutNode& record);
    void addChildren(Node* node, const LayoutNode& record);

    std::shared_ptr<const LayoutFile> m_file;
    Size m_parentSize;
    const LayoutReader* m_outer; // reads the file that this one is part of
    Node* m_target = nullptr;
    SelectorResolver* m_resolver = nullptr; // the target, if it is one
    MemberAssigner* m_assigner = nullptr;
    const LayoutNode* m_record = nullptr; // of the node being made
    Ref<Timelines> m_timelines;
};

// The points that a place or size means inside its parent.
Point resolvePlace(const LayoutValue& value, Size parent);
Size resolveSize(const LayoutValue& value, Size parent);
// Null when the picture is missing.
SpriteFrame* resolveFrame(const LayoutValue& value);

}
