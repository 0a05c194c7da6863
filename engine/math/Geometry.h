/*
 * Holds the plain values that positions, colours and transforms are passed around in. Points and
 * rectangles go through an Affine, and Matrix4::from() lifts an Affine into a matrix for GL. Both
 * kinds of product apply the right operand first, so a chain is written from the outermost
 * transform to the innermost.
 */
#pragma once

#include <cstdint>

namespace engine {

// Lengths are design points, y grows upwards.
struct Point {
    float x = 0, y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, float factor) { return {a.x * factor, a.y * factor}; }
    // Compares exactly, so results reached by different sums may differ in the last bit.
    friend bool operator==(Point, Point) = default;
    float length() const;
    float distance(Point other) const { return (*this - other).length(); }
};

struct Size {
    float width = 0, height = 0;

    friend Size operator*(Size a, float factor) { return {a.width * factor, a.height * factor}; }
    friend bool operator==(Size, Size) = default;
};

// The origin is the lower left corner as long as the size is not negative.
struct Rect {
    Point origin;
    Size size;

    Rect() = default;
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    Rect(Point origin, Size size) : origin(origin), size(size) {}

    float minX() const { return origin.x; }
    float maxX() const { return origin.x + size.width; }
    float minY() const { return origin.y; }
    float maxY() const { return origin.y + size.height; }
    Point centre() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }
    bool contains(Point point) const; // the edges belong to it
    // Also true when only the edges touch, and the intersection then has no area.
    bool intersects(const Rect& other) const;
    Rect intersection(const Rect& other) const; // empty when they do not meet
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Colour {
    uint8_t r = 255, g = 255, b = 255;

    friend bool operator==(Colour, Colour) = default;
};

// Opaque white unless told otherwise.
struct ColourAlpha {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    friend bool operator==(ColourAlpha, ColourAlpha) = default;
};

inline constexpr Colour WHITE{255, 255, 255};
inline constexpr Colour GREY{128, 128, 128}; // what is switched off
inline constexpr Colour BLACK{0, 0, 0};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    // With a = 2, d = 2 and tx = 10 the point (3, 4) becomes (16, 8).
    Point apply(Point point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    Rect apply(const Rect& rect) const; // the upright rectangle around the turned one
    // First `inner`, then this.
    Affine operator*(const Affine& inner) const
    {
        // The shift of `inner` passes through this transform too, so the order matters: a scale of
        // 2 times a shift of 10 gives tx = 20, the other way round tx = 10.
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b, a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Affine inverse() const; // the identity when there is none
    friend bool operator==(const Affine&, const Affine&) = default;
};

// By columns, as GL takes it.
struct Matrix4 {
    // Row r of column c is m[c * 4 + r]; the shift stands in m[12] to m[14]. It begins as the
    // identity.
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    Matrix4 operator*(const Matrix4& inner) const;
    // near and far are distances along -z.
    static Matrix4 orthographic(float left, float right, float bottom, float top, float near, float far);
    // The angle is the whole vertical one, and aspect is width by height. near and far must differ
    // and lie above 0.
    static Matrix4 perspective(float fieldOfViewDegrees, float aspect, float near, float far);
    static Matrix4 lookAt(const float (&eye)[3], const float (&target)[3], const float (&up)[3]);
    static Matrix4 translation(float x, float y, float z);
    static Matrix4 scaling(float x, float y, float z);
    static Matrix4 rotation(float degrees, float x, float y, float z);
    static Matrix4 from(const Affine& transform);
};

}
