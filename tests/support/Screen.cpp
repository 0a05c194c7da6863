#include "tests/support/Screen.h"

#include "engine/io/Files.h"
#include "engine/node/Director.h"

#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

namespace engine {

Screen::Screen(Size pixels) : m_context(pixels)
{
    const char* content = std::getenv("CONTENT");
    if (!m_context || !content)
        return;
    files::setRoots({std::string(content) + "/", m_roots.privateDirectory});
    files::setSearchPaths({"Published-Android/"});
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    m_stage.emplace();
}

void shot(Stage& stage, const std::string& name)
{
    stage.frames();
    std::ofstream(testing::TempDir() + name, std::ios::binary) << Director::shared().picture()->png();
}

}
