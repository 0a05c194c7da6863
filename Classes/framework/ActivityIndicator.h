#pragma once

// The platform's busy indicator.
class ActivityIndicator {
public:
    static void startAnimating();
    static void stopAnimating();
    static void forceStopAnimating();
    static void setPosition(float x, float y) {} // for other platforms
};
