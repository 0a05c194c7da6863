#pragma once

#include "engine/node/Node.h"

#include <array>
#include <string>

// The area's four layers behind the field, from the ground to the sky. They pass by while the team runs to a wave.
class Scenery {
public:
    Scenery(engine::Node* backdrop, const std::string& groundId);

    void runTo(int wave) { play("start", wave); }
    void restAt(int wave) { play("wait", wave); }

private:
    void play(const char* action, int wave);

    std::array<engine::Ref<engine::Node>, 4> m_layers;
};
