#pragma once

#include "engine/node/Sprite.h"

// Effects on an enemy hold a second picture of it: the child 10 of their child 10. Null when a layout lacks it.
inline engine::Sprite* showPictureIn(const engine::Node* effect, const engine::Sprite* picture)
{
    const engine::Node* const holder = effect->child(10);
    auto* const copy = holder ? holder->child<engine::Sprite>(10) : nullptr;
    if (copy && picture->texture())
        copy->showWhole(picture->texture());
    return copy;
}
