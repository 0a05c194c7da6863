#pragma once

#include "content/compiler/LayoutCompiler.h"
#include "content/compiler/Output.h"
#include "content/compiler/PictureRenderer.h"

namespace content {

// One run over the folder of sources. The game runs only on all of it, so finish() comes when nothing was wrong.
class Packing {
public:
    // `work` keeps what makes the next run short.
    Packing(std::filesystem::path sources, const std::filesystem::path& output, const std::filesystem::path& work);

    void packLayouts(const std::filesystem::path& contract);
    void packParticles();
    void packPictures();
    void packFonts(const std::filesystem::path& fontFile, const std::filesystem::path& characters);
    void packPages();
    void packModels();
    void packStories();
    void finish();

    Problems problems;

private:
    void checkPicture(const Layout::Use& use);

    std::filesystem::path m_sources, m_root;
    Output m_output;
    Cache m_cache;
    PictureSources m_pictures;
};

}
