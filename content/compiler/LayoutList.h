#pragma once

#include "content/compiler/LayoutBuilder.h"

#include <map>
#include <string>
#include <vector>

namespace content {

// The list of all layouts that the game's code reads, with what the code relies on beyond the class's bindings:
//
//   scene:
//     CCBSceneShop:                                                  # the class has the layout's name
//   obj:
//     CCBLoadingUnit%02d: {numbers: 0..4, class: Node, timelines: [walk]}
//     CCBEnemySkill0120: {class: Node, tags: {10: {10: Sprite}}}
class LayoutList {
public:
    struct Tag {
        int tag;
        std::string kind; // of the child; any when empty
        std::vector<Tag> below;
    };
    struct Entry {
        std::string name; // "scene/CCBSceneShop"
        Place place;
        std::string rootClass;
        std::vector<std::string> timelines; // beyond those that the class waits for
        std::vector<Tag> tags;              // children that code looks up
        std::string series;                 // the name before its number was filled in
    };

    explicit LayoutList(const Source& source);

    const Entry* find(std::string_view name) const;
    // The series that would have the name if its numbers went so far.
    const Entry* outOfRange(std::string_view name) const;
    const std::map<std::string, Entry, std::less<>>& entries() const { return m_entries; }

private:
    void add(const std::string& name, const Source::Field& line);

    std::map<std::string, Entry, std::less<>> m_entries;
};

}
