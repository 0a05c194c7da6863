/*
 * Plays stories on the game's own scene with taps, and checks what a reader sees. The fixture
 * writes a scenario and its messages into the private folder and queues them; begin has to come
 * after that, since the scene goes home when no story is queued. Nodes are looked up by their
 * layout names below the running scene, anew at each call. The last test takes its stories from
 * the content instead.
 */
#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/parts/story/CCBScenePartsListScenarioLog.h"
#include "ccb/parts/story/CCBScenePartsScenarioStage.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "engine/io/Files.h"
#include "scenario/ScenarioCsv.h"
#include "scenario/ScenarioLabelFont.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

#include <filesystem>

using namespace engine;

class Stories : public Playing {
protected:
    void queue(const std::string& name, const std::string& commands, const std::string& messages, const char* next)
    {
        roots.put(roots.privateDirectory + "scenario/" + name + "_scenario.csv", commands);
        roots.put(roots.privateDirectory + "scenario/" + name + "_message.csv", messages);
        // The files were written behind the engine's back, so what it knows of paths is purged
        // before it looks for them.
        files::purgePaths();
        ASSERT_TRUE(CCBSceneScenario::setScenario(name, false, next));
    }
    void begin()
    {
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_SCENARIO);
        frames(2);
    }
    template <class T = Node>
    T* member(const char* name)
    {
        return findMember<T>(stage.scene(), name);
    }
    void tap()
    {
        // This takes five frames itself: one for the touch, three for 0.05 s and one for the
        // release.
        fingers.tap({160, 330});
        frames(1);
    }
};

TEST_F(Stories, ATapShowsTheRestAndTheNextTurnsThePageWhateverTheTextsLength)
{
    // Three hard cases: 150 characters, more than getStringLength counts; a text that is only a
    // tag and so has no character; and a message without a speaker.
    queue("s", "16,long,0,2\n17\n16,empty,0,0\n17\n16,told,0,0\n17\n1",
        "long,a," + std::string(150, 'x') + "\nempty,b,[color1]\ntold,,x", SCENE_MYPAGE);
    begin();
    frames(30);
    EXPECT_FALSE(member("_ccbPageButton")->isVisible());
    tap();
    frames(15);
    EXPECT_TRUE(member("_ccbPageButton")->isVisible());
    EXPECT_TRUE(sees("a"));
    tap();
    frames(15);
    EXPECT_TRUE(sees("b"));
    EXPECT_TRUE(member("_ccbNamePlate")->isVisible());
    tap();
    frames(15);
    EXPECT_FALSE(member("_ccbNamePlate")->isVisible()) << "nobody speaks";
    tap();
    EXPECT_TRUE(reaches(SCENE_MYPAGE));
}

TEST_F(Stories, AChoiceLeadsToItsLabelAndStandsInTheBacklog)
{
    queue("s", "20,q,a,x,b,y\n18,x\n16,a,0,0\n17\n18,y\n16,b,0,0\n17\n1",
        "q,asks,Q\na,first,A\nb,second,wide wide wide wide wide wide", SCENE_MYPAGE);
    begin();
    frames(30);
    EXPECT_FALSE(member("_ccbSelectNode")->isVisible());
    frames(20);
    // The short answer is widened to the long one, so both have to end at the same x.
    const auto rightEnd = [&](const char* answer) { return findMember(member(answer), "_ccbButtonRight")->x(); };
    EXPECT_GT(rightEnd("_ccbSelect0"), 67);
    EXPECT_EQ(rightEnd("_ccbSelect0"), rightEnd("_ccbSelect1"));

    ASSERT_TRUE(play("tap _ccbSelect1\n wait text second\n tap _ccbLogButton\n wait text asks"));
    const Node* const lines = member<ScrollView>("m_ccbScrollView")->container();
    // The question with its answers is one line and the chosen message the other; the message
    // "first" was passed over and is missing.
    ASSERT_EQ(2, lines->childCount());
    EXPECT_GT(lines->child<CCBScenePartsButtonScenarioLog>(0)->getLineHeight(),
        lines->child<CCBScenePartsButtonScenarioLog>(1)->getLineHeight() + 30);
    EXPECT_GT(lines->child(0)->y(), lines->child(1)->y());
    // On the page itself these taps would finish the story and open SCENE_MYPAGE.
    for (int i = 0; i < 3; ++i)
        tap();
    EXPECT_EQ(SCENE_SCENARIO, screen()) << "taps on the backlog turn no page";
}

TEST_F(Stories, FollowEachOtherAndCanBeSkippedAndWithoutOneThePlayerGoesHome)
{
    EXPECT_FALSE(CCBSceneScenario::setScenario("unwritten", false, SCENE_MYPAGE));
    // With SCENE_SCENARIO as its next scene, the first story leads to the second in the queue.
    queue("one", "16,a,0,0\n17\n1", "a,first,A", SCENE_SCENARIO);
    queue("two", "16,a,0,0\n17\n1", "a,second,A", SCENE_MYPAGE);
    begin();
    EXPECT_TRUE(play("wait text first\n tap pressedSkipButton:\n wait text second\n tap pressedSkipButton:\n"
                     "wait screen CCBSceneMypage"));
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_SCENARIO);
    EXPECT_TRUE(reaches(SCENE_HOME));
}

TEST_F(Stories, FiguresWalkAndTakeTheLightInTurn)
{
    // The wait of 99 seconds holds the scene open while the test looks at the figures.
    queue("s", "9,0,2\n10,0,4\n11,0\n10,0,4\n11,0\n10,1,1\n14,0,3\n2,1\n15,1\n2,99\n1", "", SCENE_MYPAGE);
    begin();
    const auto* const first = member<CCBScenePartsScenarioCharacter>("_ccbPartsScenarioCharacter0");
    const auto* const second = member<CCBScenePartsScenarioCharacter>("_ccbPartsScenarioCharacter1");
    const auto* const picture = findMember<ScenarioCharacterSprite>(first, "m_ccbCharacter");
    EXPECT_EQ(76, first->x());
    frames(70);
    EXPECT_EQ(-76, first->x());
    // The walk from 76 to -76 ends in the figure's own place; the picture inside it is back at 0.
    EXPECT_EQ(0, picture->x());
    EXPECT_EQ(255, picture->corners().front().r);
    EXPECT_EQ(0, picture->corners().back().r);
    frames(90);
    // The figure that is not active stands in half light, 128 of 255, and behind the other.
    EXPECT_EQ(128, first->getCharaColor().r);
    EXPECT_EQ(255, second->getCharaColor().r);
    EXPECT_GT(second->z(), first->z());
}

TEST_F(Stories, TheTypewriterDrawsEachCharacterOnceInItsColour)
{
    const Ref<TextLabel> label = TextLabel::create("", FONT_TEXT, 15);
    const Ref<ScenarioLabelFont> typewriter =
        ScenarioLabelFont::create(label, ScenarioMessageManager::parseMessage("■\n[color1]■■", ""), {20, 128});
    typewriter->setLineSpacing(7);
    const int line = ScenarioLabelFont::createImage(label, "■")->height();
    // The canvas has two pixels a point, so 20 points make rows of 40 pixels with four bytes each.
    // Column 15 lies inside the first square of its line.
    const auto red = [&](int y) { return typewriter->canvas()->pixels()[(y * 40 + 15) * 4]; };

    EXPECT_TRUE(typewriter->showString(1));
    EXPECT_FALSE(typewriter->showString(1));
    EXPECT_EQ(255, red(line / 2));
    // The second line begins below the first and its spacing, 7 points or 14 pixels.
    EXPECT_EQ(0, red(line + 14 + line / 2));
    EXPECT_TRUE(typewriter->showString(99)); // the last one passes the edge
    EXPECT_EQ(27, red(line + 14 + line / 2));
    EXPECT_EQ(nullptr, ScenarioLabelFont::create(label, {}));
}

// The reader taps, and takes the first answer.
TEST_F(Stories, OfTheWorldAllEndAndBetweenThemUseEveryCommand)
{
    std::set<size_t> used;
    for (const auto& source : std::filesystem::directory_iterator("content/stories")) {
        if (source.path().extension() != ".story")
            continue;
        const std::string name = source.path().stem(),
                          commands = files::read("scenario/" + name + "_scenario.csv").value();
        ScenarioCsv csv(commands);
        ScenarioCommand story;
        story.compile(csv);
        // A command takes at least one byte, so as many calls as the file has bytes reach them
        // all; each call moves on by one.
        for (size_t i = 0; i < commands.size(); ++i)
            used.insert(story.getCommand().index());

        ASSERT_TRUE(CCBSceneScenario::setScenario(name, false, SCENE_MYPAGE));
        begin();
        // The limit makes a story that does not end fail the test instead of hanging it.
        for (int taps = 0; taps < 400 && screen() == SCENE_SCENARIO; ++taps) {
            // A tap at the first answer's place also turns pages, so one kind of tap serves for
            // both.
            fingers.tap(Fingers::middle(member("_ccbSelect0")));
            frames(12);
        }
        EXPECT_EQ(SCENE_MYPAGE, screen()) << name;
    }
    // A new alternative in Command fails here until a story uses it.
    EXPECT_EQ(std::variant_size_v<ScenarioCommand::Command>, used.size());
}
