/*
 * Searches a tree of nodes, each public function with its own test for a match. They share one
 * walk, which goes depth first and stops at the first match.
 */
#include "tests/support/Find.h"

#include "engine/layout/Timelines.h"
#include "engine/node/Label.h"

#include <cxxabi.h>

namespace engine {

template <class Is>
static Node* find(const Node* root, const Is& is)
{
    // A child is tried before its own children and before its later siblings. The root itself is
    // not tried.
    for (const Ref<Node>& child : root->children()) {
        if (is(child.get()))
            return child;
        if (Node* found = find(child, is))
            return found;
    }
    return nullptr;
}

Node* findMember(const Node* root, std::string_view member)
{
    return find(root, [&](const Node* node) {
        const LayoutNode* record = Timelines::recordOf(node);
        // Nodes without a layout record are passed over.
        return record && record->member == member;
    });
}

Node* findClass(const Node* root, std::string_view name)
{
    return find(root, [&](const Node* node) {
        // The demangled name is allocated with malloc, hence std::free.
        const std::unique_ptr<char, void (*)(void*)> full(
            abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, nullptr), std::free);
        const std::string_view known(full.get());
        // "engine::Label" gives "Label". Without a colon rfind answers npos, and npos + 1 is 0, so
        // the whole name stays.
        return known.substr(known.rfind(':') + 1) == name;
    });
}

Node* findTag(const Node* root, int tag)
{
    return find(root, [=](const Node* node) { return node->tag() == tag; });
}

Node* findText(const Node* root, std::string_view text)
{
    return find(root, [&](const Node* node) {
        const auto* label = as<const Label>(node);
        return label && label->text() == text && node->isShown();
    });
}

}
