/*
 * Gives dialog items their common ground: the id, the shared pictures and the arithmetic that
 * turns a content size into the space an item takes.
 */
#include "ccb/dialog/item/DialogItemBaseObj.h"

#include "engine/node/NineSlice.h"
#include "engine/node/Sprite.h"

using namespace engine;

void DialogItemBaseObj::initWithNode(Node* parent, std::string id)
{
    m_itemId = std::move(id);
    parent->addChild(this);
}

NineSlice* DialogItemBaseObj::createWell()
{
    static constexpr Insets EDGE{7, 7, 7, 7};

    auto* well = NineSlice::create();
    well->setFile("images/layout/info_window_scroll.png");
    well->setInsets(EDGE);
    return well;
}

Sprite* DialogItemBaseObj::createLine()
{
    return Sprite::create("images/layout/dialog_line.png");
}

Size DialogItemBaseObj::withInsets(Size size) const
{
    // A size of 100 by 40 with insets of 5 on all sides becomes 110 by 50.
    return {size.width + static_cast<float>(m_insets.left + m_insets.right),
        size.height + static_cast<float>(m_insets.top + m_insets.bottom)};
}

Rect DialogItemBaseObj::rectByAnchor(Point anchor) const
{
    // The origin lies at the anchor: 100 by 40 with the anchor (0.5, 0.5) gives a rectangle from
    // (-50, -20).
    const Size size = getItemContentSize();
    return {-size.width * anchor.x, -size.height * anchor.y, size.width, size.height};
}

Rect DialogItemBaseObj::getItemContentRect() const
{
    return rectByAnchor({0.5f, 0.5f});
}
