/*
 * Swaps the badge under a node for the picture of a count.
 */
#include "ccb/parts/base/CountBadge.h"

#include "engine/core/Text.h"
#include "engine/node/Sprite.h"

#include <algorithm>

using namespace engine;

void showCountBadge(Node* place, int count)
{
    static constexpr int MOST = 99, TAG = 0;

    if (!place)
        return;
    // The old one goes first, so a count of 0 or less just clears it.
    place->removeChild(TAG);
    if (count <= 0)
        return;
    // 5 gives cnt_05.png, 150 gives cnt_99.png.
    if (Sprite* const badge = Sprite::create(format("images/count/cnt_%02d.png", std::min(count, MOST))))
        place->addChild(badge, 0, TAG);
}
