/*
 * Checks rectangles, flat transforms and 4x4 matrices against results worked out by hand. The
 * helpers compare with a tolerance of 0.0001, because turns and divisions leave rounding errors;
 * rectangles are compared exactly. project() does by hand what a vertex goes through, so the
 * matrix tests also fix the storage order and the sense of rotation.
 */
#include "engine/math/Geometry.h"

#include <gtest/gtest.h>

#include <array>

using namespace engine;

namespace {

void expectNear(Point expected, Point actual)
{
    EXPECT_NEAR(expected.x, actual.x, 1e-4);
    EXPECT_NEAR(expected.y, actual.y, 1e-4);
}

// Where the matrix puts a point, after the division by w.
std::array<float, 3> project(const Matrix4& matrix, float x, float y, float z)
{
    // Takes the matrix column by column: m[0] to m[3] belong to x, and the last four, m[12] to
    // m[15], are the shift. The result's w must not be 0.
    std::array<float, 4> out{};
    for (int row = 0; row < 4; ++row)
        out[row] = matrix.m[row] * x + matrix.m[4 + row] * y + matrix.m[8 + row] * z + matrix.m[12 + row];
    return {out[0] / out[3], out[1] / out[3], out[2] / out[3]};
}

void expectNear(std::array<float, 3> expected, std::array<float, 3> actual)
{
    for (int i = 0; i < 3; ++i)
        EXPECT_NEAR(expected[i], actual[i], 1e-4) << "axis " << i;
}

}

TEST(Geometry, TheEdgesBelongToARectangle)
{
    const Rect rect(10, 20, 30, 40);
    for (const Point inside : {Point{10, 20}, Point{40, 60}, Point{25, 40}})
        EXPECT_TRUE(rect.contains(inside));
    for (const Point outside : {Point{9.9f, 20}, Point{40.1f, 60}, Point{25, 19.9f}, Point{25, 60.1f}})
        EXPECT_FALSE(rect.contains(outside));

    // The rectangle ends at x = 40 and y = 60, so 10 by 10 remain of the other; one that starts at
    // x = 41 shares nothing and gives the empty rectangle.
    EXPECT_EQ(Rect(30, 50, 10, 10), rect.intersection({30, 50, 100, 100}));
    EXPECT_EQ(Rect(), rect.intersection({41, 20, 5, 5}));
}

TEST(Geometry, ATransformAppliesItsInnerOneFirstAndCanBeUndone)
{
    const Affine quarterTurn{0, 1, -1, 0, 0, 0}, shift{1, 0, 0, 1, 100, 10};
    // The right-hand factor goes first: (1, 2) turns to (-2, 1), then shifts to (98, 11). The
    // other way round it shifts to (101, 12), then turns to (-12, 101).
    expectNear({98, 11}, (shift * quarterTurn).apply(Point{1, 2}));
    expectNear({-12, 101}, (quarterTurn * shift).apply(Point{1, 2}));

    const Affine uneven{2, 1, -0.5f, 3, 7, -4};
    expectNear({5, 6}, uneven.inverse().apply(uneven.apply(Point{5, 6})));
    // A transform that flattens everything has no inverse; the identity comes back instead of a
    // division by zero.
    EXPECT_EQ(Affine(), (Affine{0, 0, 0, 0, 5, 5}.inverse()));

    // The far corner (10, 20) lands on (-20, 10), and the result is given from its lowest corner
    // with positive sizes.
    EXPECT_EQ(Rect(-20, 0, 20, 10), quarterTurn.apply(Rect(0, 0, 10, 20)));
}

TEST(Geometry, MatricesPutPointsWhereGlExpectsThem)
{
    expectNear({-1, -1, 0}, project(Matrix4::orthographic(0, 320, 0, 480, -1024, 1024), 0, 0, 0));
    expectNear({1, 1, 0}, project(Matrix4::orthographic(0, 320, 0, 480, -1024, 1024), 320, 480, 0));

    // 90 degrees from side to side: at distance 10 the upper edge is 10 above the middle.
    const Matrix4 view =
        Matrix4::perspective(90, 1, 1, 100) * Matrix4::lookAt({160, 240, 10}, {160, 240, 0}, {0, 1, 0});
    const auto edge = project(view, 160, 250, 0);
    EXPECT_NEAR(0, edge[0], 1e-4);
    EXPECT_NEAR(1, edge[1], 1e-4);
    // The eye is at z = 10, so z = 9 lies on the near plane at distance 1 and z = -90 on the far
    // one at 100.
    EXPECT_NEAR(-1, project(view, 160, 240, 9)[2], 1e-4);
    EXPECT_NEAR(1, project(view, 160, 240, -90)[2], 1e-4);

    // Angles are in degrees, and the axis of length 5 shows that it need not have length 1.
    expectNear({0, 1, 0}, project(Matrix4::rotation(90, 0, 0, 5), 1, 0, 0));
    expectNear({0, 0, 1}, project(Matrix4::rotation(90, 1, 0, 0), 0, 1, 0));
    expectNear({1, 0, 0}, project(Matrix4::rotation(90, 0, 1, 0), 0, 0, 1));
    // Scaling comes first: (2, 4, 6), then the shift gives (12, 24, 36).
    expectNear({12, 24, 36}, project(Matrix4::translation(10, 20, 30) * Matrix4::scaling(2, 4, 6), 1, 1, 1));
    // The flat transform acts on x and y alone: (1, 2) turns to (-2, 1) and rises by 10, while z
    // stays 3.
    expectNear({-2, 11, 3}, project(Matrix4::from({0, 1, -1, 0, 0, 10}), 1, 2, 3));
}
