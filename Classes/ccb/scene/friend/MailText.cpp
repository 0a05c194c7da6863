/*
 * Measures and breaks mail text by decoded characters rather than bytes, so no multi-byte
 * character is split. paragraphs() normalises the text for title() and parseMessage(), and shown()
 * joins the resulting lines for display. The two counting functions work on the text without that
 * normalisation.
 */
#include "ccb/scene/friend/MailText.h"

#include "engine/core/Text.h"

#include <algorithm>

using namespace engine;

static constexpr int LINE_LENGTH = 19; // characters

static std::u32string characters(std::string_view text)
{
    std::u32string decoded = utf8::decode(text);
    if (decoded.starts_with(U'\uFEFF'))
        decoded.erase(0, 1);
    return decoded;
}

// One more than the text has line ends.
static std::vector<std::u32string> segments(std::u32string_view text)
{
    std::vector<std::u32string> segments(1);
    for (const char32_t character : text) {
        if (character == U'\n')
            segments.emplace_back();
        else
            segments.back() += character;
    }
    return segments;
}

// Without the empty ones in front and behind, and with one kind of line end.
static std::vector<std::u32string> paragraphs(std::string_view text)
{
    std::u32string plain = characters(text);
    for (size_t at = 0; at < plain.size(); ++at) {
        // At the last character, at + 1 equals the size, where a string yields a null character,
        // so a final carriage return also becomes a line end.
        if (plain[at] == U'\r' && plain[at + 1] != U'\n')
            plain[at] = U'\n';
    }
    // The carriage return of a CR LF pair goes here with the other control characters, tabs
    // included. Trimming must come later, or such characters would shield blank lines:
    // "\r\n\nHi\rYou\n" ends as "Hi" and "You".
    std::erase_if(plain, [](char32_t character) { return character < U' ' && character != U'\n'; });
    plain.erase(plain.find_last_not_of(U'\n') + 1);
    plain.erase(0, plain.find_first_not_of(U'\n'));
    return segments(plain);
}

int mailText::count(std::string_view text)
{
    return static_cast<int>(characters(text).size());
}

int mailText::countReturns(std::string_view text)
{
    std::vector<std::u32string> ended = segments(characters(text));
    const size_t rest = ended.back().size();
    ended.pop_back();
    if (ended.empty())
        return 1;
    size_t lines = 1 + (rest > LINE_LENGTH && rest % LINE_LENGTH != 0);
    // Nineteen characters count as two lines and 38 as three, matching the empty rest that
    // parseMessage() adds after a full line.
    for (const std::u32string& segment : ended)
        lines += 1 + segment.size() / LINE_LENGTH;
    return static_cast<int>(lines);
}

std::string mailText::title(std::string_view text, int length)
{
    // segments() gives at least one entry, so front() is valid even for an empty text.
    return utf8::encode(paragraphs(text).front().substr(0, length));
}

std::vector<std::string> mailText::parseMessage(std::string_view text)
{
    std::vector<std::string> lines;
    for (const std::u32string& paragraph : paragraphs(text)) {
        // The bound includes the size itself, so an empty paragraph still gives one line. Twenty
        // characters give nineteen and one.
        for (size_t at = 0; at <= paragraph.size(); at += LINE_LENGTH)
            lines.push_back(utf8::encode(paragraph.substr(at, LINE_LENGTH)));
    }
    return lines;
}

std::string mailText::shown(std::string_view text)
{
    static constexpr size_t MOST_LINES = 19;

    std::vector<std::string> lines = parseMessage(text);
    if (lines.size() > 1 && lines.back().empty())
        lines.pop_back();
    if (lines.size() > MOST_LINES) {
        lines.resize(MOST_LINES);
        // The mark takes the place of the last line: of 25 lines, 18 are shown and then the
        // ellipsis.
        lines.back() = "…";
    }
    std::string joined;
    for (const std::string& line : lines)
        joined += line + "\n";
    // At least one line exists, so there is a final line end to remove.
    joined.pop_back();
    return joined;
}
