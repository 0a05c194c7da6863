#pragma once

#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "ccb/CCBEdgeToEdge.h"
#include "common/Json.h"
#include "engine/io/Files.h"
#include "framework/QNMasterDataManager.h"
#include "tests/support/Content.h"

#include <stdexcept>

// Steps of the game's start, for those who do without the rest of it.

inline void prepareLayouts()
{
    CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
    CCBEdgeToEdge::initDeviceResolutionSize();
}

inline void loadShippedWorld()
{
    const auto text = json::unpack(engine::files::read(inContent("served/dl/master.bin")).value());
    if (!QNMasterDataManager::sharedMasterDataManager()->loadMasterData(text.value()))
        throw std::runtime_error("the game does not take the shipped world");
}
