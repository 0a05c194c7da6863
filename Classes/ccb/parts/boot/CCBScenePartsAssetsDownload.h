#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"

#include <array>

// One page of the download screen's carousel. Its layout holds the pictures of all ten heroes and shows one.
class CCBScenePartsAssetsDownload : public ScenePart {
public:
    static constexpr int PICTURES = 10;

    static CCBScenePartsAssetsDownload* create();
    static CCBScenePartsAssetsDownload* readObjFile(); // null when the layout is missing

    using ScenePart::init;
    void init(int page) { refresh(page); }
    void refresh(int page); // -1 to 12: the pages wrap around; others show none

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, PICTURES> m_pictures; // of the pages 1 to 10
};
