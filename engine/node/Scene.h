#pragma once

#include "engine/node/Node.h"

namespace engine {

// The root of what is on the screen. Its user object is the name of the timeline that its screen plays first.
class Scene : public Node {
public:
    static Scene* create();
    Scene(); // covers the design area
};

}
