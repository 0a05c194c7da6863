/*
 * Null-tolerant setters for nodes and labels, and a conversion of line breaks.
 */
#include "ccb/parts/base/Labels.h"

#include <algorithm>

using namespace engine;

void showNode(Node* node, bool visible)
{
    if (node)
        node->setVisible(visible);
}

void showText(Label* label, std::string_view text)
{
    if (label)
        label->setText(text);
}

void showNumber(Label* label, int64_t number)
{
    showText(label, std::to_string(number));
}

std::string withLineBreaks(std::string text)
{
    // Works on the function's own string: "a|b" comes back as two lines.
    std::ranges::replace(text, '|', '\n');
    return text;
}
