/*
 * Links a layout's object to its timelines: it becomes their listener first, then runs the entry
 * timeline that createScene() stored as the parent scene's user object. Leaving the stage or being
 * destroyed ends the link.
 */
#include "ccb/CCBSceneHandler.h"

#include "engine/core/Values.h"
#include "engine/node/Scene.h"

using namespace engine;

CCBSceneHandler::~CCBSceneHandler()
{
    releaseAnimationManager();
}

void CCBSceneHandler::setAnimationManager(Timelines* timelines, Node* node)
{
    if (!timelines)
        return;
    m_timelines = timelines;
    timelines->setListener(this);
    startAnimation(node);
}

void CCBSceneHandler::startAnimation(Node* node)
{
    const auto* scene = as<Scene>(node->parent());
    const auto* timeline = scene ? as<String>(scene->userObject()) : nullptr;
    if (timeline && m_timelines)
        m_timelines->run(timeline->text());
}

void CCBSceneHandler::releaseAnimationManager()
{
    if (m_timelines)
        m_timelines->setListener(nullptr);
}
