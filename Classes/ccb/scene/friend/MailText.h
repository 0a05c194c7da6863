#pragma once

#include <string>
#include <string_view>
#include <vector>

// How the texts of mails are measured and broken. They come from other players and may hold any bytes.
namespace mailText {

int count(std::string_view text);                     // characters, without a leading byte-order mark
int countReturns(std::string_view text);              // lines, as the limit of a letter counts them
std::string title(std::string_view text, int length); // the beginning of the first line that is not empty
// Lines of nineteen characters at most, from the first that is not empty. A full line is followed by its empty rest.
std::vector<std::string> parseMessage(std::string_view text);
std::string shown(std::string_view text); // these lines, as many as a dialog holds

}
