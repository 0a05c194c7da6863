#pragma once

#include "content/compiler/Expander.h"

#include <functional>

namespace content {

// What templates may use grows in layers: each adds names whose values may use those of the layers before.
NamesRef with(const NamesRef& outer, const Source& fields, const std::string& prefix = "");
NamesRef with(const NamesRef& outer, const std::string& name, const std::string& text);
NamesRef with(const NamesRef& outer, const std::string& name, int number);
// Only the names that nothing has given yet.
NamesRef withUsual(const NamesRef& outer, const Source& usual);

// What a name stands for, as a text.
std::string textOf(const NamesRef& names, const std::string& name);

// The entries of a map, with their names filled in. One with `numbers` stands for many, which differ by n and what its
// `values` list.
void forEachEntry(const Source& map,
    const std::function<void(const std::string& name, const Source& entry, const NamesRef& names)>& call);

}
