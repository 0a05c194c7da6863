/*
 * Draws a backing plate behind the number labels that share its height in a picture. layUnder()
 * adds one plate per line, and visit() measures the labels anew at each drawing, so the plate
 * follows their text, visibility and opacity.
 */
#include "ccb/obj/card/LabelPlate.h"

#include "engine/node/Label.h"

#include <algorithm>
#include <cmath>

using namespace engine;

void LabelPlate::layUnder(BitmapLabel& label)
{
    // The plate is added at z 0, so the label must be above that.
    label.setZ(std::max(label.z(), 1));
    Node* const picture = label.parent();
    const auto isItsPlate = [&](const Ref<Node>& child) { return child->y() == label.y() && as<LabelPlate>(child); };
    if (std::ranges::any_of(picture->children(), isItsPlate))
        return;
    auto* const plate = engine::create<LabelPlate>();
    plate->setFile("images/card/label_plate.png");
    plate->setY(label.y());
    picture->addChild(plate, 0);
}

void LabelPlate::visit()
{
    static constexpr float MARGIN = 3;

    float left = INFINITY, right = -INFINITY, height = 0;
    uint8_t opacity = 0;
    for (const Ref<Node>& sibling : parent()->children()) {
        const auto* const label = sibling->isVisible() && sibling->y() == y() ? as<BitmapLabel>(sibling) : nullptr;
        if (!label || label->getOpacity() == 0 || label->text().empty())
            continue;
        const Rect box = label->boundingBox();
        left = std::min(left, box.origin.x);
        right = std::max(right, box.origin.x + box.size.width);
        height = std::max(height, box.size.height);
        opacity = std::max(opacity, label->getOpacity());
    }
    // No label was measured, so left and right are still infinite and nothing is drawn.
    if (opacity == 0)
        return;
    setX((left + right) / 2);
    // Labels reaching from 10 to 50 give a centre of 30 and a width of 46.
    setContentSize({right - left + 2 * MARGIN, height});
    setOpacity(opacity);
    NineSlice::visit();
}
