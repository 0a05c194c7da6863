/*
 * Hands an opacity on to those direct children that are Tinted, and leaves the others alone.
 */
#include "paged_scroll/BannerLayer.h"

using namespace engine;

BannerLayer* BannerLayer::create()
{
    return engine::create<BannerLayer>();
}

void BannerLayer::setOpacity(uint8_t opacity)
{
    m_opacity = opacity;
    for (const Ref<Node>& child : children()) {
        if (auto* tinted = as<Tinted>(child))
            tinted->setOpacity(opacity);
    }
}
