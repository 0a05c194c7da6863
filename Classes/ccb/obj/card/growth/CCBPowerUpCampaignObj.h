#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"

#include <array>
#include <cstdint>

// Announces the running power-up campaign and the time that is left of it. Its owner adds it, then tells it the type,
// and updates it every frame.
class CCBPowerUpCampaignObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBPowerUpCampaignObj* create();
    static CCBPowerUpCampaignObj* addTo(engine::Node* holder); // from its layout; null when either is missing

    void onCampaingType(int type) { m_type = type; } // -1: none
    bool updateCampaingTime(int64_t endTime);        // false when it is over
    void off();

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, 3> m_rates; // of the types 1 to 3
    std::array<engine::Ref<engine::Sprite>, 3> m_units; // days, hours, minutes
    engine::Ref<engine::BitmapLabel> m_ccbNum;
    int m_type = -1;
};
