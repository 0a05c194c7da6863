#pragma once

#include "ccb/CCBTimelineNames.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/layout/Timelines.h"

// What every layout-backed class carries: its binding table for the layout reader and the link to its layout's
// timelines, which starts the screen's entry timeline.
class CCBSceneHandler : public engine::LayoutBound, public engine::TimelineListener {
public:
    ~CCBSceneHandler() override;

    // Called on entering the stage. Null is ignored. Runs the entry timeline when the node's parent is a scene that
    // names one.
    void setAnimationManager(engine::Timelines* timelines, engine::Node* node);
    void startAnimation(engine::Node* node);
    engine::Timelines* getAnimationManager() const { return m_timelines; }
    void releaseAnimationManager(); // called on leaving the stage

private:
    engine::Timelines* m_timelines = nullptr; // kept by the layout's root, which leaves the stage before it goes
};
