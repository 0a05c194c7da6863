#pragma once

#include "content/compiler/Problems.h"

namespace content {

// What one sound is made of. Its score and its noises sound together.
struct Sound {
    std::string name; // "se/se_00001"
    Place place;
    std::string score;               // in ABC notation; may be empty
    std::vector<std::string> noises; // effects of sox, each from silence
    double seconds = 0;
    bool loops = false; // music: in stereo, and what rings on after the end is heard at the beginning
    double level = 0;   // decibels beside the usual loudness
};

// The table of the folder. Names in messages count from `root`. Throws SourceError.
std::vector<Sound> readSounds(const std::filesystem::path& folder, const std::filesystem::path& root);

// Every sound that code, layouts, stories or tables below `folders` name and that is none of `sounds` is an error.
void checkNamedSounds(
    const std::vector<Sound>& sounds, const std::vector<std::filesystem::path>& folders, Problems& problems);

}
