/*
 * Ties a part's animation manager to its time in the scene.
 */
#include "ccb/parts/base/ScenePart.h"

using namespace engine;

void ScenePart::enter()
{
    Node::enter();
    setAnimationManager(Timelines::of(this), this);
}

void ScenePart::exit()
{
    releaseAnimationManager();
    Node::exit();
}
