#pragma once

#include <string>

// Leaves the game for the device's browser or another app.
class BrowserLauncher {
public:
    static void launchUrl(const std::string& url);
    static bool URLScheme(const std::string& base, const std::string& text); // false when no app knows the scheme
    static bool ableToReviewPage() { return false; }                         // the store's own page, on other platforms
};

void launchUrlJNI(const std::string& url);
