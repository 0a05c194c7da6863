#pragma once

#include "content/compiler/LayoutList.h"

namespace content {

// Layouts for the entries of the list that have no source yet, so that every screen can be entered and left: the root
// class, each member as a plain node of its kind, each selector on a button or item, each timeline one frame long.
class StandInLayouts {
public:
    StandInLayouts(const Contract& contract, const LayoutList& list) : m_contract(contract), m_list(list) {}

    Layout make(const LayoutList::Entry& entry) const;

private:
    engine::LayoutNode member(const Contract::Member& member, Layout& layout) const;
    const LayoutList::Entry* layoutOf(const std::string& className, const std::string& outerClass) const;
    bool holds(const std::string& className, const std::string& wanted, int depth = 0) const;

    const Contract& m_contract;
    const LayoutList& m_list;
};

}
