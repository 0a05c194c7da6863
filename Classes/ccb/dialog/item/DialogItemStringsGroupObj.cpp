/*
 * Makes two labels, a name and a value, and sets them either at the two ends of a line of fixed
 * width or together in its middle. Positions take no account of earlier pairs, so a second pair
 * would lie over the first.
 */
#include "ccb/dialog/item/DialogItemStringsGroupObj.h"

#include "ccb/CCBFontNames.h"

using namespace engine;

static constexpr float WIDTH = 260, GAP = 10;

void DialogItemStringsGroupObj::addStrings(const std::string& label, const std::string& value)
{
    const Pair pair = addPair(label, value);
    const float end = withInsets({WIDTH, 0}).width / 2;
    pair.label->setPosition(static_cast<float>(m_insets.left) - end + GAP, 0);
    // The anchor is at the left edge, so the value's own width is taken off to end it GAP before
    // the right end.
    pair.value->setPosition(end - GAP - pair.value->contentSize().width, 0);
}

void DialogItemStringsGroupObj::addStringsForAlignmentCenter(const std::string& label, const std::string& value)
{
    const Pair pair = addPair(label, value);
    const float width = pair.label->contentSize().width, valueWidth = pair.value->contentSize().width;
    // Widths of 60 and 30 make 100 with the gap: the name begins at -50, the value at 20.
    const float left = -(width + GAP + valueWidth) / 2;
    pair.label->setPosition(left, 0);
    pair.value->setPosition(left + width + GAP, 0);
}

DialogItemStringsGroupObj::Pair DialogItemStringsGroupObj::addPair(const std::string& label, const std::string& value)
{
    const Pair pair{BitmapLabel::create(label, FONT_WORDS_L), BitmapLabel::create(value, FONT_NUMBERS_L)};
    for (BitmapLabel* text : {pair.label, pair.value}) {
        text->setAnchor({0, 0.5f});
        addChild(text);
    }
    return pair;
}

Size DialogItemStringsGroupObj::getItemContentSize() const
{
    float height = 0;
    for (const Ref<Node>& text : children())
        height = std::max(height, text->contentSize().height);
    return withInsets({WIDTH, height});
}
