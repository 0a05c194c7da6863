#pragma once

#include "engine/node/Node.h"

#include <string_view>

namespace engine {

// Looks for a node the way a player or a layout names it: below a root, in drawing order. Null when there is none.

Node* findMember(const Node* root, std::string_view member); // the name in the layout
Node* findClass(const Node* root, std::string_view name);    // of the C++ class, without its namespace
Node* findTag(const Node* root, int tag);
Node* findText(const Node* root, std::string_view text); // the visible label that shows it

template <class T>
T* findMember(const Node* root, std::string_view member)
{
    return as<T>(findMember(root, member));
}

}
