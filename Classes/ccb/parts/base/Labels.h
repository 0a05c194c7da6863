#pragma once

#include "engine/node/Label.h"

#include <string>
#include <string_view>

// How screens and parts write into their layouts. All bear a node that the layout lacks.

void showNode(engine::Node* node, bool visible);
void showText(engine::Label* label, std::string_view text);
void showNumber(engine::Label* label, int64_t number);

// Out of the scene, and out of the member that holds it.
template <class Held>
void removeNode(engine::Ref<Held>& held)
{
    if (held)
        held->removeFromParent();
    held = nullptr;
}

// Of a row of marks; none for an index outside it.
void showOnly(const auto& marks, int shown)
{
    for (int index = 0; index < std::ssize(marks); ++index)
        showNode(marks[index], index == shown);
}

std::string withLineBreaks(std::string text); // master data and replies write them as "|"
