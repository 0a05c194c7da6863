#pragma once

#include "engine/draw/Image.h"

#include <string>
#include <vector>

namespace content {

// A sheet of small pictures: its picture file, and the property list that tells where each frame lies on it.
struct Sheet {
    std::string picture, list;
};

struct SheetFrame {
    std::string name; // "coin.png"
    engine::Ref<engine::Image> image;
};

// Clear borders are cut and told in the list, so that frames keep their size. `pictureName` is the file beside the
// list.
Sheet packSheet(std::vector<SheetFrame> frames, const std::string& pictureName);

}
