#pragma once

#include "content/compiler/Cache.h"
#include "content/compiler/SoundSources.h"

namespace content {

// Ogg files in the order of the sounds, all equally loud; empty for one that is wrong. `instruments` is a sound font.
// What an earlier run has rendered comes from the cache.
std::vector<std::string> renderSounds(
    const std::vector<Sound>& sounds, const std::filesystem::path& instruments, Cache& cache, Problems& problems);

}
