/*
 * Collects flat coloured shapes as triangle corners in the node's own space and sends them to the
 * renderer in one call per drawing. Polygons, borders and lines all end in fill(), so what is
 * added later lies over what came earlier.
 */
#include "engine/node/Shapes.h"

#include <cmath>
#include <numbers>

namespace engine {

DrawNode* DrawNode::create()
{
    return engine::create<DrawNode>();
}

// A fan round the first corner: n corners give n - 2 triangles, fewer than three give none. It
// suits convex outlines.
void DrawNode::fill(std::span<const Point> corners, ColourAlpha colour)
{
    const auto add = [&](Point corner) { m_corners.push_back({corner.x, corner.y, colour}); };
    for (size_t i = 2; i < corners.size(); ++i) {
        add(corners[0]);
        add(corners[i - 1]);
        add(corners[i]);
    }
}

void DrawNode::polygon(std::span<const Point> corners, ColourAlpha fill, float borderWidth, ColourAlpha border)
{
    this->fill(corners, fill);
    if (borderWidth <= 0)
        return;

    const size_t count = corners.size();
    const auto outwards = [&](size_t edge) { // square to the edge that begins at that corner, one long
        const Point way = corners[(edge + 1) % count] - corners[edge % count];
        return Point{way.y, -way.x} * (1 / way.length());
    };
    // Half the border's width, stretched so that neighbouring edges meet in one mitred corner.
    // With width 2, the normals (1, 0) and (0, 1) give (1, 1).
    const auto toBorder = [&](size_t corner) {
        const Point a = outwards(corner + count - 1), b = outwards(corner);
        return (a + b) * (borderWidth / 2 / (1 + a.x * b.x + a.y * b.y));
    };
    for (size_t i = 0; i < count; ++i) {
        const Point from = corners[i], to = corners[(i + 1) % count], atFrom = toBorder(i), atTo = toBorder(i + 1);
        const Point edge[] = {from - atFrom, from + atFrom, to + atTo, to - atTo};
        this->fill(edge, border);
    }
}

// One convex outline of two half circles, 18 points in all. If both ends coincide, it closes to a
// full circle.
void DrawNode::line(Point from, Point to, float radius, ColourAlpha colour)
{
    constexpr int STEPS = 8; // of each round end
    const float along = std::atan2(to.y - from.y, to.x - from.x);
    std::vector<Point> outline;
    for (const auto& [end, begin] : {std::pair(to, along - std::numbers::pi_v<float> / 2),
             std::pair(from, along + std::numbers::pi_v<float> / 2)}) {
        for (int i = 0; i <= STEPS; ++i) {
            const float angle = begin + std::numbers::pi_v<float> * static_cast<float>(i) / STEPS;
            outline.push_back(end + Point{std::cos(angle), std::sin(angle)} * radius);
        }
    }
    fill(outline, colour);
}

void DrawNode::draw()
{
    // Placed in a copy: m_corners must stay in node space for the next frame.
    std::vector<Vertex> placed = m_corners;
    for (Vertex& corner : placed)
        corner = corner.placed(drawTransform());
    Renderer::shared().drawTriangles(placed, BLEND_STRAIGHT);
}

}
