#pragma once

#include "engine/math/Geometry.h"

namespace engine {

// Where the design area lies on the surface: whole, centred, with black borders.
class View {
public:
    static View& shared();

    // Pixels of the surface. Set once, when the surface appears; until then there is no view.
    void setFrameSize(Size pixels);
    Size frameSize() const { return m_frame; }
    bool exists() const { return m_frame.width > 0; }

    void setDesignSize(float width, float height);
    Size designSize() const { return m_design; }

    Rect viewport() const { return m_viewport; } // pixels, origin at the lower left corner of the surface
    float scaleX() const;                        // pixels per design point
    float scaleY() const;
    // From pixels with y down, as touches arrive, to design points, and back.
    Point toDesign(Point pixels) const;
    Point toPixels(Point design) const;

    // Pixels of a picture per design point.
    float contentScale() const { return m_contentScale; }
    void setContentScale(float scale) { m_contentScale = scale; }

private:
    void fit();

    Size m_frame, m_design{320, 480};
    Rect m_viewport{0, 0, 320, 480};
    float m_contentScale = 1;
};

}
