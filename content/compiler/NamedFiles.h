#pragma once

#include "content/compiler/Problems.h"

namespace content {

// Every layout, picture, font and particle file that a text of the code below `code` names, and that is neither among
// the packed assets nor in a folder of the downloads, is an error. A name with a number to fill in needs one file of
// its series. Names that are put together from other texts are not seen.
void checkNamedFiles(const std::filesystem::path& assets, const std::filesystem::path& downloads,
    const std::vector<std::filesystem::path>& code, Problems& problems);

}
