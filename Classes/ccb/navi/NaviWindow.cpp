/*
 * Runs a window through its in and out timelines. close() only starts the way out; when that
 * timeline reports its end, the window is hidden and hasClosed is called.
 */
#include "ccb/navi/NaviWindow.h"

using namespace engine;

NaviWindow::NaviWindow()
{
    setVisible(false);
}

void NaviWindow::bindLayout(LayoutBindings& layout)
{
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void NaviWindow::open()
{
    if (m_isOpen)
        return;
    m_isOpen = true;
    Timelines::of(this)->run(CCB_TIMELINE_SCENEIN);
    setVisible(true);
}

void NaviWindow::close()
{
    if (!m_isOpen)
        return;
    // Cleared at the start of the way out, so open() works again from then on.
    m_isOpen = false;
    Timelines::of(this)->run(CCB_TIMELINE_SCENEOUT);
}

void NaviWindow::enter()
{
    Node::enter();
    setAnimationManager(Timelines::of(this), this);
}

void NaviWindow::exit()
{
    releaseAnimationManager();
    Node::exit();
}

void NaviWindow::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline != CCB_TIMELINE_SCENEOUT)
        return;
    // Hidden before the call, so a window that hasClosed opens again stays visible.
    setVisible(false);
    hasClosed();
}
