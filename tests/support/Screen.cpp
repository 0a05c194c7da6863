/*
 * Sets up a stage on a GL surface with the packed content, and saves pictures of what it shows.
 * The file roots and search paths are set before the stage starts its scene.
 */
#include "tests/support/Screen.h"

#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "tests/support/Content.h"

#include <fstream>
#include <gtest/gtest.h>

namespace engine {

Screen::Screen(Size pixels) : m_context(pixels)
{
    if (!m_context || !isContentPacked())
        return;
    // Replaces the empty asset folder that m_roots has set; the private folder stays the temporary
    // one.
    files::setRoots({inContent(), m_roots.privateDirectory});
    files::setSearchPaths({"Published-Android/"});
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    m_stage.emplace();
}

void shot(Stage& stage, const std::string& name)
{
    stage.frames();
    const Image* const picture = Director::shared().picture();
    ASSERT_TRUE(picture) << name;
    std::ofstream(testing::TempDir() + name, std::ios::binary) << picture->png();
}

}
