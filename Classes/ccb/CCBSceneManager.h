#pragma once

#include "engine/node/Scene.h"

#include <string>
#include <string_view>

// Turns a screen's layout file into the running scene.
class CCBSceneManager {
public:
    static constexpr int ROOT_TAG = 1000; // of the screen's root under its scene

    static CCBSceneManager* sharedCCBSceneManager();
    static void purgeSharedCCBSceneManager();

    static std::string getSceneFilePath(std::string_view name);  // "interface/scene/" + name
    static engine::Node* readCCBFromFile(std::string_view path); // null when missing

    // A full box sends the quest and gacha screens to the box-full screen. Null when the layout is missing; the running
    // screen then stays.
    engine::Scene* createScene(std::string path, std::string timeline, engine::Object* parameter);
    void openSceneByFullPath(
        std::string_view path, std::string_view timeline = {}, engine::Object* parameter = nullptr);
    void pushSceneByFullPath(
        std::string_view path, std::string_view timeline = {}, engine::Object* parameter = nullptr);
    void openScene(std::string_view name, std::string_view timeline = {}, engine::Object* parameter = nullptr);
    void pushScene(std::string_view name, std::string_view timeline = {}, engine::Object* parameter = nullptr);

    engine::Node* getSceneNode() const; // the running scene's root; null on the first screen of a launch

private:
    static CCBSceneManager* m_SharedCCBSceneManager;
};
