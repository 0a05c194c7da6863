/*
 * Works out one fitted size from the surface and the design, and bases all conversions between
 * points and pixels on it. Nodes copy that size when they are made, so it has to be set before the
 * first one; a later change does not reach them by itself.
 */
#include "ccb/CCBEdgeToEdge.h"

#include "ccb/LayoutClass.h"
#include "engine/draw/View.h"

using namespace engine;

static constexpr Size DESIGN_SIZE{320, 480};

LAYOUT_CLASS(CCBEdgeToEdge);

Size CCBEdgeToEdge::g_DeviceResolutionSize = DESIGN_SIZE;
bool CCBEdgeToEdge::g_bStatusBarVisible = false;

static bool isTallerThan(Size a, Size b)
{
    return a.height / a.width > b.height / b.width;
}

CCBEdgeToEdge::CCBEdgeToEdge()
{
    Node::setContentSize(g_DeviceResolutionSize);
}

void CCBEdgeToEdge::initDeviceResolutionSize()
{
    g_DeviceResolutionSize = calResolutionSize(View::shared().frameSize(), DESIGN_SIZE);
}

void CCBEdgeToEdge::setStatusBarVisible(bool visible)
{
    g_bStatusBarVisible = visible;
    // Starts from the surface again, so repeated calls don't take the bar's height off twice.
    initDeviceResolutionSize();
    if (visible)
        g_DeviceResolutionSize.height -= STATUS_BAR_HEIGHT;
}

Point CCBEdgeToEdge::getEtoEResolutionCenterPostion()
{
    return {g_DeviceResolutionSize.width / 2, g_DeviceResolutionSize.height / 2};
}

Point CCBEdgeToEdge::getEtoEResolutionPostion(int mode, Point point)
{
    // With a fitted height of 480, a y of 100 from the top becomes 380 from below.
    return mode == 1 ? Point{point.x, g_DeviceResolutionSize.height - point.y} : point;
}

float CCBEdgeToEdge::getResolutionScale()
{
    const Size frame = View::shared().frameSize(), fitted = g_DeviceResolutionSize;
    // This picks the smaller of the two ratios, so the whole fitted area stays within the surface.
    return getIsOblongInCalculated() ? frame.height / fitted.height : frame.width / fitted.width;
}

float CCBEdgeToEdge::getResolutionDotFromPoint(float x)
{
    return x * getResolutionScale();
}

Size CCBEdgeToEdge::getDeviceDotSize()
{
    return g_DeviceResolutionSize * getResolutionScale();
}

bool CCBEdgeToEdge::getIsOblongInCalculated()
{
    return isTallerThan(g_DeviceResolutionSize, View::shared().frameSize());
}

Size CCBEdgeToEdge::calResolutionSize(Size frame, Size base)
{
    // A 1080 × 1920 surface is taller than the design and gives 320 × 568.9; 1536 × 2048 is wider
    // and gives 360 × 480.
    if (isTallerThan(frame, base))
        return {base.width, frame.height * base.width / frame.width};
    return {frame.width * base.height / frame.height, base.height};
}

void CCBEdgeToEdge::setPosition(Point)
{
    Node::setPosition(Point{g_DeviceResolutionSize.width / 2, 0});
}

void CCBEdgeToEdge::setContentSize(Size)
{
    Node::setContentSize(g_DeviceResolutionSize);
}
