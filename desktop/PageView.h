#pragma once

#include "engine/node/Node.h"

#include <string>
#include <vector>

// A web page in the game's colours, on which a finger scrolls. Each line of its text is a block, whose first character
// tells its kind: '1' the title, '2' a heading, 't' a term, '*' an entry of a list, 'p' a paragraph.
class PageView : public engine::Node {
public:
    static PageView* create(const std::string& blocks, engine::Size size);

    const std::vector<std::string>& texts() const { return m_texts; } // one for each block
    void scrollBy(float up);

private:
    void write(const std::string& blocks);

    engine::Ref<engine::Node> m_sheet, m_bar; // the sheet hangs down from its origin
    std::vector<std::string> m_texts;
    float m_length = 0, m_scrolled = 0;
};
