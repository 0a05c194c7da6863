#pragma once

#include "engine/math/Geometry.h"

// A GL context without a window, on the machine's software renderer. The engine's view takes its size; the design area
// is half as wide and high, as on the phone.
class GlContext {
public:
    explicit GlContext(engine::Size pixels = {640, 960});
    ~GlContext();
    GlContext(const GlContext&) = delete;
    GlContext& operator=(const GlContext&) = delete;

    // False where no context can be had: tests that need one are skipped then.
    explicit operator bool() const { return m_context; }

    void lose(); // the context goes with all that is in it, and the engine hears of it
    void renew();

private:
    void* m_window = nullptr;
    void* m_context = nullptr;
};
