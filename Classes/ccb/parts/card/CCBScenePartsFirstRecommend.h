#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"

#include <array>

// Shows one of the three first characters: 0 of water, 1 of fire, 2 of the forest.
class CCBScenePartsFirstRecommend : public ScenePart {
public:
    static CCBScenePartsFirstRecommend* create();

    using ScenePart::init;
    void init(int kind) { refresh(kind); }
    void refresh(int kind); // -1 and 3 wrap around, as the outer pages of a pager do; others change nothing

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, 3> m_pictures;
};
