/*
 * Grows a row from left to right. An entry is put where the content size ends, and the content
 * size is then measured again, so that the next one follows it.
 */
#include "ccb/dialog/item/DialogItemTableObj.h"

#include "ccb/dialog/DialogText.h"

using namespace engine;

void DialogItemTableObj::initWithNode(Node* parent, std::string id)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    setAnchor({0.5f, 0.5f});
}

void DialogItemTableObj::addHorizontal(Node* entry, float x, float y)
{
    entry->setAnchor({0, 0});
    entry->setPosition(x + contentSize().width, y);
    addChild(entry);
    reCalcContentSize();
}

void DialogItemTableObj::addHorizontalText(std::string_view text, int fontSize)
{
    static constexpr float SHADOW = 1;

    Node* holder = Node::create();
    DialogText label(holder, text, static_cast<float>(fontSize));
    label.setAnchor({0, 0});
    // The holder carries the size because the row is measured by the content sizes of its direct
    // children.
    holder->setContentSize({label.size().width + SHADOW, label.size().height + SHADOW});
    addHorizontal(holder);
}

void DialogItemTableObj::reCalcContentSize()
{
    Size size;
    for (const Ref<Node>& entry : children()) {
        size.width += entry->contentSize().width;
        size.height = std::max(size.height, entry->contentSize().height);
    }
    setContentSize(size);
    for (const Ref<Node>& entry : children()) {
        // Lower entries are centred on the tallest: 12 in a row of 20 gets y 4.
        if (entry->contentSize().height < size.height)
            entry->setY((size.height - entry->contentSize().height) / 2);
    }
}
