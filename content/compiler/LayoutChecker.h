#pragma once

#include "content/compiler/LayoutList.h"

#include <map>

namespace content {

// Holds each layout against what the game's classes and the list of layouts want from it.
class LayoutChecker {
public:
    LayoutChecker(
        const Contract& contract, const LayoutList& list, const std::vector<Layout>& layouts, Problems& problems);

    void check(const Layout& layout);

private:
    void checkList(const Layout& layout);
    void checkMembers(const Layout& layout, const Contract::Class& root);
    void checkSelectors(const Layout& layout, const Contract::Class& root);
    void checkTimelines(const Layout& layout, const Contract::Class& root);
    void checkTags(const Layout& layout, const engine::LayoutNode& parent, const std::vector<LayoutList::Tag>& tags);
    void checkCustomProperties(const Layout& layout);
    void checkInnerLayouts(const Layout& layout);
    bool leadsTo(const Layout& from, const std::string& name, int depth = 0) const;

    const Contract& m_contract;
    const LayoutList& m_list;
    std::map<std::string, const Layout*> m_layouts;
    Problems& m_problems;
};

// The class that answers for a layout's names.
const std::string& rootClass(const Layout& layout);

}
