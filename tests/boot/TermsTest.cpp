/*
 * Tries the question about the terms and the eight pages of the web view. The first test refuses,
 * reads the terms and goes on; the second opens each page and checks its title, the calls to the
 * platform and the screen behind the back button.
 */
#include "ccb/CCBSceneManager.h"
#include "engine/core/Values.h"
#include "engine/java/Java.h"
#include "tests/phone/Road.h"

#include <algorithm>

using namespace engine;

// ---- The question

TEST_F(Road, NobodyPlaysWithoutAcceptingTheTerms)
{
    static constexpr char WARNING[] =
        "クオルヴェリンをプレイするには、\n「利用規約」に同意していただく必要\nがあります。";

    for (int times = 0; times < 2; ++times) {
        press("同意しない");
        EXPECT_TRUE(sees(WARNING));
        press("OK");
        EXPECT_FALSE(sees(WARNING));
    }
    press("利用規約を読む");
    EXPECT_EQ("CCBSceneTerms.ccbi", screen());
    press("戻る");
    EXPECT_EQ("CCBSceneAgreement.ccbi", screen());
    EXPECT_TRUE(arrives());
}

// ---- The documents

namespace {

// How often the game has called the platform's side so since the last time.
int countCalls(const std::string& method)
{
    // This takes the calls of all names out of the list, not only those counted, so a second look
    // finds just what came after the first.
    const std::vector<java::Call> calls = java::takeCalls();
    return static_cast<int>(
        std::count_if(calls.begin(), calls.end(), [&](const java::Call& call) { return call.method == method; }));
}

}

TEST_F(Road, EachDocumentLeadsBackToWhereItWasOpened)
{
    constexpr char SHOP[] = "CCBSceneShopGem.ccbi", MENU[] = "CCBSceneEtc.ccbi", BATTLE[] = "CCBScenePuzzle.ccbi";
    // The place in this list is the page number handed to the scene, so the rows must keep the
    // order of the scene's own numbers.
    const struct {
        const char *title, *back;
    } pages[] = {{"コピーライト", MENU}, {"クレジット", MENU}, {"利用規約", MENU}, {"サービス内通貨ガイドライン", SHOP},
        {"特定商取引法に基づく表記", SHOP}, {"サービス内通貨ガイドライン", BATTLE},
        {"特定商取引法に基づく表記", BATTLE}, {"利用規約", "CCBSceneAgreement.ccbi"}};
    for (const char* screen : {SHOP, MENU, BATTLE})
        standIn(screen);
    EXPECT_TRUE(arrives());

    for (int page = 0; page < 8; ++page) {
        const auto& [title, back] = pages[page];
        SCOPED_TRACE(page);
        CCBSceneManager::sharedCCBSceneManager()->openScene(BATTLE);
        frames(2);
        countCalls("");
        CCBSceneManager::sharedCCBSceneManager()->pushScene("CCBSceneWebView.ccbi", {}, Integer::create(page));
        frames(2);
        EXPECT_TRUE(sees(title));
        EXPECT_EQ(1, countCalls("loadHTMLString"));
        leaveAndComeBack();
        frames(5);
        // The return to the game must load the page exactly once more.
        EXPECT_EQ(1, countCalls("loadHTMLString"));
        press("戻る");
        // The page decides where back leads, not the screen below it: page 0 is opened over the
        // battle and still leads to the menu.
        EXPECT_EQ(back, screen());
        EXPECT_EQ(1, countCalls("removeWebView"));
    }
}
