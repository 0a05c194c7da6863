/*
 * Passes each request for a web page on to the Java class CallLocal. The calls carry no handle for
 * the object, so it is the platform that knows which view is meant.
 */
#include "framework/QNWebView.h"

#include "engine/io/Files.h"
#include "engine/java/Java.h"

using engine::java::callJava;

static constexpr char PAGES_URL[] = "file:///android_asset/html/";

QNWebView::~QNWebView()
{
    removeWebView();
}

void QNWebView::showWebView(float x, float y, float width, float height, bool withUrl, const std::string& url)
{
    // Fractions are cut off: 10.9 becomes 10.
    const int left = static_cast<int>(x), top = static_cast<int>(y);
    const int w = static_cast<int>(width), h = static_cast<int>(height);
    callJava("CallLocal", "showWebView", "(IIII)V", left, top, w, h);
    // Same Java name as in loadRequest; the signature selects the form with a rectangle.
    if (withUrl)
        callJava("CallLocal", "updateURL", "(SIIII)V", url, left, top, w, h);
}

void QNWebView::loadRequest(const std::string& url, bool)
{
    callJava("CallLocal", "updateURL", "(S)V", url);
}

void QNWebView::loadHTMLString(const std::string& html, const std::string& baseUrl)
{
    callJava("CallLocal", "loadHTMLString", "(SS)V", html, baseUrl);
}

void QNWebView::loadLocalStorage(const std::string& file)
{
    // An unreadable file leaves the view as it was. Relative links resolve against PAGES_URL.
    if (const auto html = engine::files::read(file))
        loadHTMLString(*html, PAGES_URL);
}

void QNWebView::removeWebView()
{
    callJava("CallLocal", "removeWebView", "()V");
}

void QNWebView::setVisible(bool visible)
{
    callJava("CallLocal", "setVisibleWebView", "(Z)V", visible);
}

bool isWebViewNative()
{
    return callJava<bool>("CallLocal", "isWebViewNative", "()Z");
}
