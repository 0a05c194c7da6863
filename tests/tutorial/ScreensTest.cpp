/*
 * Plays single screens of the tutorial against the test's server, with short scripts for the taps
 * and typing. The tests arrange how a call will fail or be answered, run a script, and then look
 * at the screen, its static fields and the calls that watch() has noted. What the name screen
 * keeps in static fields outlives the screen, which the tests rely on when they open it a second
 * time.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/boot/CCBSceneConnection.h"
#include "ccb/scene/boot/CCBSceneFirstUserName.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "desktop/play/Finder.h"
#include "tests/phone/Playing.h"

using Name = CCBSceneFirstUserName;

namespace {

class TutorialScreens : public Playing {
protected:
    // Static fields also outlive a test, so each one starts with an empty name and no invitation.
    TutorialScreens()
    {
        Name::m_userName = Name::m_inviteCode = "";
        Name::m_bGetInviteFlag = Name::m_bInviteCodeFinish = false;
    }
    ~TutorialScreens() override { CCBSceneScenario::m_requests.clear(); }

    // The button counts as usable when the finder can give it a place on the screen.
    static bool canConfirm() { return Script::placeOf(finder::named("OK")).has_value(); }
    int step() const { return screenAs<CCBSceneLayer>()->getTutorialStep(); }
};

}

TEST_F(TutorialScreens, OnlyARefusedNameIsTakenAway)
{
    const auto names = watch("update/namechange");
    ASSERT_TRUE(play("open CCBSceneFirstUserName\n wait 1"));
    EXPECT_FALSE(canConfirm());

    server.fail("update/namechange");
    // The rows build on each other, and sent is the total so far. The failed connection keeps the
    // name and is not counted. An equals sign in the name or the code is stopped before anything
    // is sent, and only the faulty field is emptied. The last name does reach the server, and the
    // part it refuses is cut out, after which OK is gone.
    const struct {
        std::string name, code, nameLeft;
        size_t sent;
        bool canConfirm;
    } tries[] = {
        {"ハル", "", "ハル", 0, true}, // the connection fails
        {"a=b", "", "", 0, false},
        {"ハル", "1=1", "ハル", 0, true},
        {"運営のハル", "", "のハル", 1, false},
    };
    for (const auto& t : tries) {
        SCOPED_TRACE(t.name + " " + t.code);
        ASSERT_TRUE(play("tap edit_box_1\n type " + t.name));
        // An empty code skips the second box, as the left side is then already true.
        ASSERT_TRUE(t.code.empty() || play("tap edit_box_2\n type " + t.code));
        ASSERT_TRUE(play("tap OK\n tap http_errdig_ok\n wait 1"));
        EXPECT_EQ(t.nameLeft, Name::m_userName);
        EXPECT_TRUE(t.nameLeft.empty() || sees(t.nameLeft));
        EXPECT_EQ("", Name::m_inviteCode);
        EXPECT_EQ(t.sent, names->size());
        EXPECT_EQ(t.canConfirm, canConfirm());
    }

    const auto codes = watch("campaign/exect_invite_code");
    ASSERT_TRUE(play("tap edit_box_1\n type ハル\n tap OK\n wait screen CCBSceneScenario\n expect synced"));
    EXPECT_EQ(1u, codes->size()) << "an empty code is sent too";
    ASSERT_TRUE(play("open CCBSceneFirstUserName\n tap OK\n wait screen CCBSceneScenario"));
    // The refused name and the accepted one make two; opening the screen again and confirming the
    // same name adds no third.
    EXPECT_EQ(2u, names->size()) << "nothing has changed";
}

TEST_F(TutorialScreens, AWrongInviteCodeCanBeTriedAgainAndAnAcceptedOneNot)
{
    ASSERT_TRUE(play("open CCBSceneFirstUserName\n tap edit_box_1\n type ハル\n tap edit_box_2\n type 123"));
    ASSERT_TRUE(play("tap OK\n wait text \"エラーコード 62 : 0\"\n tap _firstUserName_inviteError_ok\n wait 1"));
    // Unlike the wrong code before, this refusal shows another dialog, and closing it leads on to
    // the story.
    server.refuse("campaign/exect_invite_code", 60);
    ASSERT_TRUE(play("tap OK\n tap _firstUserName_userdInvite_ok\n wait screen CCBSceneScenario"));

    // An empty object is enough of an answer for the game to take the code as accepted.
    server.answer(
        "campaign/exect_invite_code", [](server::User&, const server::Call&) { return server::JsonObject(); });
    ASSERT_TRUE(
        play("open CCBSceneFirstUserName\n tap OK\n tap _firstUserName_inviteComp_ok\n"
             "wait screen CCBSceneScenario\n open CCBSceneFirstUserName\n wait text すでに入力されています\n wait 1"));
    EXPECT_FALSE(Script::placeOf(finder::named("edit_box_2")));
}

TEST_F(TutorialScreens, TheTutorialEndsOnlyWhenTheServerHasHeardOfIt)
{
    screenAs<CCBSceneLayer>()->setTutorialStep(40);
    CCBSceneManager::sharedCCBSceneManager()->openScene(
        SCENE_CONNECTION, "", CCBSceneConnection::createParameterFromType(CCBSceneConnection::TUTORIAL_END, ""));
    server.fail("update/tutorial");
    // The call fails, so the step has to stay at 40 until closing the error has sent it again with
    // success.
    ASSERT_TRUE(play("tap tutorialend_ok\n wait 2"));
    EXPECT_EQ(40, step());
    ASSERT_TRUE(play("tap http_errdig_ok\n wait screen CCBSceneHome"));
    EXPECT_EQ(90, step());
}

TEST_F(TutorialScreens, TheGateOpensOntoTheBattleOnceItHasClosed)
{
    standIn(SCENE_PUZZLE);
    // The first tap falls into the opening movement, 0.35 seconds in, and must not leave the
    // screen. Only the start button does, two seconds later.
    ASSERT_TRUE(play("open CCBSceneQuestTutorialStory\n wait 0.35\n tap 160 106\n wait 2\n"
                     "expect screen CCBSceneQuestTutorialStory\n tap pressedStart:\n wait screen CCBScenePuzzle"));
}
