#pragma once

#include "ccb/CCBSceneHandler.h"
#include "engine/node/Node.h"

// Something of the navigator's that comes in and goes out again with the timelines of its layout. Hidden until it is
// opened; its owner removes it from its parent.
class NaviWindow : public engine::Node, public CCBSceneHandler {
public:
    NaviWindow();

    virtual void open();
    void close();
    bool getOpenFl() const { return m_isOpen; }

    void enter() override;
    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    virtual void hasClosed() = 0; // It may be opened again from here.

private:
    bool m_isOpen = false;
};
