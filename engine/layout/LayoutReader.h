#pragma once

#include "engine/layout/LayoutFile.h"
#include "engine/layout/Loaders.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "engine/node/Scene.h"

#include <string>
#include <string_view>

namespace engine {

class SpriteFrame;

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
    LayoutReader(std::shared_ptr<const LayoutFile> file, Size parentSize);

    Node* build(Node* parent = nullptr);
    Node* buildNode(const LayoutNode& record, Node* parent);
    Node* makeNode(const LayoutNode& record, Node* parent, Ref<NodeLoader> loader);
    Node* readPart(std::string_view name, Size parentSize, Node* parent = nullptr, const LayoutNode* record = nullptr);
    void applyProperties(Node* node, NodeLoader& loader, const LayoutNode& record);
    void addChildren(Node* node, const LayoutNode& record);

    std::shared_ptr<const LayoutFile> m_file;
    Size m_parentSize;
    LayoutReader* m_outer = nullptr;           // reads the file that this one is a part of
    const LayoutNode* m_outerRecord = nullptr; // laid over the root, when that is a node of the outer file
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
