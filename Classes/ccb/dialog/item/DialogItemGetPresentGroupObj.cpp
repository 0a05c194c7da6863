/*
 * Shows a present as a picture with its amount beside it, on either side of a line set by the left
 * inset.
 */
#include "ccb/dialog/item/DialogItemGetPresentGroupObj.h"

#include "ccb/CCBFontNames.h"
#include "engine/core/Text.h"

using namespace engine;

void DialogItemGetPresentGroupObj::addStrings(const DialogGetPresentSeting& present)
{
    static constexpr float FONT_SIZE = 24, GAP = 10;

    // With a left inset of 130, a picture 40 wide is centred at 110 and the amount starts at 140.
    const float middle = static_cast<float>(m_insets.left);
    if (Sprite* picture = Sprite::create(present.image)) {
        picture->setPosition(middle - picture->contentSize().width / 2, 0);
        addChild(picture);
    }
    auto* amount = TextLabel::create(format(present.kind == 0 ? "×%dpt" : "×%d", present.amount), FONT_TEXT, FONT_SIZE);
    amount->setAnchor({0, 0.5f});
    amount->setPosition(middle + GAP, 0);
    addChild(amount);
}
