#pragma once

#include "engine/core/Object.h"

#include <string_view>

namespace engine {

class Node;
struct LayoutValue;

// The reader asks the root of a file for these by type test; a class may have any of them.

struct SelectorResolver {
    virtual ~SelectorResolver() = default;
    virtual Selector<Object*> onResolveCCBCCMenuItemSelector(Object*, std::string_view) { return {}; }
    virtual Selector<Object*, unsigned> onResolveCCBCCControlSelector(Object*, std::string_view) { return {}; }
    virtual Selector<Node*> onResolveCCBCCCallFuncSelector(Object*, std::string_view) { return {}; }
};

struct MemberAssigner {
    virtual ~MemberAssigner() = default;
    virtual bool onAssignCCBMemberVariable(Object*, std::string_view, Node*) { return false; }
    virtual bool onAssignCCBCustomProperty(Object*, std::string_view, const LayoutValue&) { return false; }
};

struct TimelineListener {
    virtual ~TimelineListener() = default;
    virtual void completedAnimationSequenceNamed(std::string_view) {}
};

}
