#pragma once

#include "content/compiler/Problems.h"

#include <functional>

namespace content {

// The two files that the game plays a story from.
struct StoryFiles {
    std::string commands, messages;
};

// What a story may show.
struct StoryPictures {
    std::function<bool(const std::string& place)> hasPlace;
    std::function<std::string(const std::string& cardTitle)> figureOf; // the picture's name; empty without one
};

// content/stories/README.md tells how a story is written. Every line that is wrong goes to `problems`.
StoryFiles compileStory(
    const std::string& source, const std::string& fileName, const StoryPictures& pictures, Problems& problems);

}
