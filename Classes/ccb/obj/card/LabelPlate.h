#pragma once

#include "engine/node/NineSlice.h"

namespace engine {
class BitmapLabel;
}

// A dark ground for words that lie over a picture. It fits itself to the labels of its parent that stand on its line,
// and shows and fades with them.
class LabelPlate : public engine::NineSlice {
public:
    // The label has its parent and its height. Labels on one line share a plate.
    static void layUnder(engine::BitmapLabel& label);

    void visit() override;
};
