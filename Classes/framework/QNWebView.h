#pragma once

#include "engine/core/Object.h"

#include <string>

// Web pages over the game, shown by the platform. Rectangles are device pixels.
class QNWebView : public engine::Object {
public:
    ~QNWebView() override;

    void showWebView(float x, float y, float width, float height, bool withUrl, const std::string& url);
    void loadRequest(const std::string& url, bool flag);
    void loadHTMLString(const std::string& html, const std::string& baseUrl);
    void loadLocalStorage(const std::string& file); // a packaged or downloaded page
    void removeWebView();
    void setVisible(bool visible);
    void setScrollEnabled(bool enabled) {} // for other platforms
};

// Whether the platform shows web pages by itself.
bool isWebViewNative();
