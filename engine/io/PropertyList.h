#pragma once

#include "engine/core/Values.h"

namespace engine::propertyList {

// An XML property list whose root is a dictionary; null when it is missing or damaged.
Dictionary* read(std::string_view name);
Dictionary* parse(std::string_view xml);
std::string write(const Dictionary& root);

}
