/*
 * Passes a colour or an opacity on to the direct children at the moment it is set; nothing here
 * tints a child that is added later.
 */
#pragma once

#include "engine/node/Node.h"
#include "engine/node/Tinted.h"

// A node whose colour and opacity its direct children are given too.
template <class Base>
class ListTint : public Base, public engine::Tinted {
public:
    void setColor(engine::Colour colour) override
    {
        Tinted::setColor(colour);
        tintChildren([=](Tinted& child) { child.setColor(colour); });
    }
    void setOpacity(uint8_t opacity) override
    {
        Tinted::setOpacity(opacity);
        tintChildren([=](Tinted& child) { child.setOpacity(opacity); });
    }

private:
    void tintChildren(auto tint)
    {
        for (const engine::Ref<engine::Node>& child : this->children()) {
            // Children that are not Tinted are passed over; one that is itself a ListTint hands
            // the value further down.
            if (auto* const tinted = engine::as<Tinted>(child))
                tint(*tinted);
        }
    }
};
