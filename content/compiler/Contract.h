#pragma once

#include "content/compiler/Source.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace content {

// What the game's classes want from their layouts, as content_contract wrote it from their binding tables.
class Contract {
public:
    struct Member {
        std::string name, type;
        bool optional = false;
    };
    struct Class {
        std::string kind; // the engine's kind whose properties the class takes
        std::vector<Member> members;
        std::set<std::string, std::less<>> controls, menus, callbacks, properties;
        std::vector<std::string> timelines; // whose end the class waits for

        const Member* member(std::string_view name) const;
    };

    explicit Contract(const Source& source);

    const Class* find(std::string_view name) const; // the engine's own kinds are in it too
    // Whether a member of that type takes a node of that class.
    bool accepts(const std::string& type, const std::string& className) const;

private:
    std::map<std::string, Class, std::less<>> m_classes;
    std::map<std::string, std::vector<std::string>> m_types;
};

}
