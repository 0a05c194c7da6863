#pragma once

#include "engine/node/Node.h"

// Fits the 320 × 480 design to the screen's shape: one side stays, the other grows. A node of this class always covers
// the fitted size; dialogs and modal layers of a screen hang on it.
class CCBEdgeToEdge : public engine::Node {
public:
    static CCBEdgeToEdge* create();
    CCBEdgeToEdge();

    // From the surface's size, without the status-bar correction.
    static void initDeviceResolutionSize();
    static constexpr float STATUS_BAR_HEIGHT = 20; // points that a visible one takes off the height
    static void setStatusBarVisible(bool visible);
    static bool getStatusBarVisible() { return g_bStatusBarVisible; }

    static engine::Size getEtoEResolutionSize() { return g_DeviceResolutionSize; }
    static engine::Size getDeviceResolutionSize() { return g_DeviceResolutionSize; }
    static engine::Point getEtoEResolutionCenterPostion();
    // Mode 1 measures the point from the top; other modes leave it.
    static engine::Point getEtoEResolutionPostion(int mode, engine::Point point);
    static float getResolutionScale(); // pixels per design point
    static float getResolutionDotFromPoint(float x);
    static engine::Size getDeviceDotSize();
    static bool getIsOblongInCalculated();
    static engine::Size calResolutionSize(engine::Size frame, engine::Size base);

    // Both ignore what is asked: the node stands at the middle of the lower edge and covers the fitted size.
    void setPosition(engine::Point position) override;
    void setContentSize(engine::Size size) override;

    static engine::Size g_DeviceResolutionSize;
    static bool g_bStatusBarVisible;
};
