#pragma once

#include "content/compiler/Source.h"

namespace content {

// What is wrong in the sources, in order of finding.
class Problems {
public:
    void error(const Place& place, const std::string& text);
    void error(const SourceError& error) { this->error(error.place, error.what()); }
    void warning(const Place& place, const std::string& text);

    int errors() const { return m_errors; }
    const std::vector<std::string>& lines() const { return m_lines; } // "file:line: what is wrong"

private:
    std::vector<std::string> m_lines;
    int m_errors = 0;
};

}
