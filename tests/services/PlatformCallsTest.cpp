/*
 * Checks what the game's wrappers ask of the Java side. The first test runs each wrapper, turns
 * the recorded calls into lines of class, method and arguments, and compares them with a table.
 * The second calls wrappers that have no Java method to answer them and expects plain default
 * values.
 */
#include "common/QNCommon.h"
#include "engine/java/Java.h"
#include "framework/ActivityIndicator.h"
#include "framework/BrowserLauncher.h"
#include "framework/FC.h"
#include "framework/MD5.h"
#include "framework/MailerLauncher.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNWebView.h"
#include "tests/phone/Device.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// What the platform was asked since the last time: "CallLocal.launchUrl http://h".
std::vector<std::string> calls()
{
    // A bool is arithmetic too and would show as 0 or 1; whatever is neither a number nor a string
    // is reduced to the word "bytes".
    const auto write = [](const auto& value) -> std::string {
        using T = std::decay_t<decltype(value)>;
        if constexpr (std::is_arithmetic_v<T>)
            return " " + std::to_string(value);
        else if constexpr (std::is_same_v<T, std::string>)
            return " " + value;
        else
            return " bytes";
    };
    std::vector<std::string> lines;
    // Taking the calls also removes them, so each use reports only what came after the one before.
    for (const java::Call& call : java::takeCalls()) {
        lines.push_back(call.className + "." + call.method);
        for (const java::Value& argument : call.arguments)
            lines.back() += std::visit(write, argument);
    }
    return lines;
}

class PlatformCalls : public OnDevice {};

}

TEST_F(PlatformCalls, NameMethodsAndArguments)
{
    // The page that the local storage case reads; its text must turn up as the first argument.
    roots.put(roots.assets + "terms.html", "<p>");
    // The fractions in the first case show that coordinates are cut, not rounded: 10.7 becomes 10
    // and 300.9 becomes 300. The lambdas capture nothing, which lets them be plain function
    // pointers.
    const struct {
        void (*act)();
        std::vector<std::string> calls;
    } cases[] = {
        {[] { create<QNWebView>()->showWebView(10.7f, 20.2f, 300.9f, 400.5f, false, ""); },
            {"CallLocal.showWebView 10 20 300 400"}},
        {[] { create<QNWebView>()->showWebView(1, 2, 3, 4, true, "u"); },
            {"CallLocal.showWebView 1 2 3 4", "CallLocal.updateURL u 1 2 3 4"}},
        {[] { create<QNWebView>()->loadLocalStorage("terms.html"); },
            {"CallLocal.loadHTMLString <p> file:///android_asset/html/"}},
        {[] { MailerLauncher::launchMailer("to", "about", "text"); }, {"CallLocal.launchMailer to about text"}},
        {[] { launchUrlJNI("u"); }, {"CallLocal.launchUrl u"}},
        {[] { ActivityIndicator::forceStopAnimating(); }, {"CallLocal.stopAnimating"}},
        {[] { FC::fileClean(); }, {"CallLocal.deleteFiles"}},
        {[] { QNCommon::launchViewWithBGM("none.mp4", "bgm"); }, {"CallLocal.openMoviePlayer none.mp4 bgm"}},
        {[] { QNCommon::unlockAchievementSkill("id"); }, {"quorvelline.unlockAchievementSkill id"}},
        {[] { MyStoreHandler::productRequestStart("gem"); }, {"CallLocal.purchaseItem gem uuid"}},
    };
    // The purchase case expects this id as its last argument.
    QNCommon::setUUID("uuid");
    for (const auto& c : cases) {
        c.act();
        EXPECT_EQ(c.calls, calls());
        // Releases the web views the case created. Any calls made on their way out are thrown away
        // next, so they don't count for the following case.
        drainPool();
        calls();
    }
}

TEST_F(PlatformCalls, AnswerNothingWhereTheMethodIsMissing)
{
    EXPECT_FALSE(BrowserLauncher::URLScheme("line://", "text"));
    EXPECT_EQ(0, MyStoreHandler::getNotificationCount());
    EXPECT_EQ("", MyStoreHandler::urlEncode("a"));
    EXPECT_EQ("", QNCommon::getDeviceString());
    // The well-known digest of "abc": this one gives a full answer here.
    EXPECT_EQ("900150983cd24fb0d6963f7d28e17f72", MD5::calc("abc"));
}
