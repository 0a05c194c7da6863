/*
 * Brings a loaded player before the home scene and gives tests the steps from there. goHome opens
 * that scene and waits for the one after it, walkToMypage answers what comes until my page shows,
 * and openMypage goes there directly. change alters the reply to load, so it has to come before
 * goHome.
 */
#include "tests/home/Home.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/scene/home/CCBSceneLoginBonus.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "engine/io/Files.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Sprite.h"
#include "framework/QNSaveDataManager.h"
#include "records/MypageData.h"
#include "tests/support/Documents.h"
#include "tests/support/Find.h"

using namespace engine;

static constexpr char MYPAGE[] = "CCBSceneMypage.ccbi";

Home::Home() : Road(false, false)
{
    // What only a new process has.
    CCBSceneLoginBonus::m_loginBonusData.clear();
    // These records are static and outlive a test, so they are emptied by hand.
    CCBSceneLoginBonusMessage::m_messageList.clear();
    CCBScenePopUpInformation::parseHelpCount({});
    CCBScenePopUpInformation::parseGetNewCount({}, 0);
    CCBScenePopUpInformation::parseAttention({});
    MypageData::characterDataClear();
    EXPECT_TRUE(arrives());
    std::filesystem::remove(
        roots.privateDirectory + CCBSceneManager::getSceneFilePath(HOME)); // Here the real one opens.
    // Drops remembered paths, so that the search does not lead to the removed file.
    files::purgePaths();
}

void Home::goHome()
{
    static constexpr int LONGEST = 80 * 60; // frames; more than the game waits for a reply

    CCBSceneManager::sharedCCBSceneManager()->openScene(HOME, CCB_TIMELINE_SCENEIDLE);
    frames(1);
    // Ends without a failure after 4800 frames, so the caller has to check which screen came.
    for (int i = 0; i < LONGEST && screen() == HOME; ++i)
        frames(1);
}

std::vector<std::string> Home::walkToMypage()
{
    std::vector<std::string> way;
    // At most 200 rounds of a tap and 15 frames. A screen is noted when it differs from the last
    // one noted; if my page does not come, the list ends with another screen.
    for (int i = 0; i < 200 && (way.empty() || way.back() != MYPAGE); ++i) {
        if (way.empty() || way.back() != screen())
            way.push_back(screen());
        const Node* button = findMember<Node>(stage.scene(), "m_ccbExitButton"); // of the quest map
        // A later text wins over an earlier one, and a label over the exit button. With none of
        // them a fixed point is tapped.
        for (const char* text : {"スタート", "スキップ", "いいえ", "OK"}) {
            if (const Node* const label = findText(stage.scene(), text))
                button = label;
        }
        fingers.tap(button ? Fingers::middle(button) : Point{160, 300});
        frames(15);
    }
    return way;
}

void Home::openMypage()
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(MYPAGE, CCB_TIMELINE_SCENEIN);
    frames(45);
    ASSERT_EQ(MYPAGE, screen());
}

void Home::nextDay()
{
    stage.clock().step(24 * 3600);
    frames(1);
}

void Home::change(const std::string& parts)
{
    const picojson::object changes = parsed(parts);
    // Taken from the server's own table and not from an earlier change, so changes do not add up.
    // The lambda keeps copies because it outlives this call.
    const server::Handler usual = server::allCalls().at("load");
    server.answer("load", [=](server::User& user, const server::Call& call) {
        server::JsonObject reply = usual(user, call);
        for (const auto& [key, part] : changes) {
            // A part is replaced whole, not merged, and with null it stays erased.
            reply.erase(key);
            if (!part.is<picojson::null>())
                reply[key] = part;
        }
        return reply;
    });
}

void Home::tap(const std::string& member)
{
    const Node* const node = findMember(stage.scene(), member);
    ASSERT_TRUE(node) << member << " on " << screen();
    fingers.tap(node);
    frames(1);
}

bool Home::shows(const std::string& member, const std::string& picture) const
{
    const Node* const node = findMember(stage.scene(), member);
    const auto* const sprite = as<const Sprite>(node);
    const Sprite* const shown = sprite || !node || !node->childCount() ? sprite : as<Sprite>(node->children().front());
    // Textures are compared by pointer. The test for a texture comes first, or a null one could
    // equal a search that found nothing.
    return shown && shown->texture() && shown->texture() == TextureCache::shared().find(picture);
}
