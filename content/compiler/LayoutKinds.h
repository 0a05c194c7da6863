#pragma once

#include "content/compiler/Values.h"

#include <span>

namespace content {

// A field of a source and the property that it becomes.
struct PropertyRule {
    std::string_view field;
    const char* name;
    Form form;
    bool perState = false; // may hold a map such as {normal: …, disabled: …}
};

// A kind of node: the field that names it in sources, and what that field may hold. A plain value there stands for the
// first property.
struct KindRule {
    std::string_view field;
    const char* kind;
    std::vector<PropertyRule> properties;
    std::vector<std::string_view> more = {}; // fields that are no plain properties
};

const KindRule* kindWritten(const Source& node); // null when no field names a kind
const KindRule& kindNamed(std::string_view kind);

std::span<const PropertyRule> commonProperties(); // of every node
std::span<const PropertyRule> movingProperties(); // that timelines can move
const PropertyRule* findRule(std::span<const PropertyRule> rules, std::string_view field);

}
