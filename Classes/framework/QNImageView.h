#pragma once

#include "engine/core/Object.h"

#include <string>

// Pictures over the game, on other platforms.
class QNImageView : public engine::Object {
public:
    void showImageView(float x, float y, float width, float height, const std::string& file) {}
    void removeImageView() {}
    void setVisible(bool visible) {}
};
