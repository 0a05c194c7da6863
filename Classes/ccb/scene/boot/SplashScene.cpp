/*
 * Fills the screen with white, centres an emblem on it and hands over to the title scene after a
 * short wait. The timer set in the constructor is what drives it on; no input is read.
 */
#include "ccb/scene/boot/SplashScene.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSceneNames.h"
#include "engine/node/Director.h"
#include "engine/node/Sprite.h"

using namespace engine;

static constexpr float SHOWN = 0.6f, FADE = 0.6f; // seconds

Scene* SplashScene::scene()
{
    Scene* const scene = Scene::create();
    scene->addChild(engine::create<SplashScene>());
    return scene;
}

SplashScene::SplashScene()
{
    const Size size = Director::shared().size();
    setContentSize(size);
    setColor(WHITE);
    setOpacity(255);
    if (Sprite* const emblem = Sprite::create("images/layout/splash.png")) {
        emblem->setPosition(size.width / 2, size.height / 2);
        addChild(emblem);
    }
    // Set outside the test for the emblem, so the title follows even when the image could not be
    // loaded.
    scheduleOnce({this, &SplashScene::showTitle}, SHOWN);
}

void SplashScene::showTitle(float)
{
    const std::string path = CCBSceneManager::getSceneFilePath(SCENE_TITLE);
    if (Scene* const title = CCBSceneManager::sharedCCBSceneManager()->createScene(path, {}, nullptr))
        Director::shared().replace(title, FADE);
}
