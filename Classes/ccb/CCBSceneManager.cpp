/*
 * Turns a screen's name or path into a scene and makes it the running one. Opening and pushing
 * both go through createScene(), which may first swap the wanted screen for the box-full one, then
 * reads the layout and wraps its root in a scene with the entry timeline and parameter. They
 * differ only in whether the director replaces the running scene or puts the new one on top.
 */
#include "ccb/CCBSceneManager.h"

#include "ccb/CCBSceneNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "engine/core/Values.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Director.h"
#include "framework/QNSaveDataManager.h"
#include "save/StoredPlayer.h"

using namespace engine;

// Screens that a full box closes. The quest map stays open at exactly a full box; a gacha draw needs a free place.
struct BoxRule {
    const char* screen;
    int places; // that must be free
    int notice; // what the box-full screen says
};
static constexpr BoxRule BOX_RULES[] = {
    {SCENE_QUEST, 0, 1},
    {SCENE_GACHA, 1, 2},
    {SCENE_GACHA_FRIEND, 1, 2},
    {SCENE_GACHA_RARE_WARRIOR, 1, 2},
    {SCENE_GACHA_TICKET, 1, 3},
};

CCBSceneManager* CCBSceneManager::m_SharedCCBSceneManager = nullptr;

// The rule that keeps the player out of this screen now, or null.
static const BoxRule* brokenRule(std::string_view path)
{
    for (const BoxRule& rule : BOX_RULES) {
        // Compared as full paths, so the rules hold for callers that pass a path as well as for
        // those that pass a name.
        if (path != CCBSceneManager::getSceneFilePath(rule.screen))
            continue;
        QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
        // With 50 places and 50 taken, the quest map opens, as 50 + 0 is not above 50, but a gacha
        // stays closed, as 50 + 1 is. With 49 taken both open.
        return save->getInventoryTotalNum() + rule.places > storedPlayer().boxMax ? &rule : nullptr;
    }
    return nullptr;
}

CCBSceneManager* CCBSceneManager::sharedCCBSceneManager()
{
    if (!m_SharedCCBSceneManager)
        m_SharedCCBSceneManager = new CCBSceneManager;
    return m_SharedCCBSceneManager;
}

void CCBSceneManager::purgeSharedCCBSceneManager()
{
    delete m_SharedCCBSceneManager;
    m_SharedCCBSceneManager = nullptr;
}

std::string CCBSceneManager::getSceneFilePath(std::string_view name)
{
    return "interface/scene/" + std::string(name);
}

Node* CCBSceneManager::readCCBFromFile(std::string_view path)
{
    return LayoutReader::read(path);
}

Scene* CCBSceneManager::createScene(std::string path, std::string timeline, Object* parameter)
{
    // Noted now, because the path may be exchanged below.
    const bool toQuestMap = path == getSceneFilePath(SCENE_QUEST);
    if (const BoxRule* rule = brokenRule(path)) {
        // Resets the map's static start state, so it does not linger from the refused visit.
        if (toQuestMap)
            CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::m_nPhaseType = 0;
        // Path, timeline and parameter change together, since the caller's were meant for the
        // refused screen. For the ticket gacha the parameter becomes 3.
        path = getSceneFilePath(SCENE_INVENTORY_OVER);
        timeline = CCB_TIMELINE_SCENEIN;
        parameter = Integer::create(rule->notice);
    } else if (toQuestMap && CCBSceneQuest::m_nStartViewMode == 1 && timeline != "SceneFromFriendHelp"
               && timeline != "SceneFromStory") {
        // View mode 1 enters the map by this timeline, unless the player comes from friend help or
        // a story, which keep their own.
        timeline = "SceneInArea";
    }

    Node* root = readCCBFromFile(path);
    if (!root)
        return nullptr;
    Scene* scene = Scene::create();
    // getSceneNode() finds the root by this tag.
    scene->addChild(root, 0, ROOT_TAG);
    // CCBSceneHandler::startAnimation() reads this from the root's parent, so it must be in place
    // before the scene runs. An empty name starts no timeline.
    if (!timeline.empty())
        scene->setUserObject(String::create(timeline));
    if (auto* screen = as<CCBSceneLayer>(root)) {
        // "interface/scene/X" gives "X". Without a slash rfind() returns npos, and adding 1 wraps
        // to 0, so the whole path is the name.
        screen->setSceneName(path.substr(path.rfind('/') + 1));
        if (parameter)
            screen->setSceneParameter(parameter);
    }
    return scene;
}

void CCBSceneManager::openSceneByFullPath(std::string_view path, std::string_view timeline, Object* parameter)
{
    // If the layout can't be read, the running scene simply stays.
    if (Scene* scene = createScene(std::string(path), std::string(timeline), parameter))
        Director::shared().replace(scene);
}

void CCBSceneManager::pushSceneByFullPath(std::string_view path, std::string_view timeline, Object* parameter)
{
    if (Scene* scene = createScene(std::string(path), std::string(timeline), parameter))
        Director::shared().push(scene);
}

void CCBSceneManager::openScene(std::string_view name, std::string_view timeline, Object* parameter)
{
    openSceneByFullPath(getSceneFilePath(name), timeline, parameter);
}

void CCBSceneManager::pushScene(std::string_view name, std::string_view timeline, Object* parameter)
{
    pushSceneByFullPath(getSceneFilePath(name), timeline, parameter);
}

Node* CCBSceneManager::getSceneNode() const
{
    const Node* scene = Director::shared().runningScene();
    // Null when nothing runs or no child carries the tag.
    return scene ? scene->child(ROOT_TAG) : nullptr;
}
