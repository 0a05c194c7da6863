/*
 * Gathers code points from fixed ranges and from the decoded source files in one ordered set, so
 * the result is sorted and free of duplicates.
 */
#include "content/compiler/Characters.h"

#include "content/compiler/Source.h"
#include "engine/core/Text.h"

#include <set>

namespace content {

namespace fs = std::filesystem;

std::u32string charactersIn(const std::vector<fs::path>& folders)
{
    static constexpr std::string_view KINDS[] = {".cpp", ".h", ".yaml", ".json", ".csv", ".html", ".java"};
    static constexpr struct {
        char32_t first, last;
    } ALWAYS[] = {
        {0x20, 0x7E}, {0x3000, 0x3002}, {0x300C, 0x300F}, {0x3041, 0x3096}, {0x30A1, 0x30FE}, {0xFF01, 0xFF5E}};

    std::set<char32_t> found;
    for (const auto& range : ALWAYS) {
        for (char32_t character = range.first; character <= range.last; character++)
            found.insert(character);
    }
    for (const fs::path& folder : folders) {
        for (const fs::path& file : filesBelow(folder)) {
            if (!isOneOf(KINDS, file.extension().string()))
                continue;
            for (const char32_t character : engine::utf8::decode(readFile(file))) {
                // Printable ASCII is already in from the ranges, and control characters such as a
                // newline (0x0A) stay out. 0xFFFD is the replacement character for undecodable
                // bytes.
                if (character > 0x7E && character != 0xFFFD)
                    found.insert(character);
            }
        }
    }
    return {found.begin(), found.end()};
}

}
