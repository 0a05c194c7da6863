#pragma once

#include "ccb/scene/base/FooterScreen.h"

// A room of the shop. Between rooms the shop stays in place and only what stands in it moves.
class ShopScreen : public FooterScreen {
protected:
    ShopScreen(const char* marquee, const char* backTo, std::vector<std::string> nextRooms);

    void bindLayout(engine::LayoutBindings& layout) override;
    std::string outTimeline(std::string_view file) const override;
    void openNextScene() override;

    engine::Ref<engine::Object> m_handOver; // the next room's parameter

private:
    const std::vector<std::string> m_nextRooms;
};
