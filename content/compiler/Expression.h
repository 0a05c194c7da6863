#pragma once

#include <functional>
#include <string_view>

namespace content {

// The value of "200 + 14 * i": numbers, names, + - * /, div and mod for whole numbers, parentheses. Throws
// std::runtime_error with what is wrong, also when the value is no number any more.
double evaluate(std::string_view expression, const std::function<double(std::string_view)>& valueOf);

}
