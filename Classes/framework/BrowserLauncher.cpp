/*
 * Hands links and app schemes to the Java side, where launchUrlJNI is merely a free function
 * leading to the same launchUrl.
 */
#include "framework/BrowserLauncher.h"

#include "engine/java/Java.h"

void BrowserLauncher::launchUrl(const std::string& url)
{
    engine::java::callJava("CallLocal", "launchUrl", "(S)V", url);
}

bool BrowserLauncher::URLScheme(const std::string& base, const std::string& text)
{
    return engine::java::callJava<bool>("CallLocal", "urlScheme", "(SS)Z", base, text);
}

void launchUrlJNI(const std::string& url)
{
    BrowserLauncher::launchUrl(url);
}
