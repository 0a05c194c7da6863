/*
 * Works out rectangles, flat transforms and 4 by 4 matrices for the types in the header. The
 * functions keep no state and return new values. Each matrix literal is written column by column,
 * so a row of the formula is spread over every fourth number. lookAt() and rotation() share a
 * small local vector type.
 */
#include "engine/math/Geometry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

float Point::length() const
{
    return std::hypot(x, y);
}

// Neighbours that share an edge both contain the points on it. A rectangle of negative size
// contains nothing.
bool Rect::contains(Point point) const
{
    return point.x >= minX() && point.x <= maxX() && point.y >= minY() && point.y <= maxY();
}

// Touching is enough: 0 to 10 meets 10 to 20.
bool Rect::intersects(const Rect& other) const
{
    return minX() <= other.maxX() && other.minX() <= maxX() && minY() <= other.maxY() && other.minY() <= maxY();
}

// Spans of 0 to 10 and 6 to 20 give left 6 and width 4. Rectangles that only touch give a width or
// height of 0 at the place where they touch.
Rect Rect::intersection(const Rect& other) const
{
    if (!intersects(other))
        return {};
    const float left = std::max(minX(), other.minX()), bottom = std::max(minY(), other.minY());
    return {left, bottom, std::min(maxX(), other.maxX()) - left, std::min(maxY(), other.maxY()) - bottom};
}

Rect Affine::apply(const Rect& rect) const
{
    // All four corners are needed, since a turn can make any of them the outermost. A quarter turn
    // (a 0, b 1, c -1, d 0) takes {0, 0, 4, 2} to {-2, 0, 2, 4}.
    const Point corners[] = {apply(rect.origin), apply({rect.maxX(), rect.minY()}), apply({rect.minX(), rect.maxY()}),
        apply({rect.maxX(), rect.maxY()})};
    Point low = corners[0], high = corners[0];
    for (const Point corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Affine Affine::inverse() const
{
    const float determinant = a * d - b * c;
    // A transform that flattens the plane, such as a scale of 0, cannot be undone.
    if (determinant == 0)
        return {};
    const float scale = 1 / determinant;
    // For x' = 2x + 10 and y' = 2y the determinant is 4, which gives a = 0.5 and tx = -5, that is
    // x = 0.5x' - 5.
    return {d * scale, -b * scale, -c * scale, a * scale, (c * ty - d * tx) * scale, (b * tx - a * ty) * scale};
}

Matrix4 Matrix4::operator*(const Matrix4& inner) const
{
    Matrix4 product;
    for (int column = 0; column < 4; ++column) {
        for (int row = 0; row < 4; ++row) {
            float sum = 0;
            for (int i = 0; i < 4; ++i)
                sum += m[i * 4 + row] * inner.m[column * 4 + i];
            product.m[column * 4 + row] = sum;
        }
    }
    return product;
}

// Maps each range to -1 to 1: with 0 to 480, x = 240 becomes 0. The two ends of a range must
// differ, or it divides by 0.
Matrix4 Matrix4::orthographic(float left, float right, float bottom, float top, float near, float far)
{
    const float width = right - left, height = top - bottom, depth = far - near;
    return {{2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, -2 / depth, 0, -(right + left) / width,
        -(top + bottom) / height, -(far + near) / depth, 1}};
}

Matrix4 Matrix4::perspective(float fieldOfViewDegrees, float aspect, float near, float far)
{
    // Dividing by 360 halves the angle and turns it into radians at once: 90 degrees give tan 45
    // and a focal length of 1.
    const float focal = 1 / std::tan(fieldOfViewDegrees * std::numbers::pi_v<float> / 360);
    const float depth = near - far;
    // The -1 puts -z into w, so that the later division by w makes distant things smaller. depth
    // is negative here, which takes near to -1 and far to 1.
    return {{focal / aspect, 0, 0, 0, 0, focal, 0, 0, 0, 0, (far + near) / depth, -1, 0, 0, 2 * far * near / depth, 0}};
}

namespace {

    struct Vector {
        float x, y, z;

        Vector operator-(Vector other) const { return {x - other.x, y - other.y, z - other.z}; }
        float dot(Vector other) const { return x * other.x + y * other.y + z * other.z; }
        Vector cross(Vector other) const
        {
            return {y * other.z - z * other.y, z * other.x - x * other.z, x * other.y - y * other.x};
        }
        Vector unit() const
        {
            const float length = std::sqrt(dot(*this));
            // A zero vector comes back unchanged instead of being divided by 0.
            return length > 0 ? Vector{x / length, y / length, z / length} : *this;
        }
    };

}

// The view looks along -z: an eye at z = 5 that looks at the origin sees it at z = -5. up must not
// run along the line of sight, as right would then be zero.
Matrix4 Matrix4::lookAt(const float (&eye)[3], const float (&target)[3], const float (&up)[3])
{
    const Vector from{eye[0], eye[1], eye[2]};
    const Vector forward = (Vector{target[0], target[1], target[2]} - from).unit();
    const Vector right = forward.cross({up[0], up[1], up[2]}).unit();
    // Worked out anew, because up need not be at a right angle to forward.
    const Vector above = right.cross(forward);
    return {{right.x, above.x, -forward.x, 0, right.y, above.y, -forward.y, 0, right.z, above.z, -forward.z, 0,
        -right.dot(from), -above.dot(from), forward.dot(from), 1}};
}

Matrix4 Matrix4::translation(float x, float y, float z)
{
    return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}};
}

Matrix4 Matrix4::scaling(float x, float y, float z)
{
    return {{x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}};
}

// The axis may have any length but 0. A positive angle about z turns x towards y.
Matrix4 Matrix4::rotation(float degrees, float x, float y, float z)
{
    const auto [ax, ay, az] = Vector{x, y, z}.unit();
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(angle), s = std::sin(angle), rest = 1 - c;
    return {{ax * ax * rest + c, ay * ax * rest + az * s, az * ax * rest - ay * s, 0, ax * ay * rest - az * s,
        ay * ay * rest + c, az * ay * rest + ax * s, 0, ax * az * rest + ay * s, ay * az * rest - ax * s,
        az * az * rest + c, 0, 0, 0, 0, 1}};
}

Matrix4 Matrix4::from(const Affine& transform)
{
    return {
        {transform.a, transform.b, 0, 0, transform.c, transform.d, 0, 0, 0, 0, 1, 0, transform.tx, transform.ty, 0, 1}};
}

}
