/*
 * Builds a root node whose content size is the director's size at construction.
 */
#include "engine/node/Scene.h"

#include "engine/node/Director.h"

namespace engine {

Scene* Scene::create()
{
    return engine::create<Scene>();
}

Scene::Scene()
{
    standByCorner();
    setAnchor({0.5f, 0.5f});
    setContentSize(Director::shared().size());
}

}
