/*
 * Keeps errors and warnings as lines of text in one common list; only errors are counted, so a
 * warning leaves errors() unchanged.
 */
#include "content/compiler/Problems.h"

namespace content {

static std::string line(const Place& place, const std::string& text)
{
    return place.file + ":" + std::to_string(place.line) + ": " + text;
}

void Problems::error(const Place& place, const std::string& text)
{
    m_lines.push_back(line(place, text));
    m_errors++;
}

void Problems::warning(const Place& place, const std::string& text)
{
    m_lines.push_back(line(place, "warning: " + text));
}

}
