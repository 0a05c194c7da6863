/*
 * Formats numbers and ids for display and does small edits on texts: replacing, splitting,
 * counting, and handling line ends. The editing functions that take a reference change the
 * caller's text in place, while the others work on a copy. Most work on bytes; only mblenWord and
 * mbSubstr go through the engine's UTF-8 functions.
 */
#include "common/QNCommon.h"
#include "engine/core/Text.h"

#include <cstdlib>

// Puts a separator before every group of three characters counted from the right.
static std::string groupByThree(std::string text, char separator)
{
    // The size is made signed so that a short text gives 0 or less and ends the loop. "1234567" is
    // cut at 4, then at 1, and becomes "1,234,567".
    for (int at = static_cast<int>(text.size()) - 3; at > 0; at -= 3)
        text.insert(at, 1, separator);
    return text;
}

std::string QNCommon::stringThousandsSeparator(int number, bool yen)
{
    // Widened first, because the smallest int has no positive counterpart. The sign is added
    // afterwards so that it isn't counted as a digit: -123 would otherwise become "-,123".
    const std::string digits = std::to_string(std::abs(int64_t{number}));
    return (number < 0 ? "-" : "") + stringThousandsSeparator(digits, yen);
}

std::string QNCommon::stringThousandsSeparator(const std::string& text, bool yen)
{
    return (yen ? "¥" : "") + groupByThree(text, ',');
}

std::string QNCommon::stringThousandsSeparatorUserId(const std::string& userId)
{
    return groupByThree(userId, ' ');
}

void QNCommon::strReplace(std::string& text, const std::string& from, const std::string& to)
{
    if (from.empty())
        return;
    // The search goes on behind the inserted text, so a replacement that contains the pattern
    // cannot loop forever.
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

std::string QNCommon::getEndLineCode(const std::string& text)
{
    // The pair must be tried first, or a text with "\r\n" would be taken for one with "\r".
    for (const char* code : {"\r\n", "\r", "\n"}) {
        if (text.find(code) != std::string::npos)
            return code;
    }
    return {};
}

void QNCommon::strReplaceEndLineCode(std::string& text, const std::string& to)
{
    strReplace(text, getEndLineCode(text), to);
}

void QNCommon::removeTopOfEndLineCode(std::string& text)
{
    // When there is nothing but line feeds, the search finds no end and the whole text is erased.
    text.erase(0, text.find_first_not_of('\n'));
}

std::vector<std::string> QNCommon::split(std::string text, const std::string& separators)
{
    std::vector<std::string> pieces;
    for (size_t at = text.find_first_of(separators); at != std::string::npos; at = text.find_first_of(separators)) {
        // A separator at the very front is dropped, but one that directly follows another becomes
        // a piece itself: "a,,b" gives "a", "," and "b".
        if (at > 0)
            pieces.push_back(text.substr(0, at));
        else if (!pieces.empty())
            pieces.emplace_back(1, text[0]);
        text.erase(0, at + 1);
    }
    if (!text.empty())
        pieces.push_back(text);
    return pieces;
}

int QNCommon::countString(std::string text, int start, const std::string& pattern)
{
    if (pattern.empty() || start < 0)
        return 0;
    int count = 0;
    size_t position = start;
    for (size_t at = text.find(pattern, position); at != std::string::npos; at = text.find(pattern, position)) {
        // A pattern that follows directly is no new one: it only shortens the text.
        if (at == position)
            text.erase(at, 1);
        else
            ++count;
        position = at + pattern.size();
    }
    return count;
}

int QNCommon::mblenWord(std::string_view text)
{
    return engine::utf8::length(text);
}

std::string QNCommon::mbSubstr(std::string_view text, int start, int length)
{
    return engine::utf8::cut(text, start, length);
}
