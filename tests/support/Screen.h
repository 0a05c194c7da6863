#pragma once

#include "tests/support/GlContext.h"
#include "tests/support/Stage.h"
#include "tests/support/TemporaryRoots.h"

#include <optional>
#include <string>

namespace engine {

// Draws a frame and writes it as a PNG into the folder of temporary files.
void shot(Stage& stage, const std::string& name);

// A stage on a real surface with the packed content, as the game's launch finds it: for tests that look at what players
// see. Classes that layouts name have to be registered before they are read.
class Screen {
public:
    explicit Screen(Size pixels = {640, 960});

    // False without a GL context or the packed content: such tests are skipped.
    explicit operator bool() const { return m_stage.has_value(); }
    Stage& stage() { return *m_stage; }

    void shot(const std::string& name) { engine::shot(stage(), name); }

private:
    TemporaryRoots m_roots;
    GlContext m_context;
    std::optional<Stage> m_stage;
};

}
