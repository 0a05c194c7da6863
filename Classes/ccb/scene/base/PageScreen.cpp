/*
 * Fills the gaps in a page's style and ties its list to the input state of FooterScreen. The
 * constructor does so before bindLayout() runs, which registers the timelines that the style
 * names.
 */
#include "ccb/scene/base/PageScreen.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"

using namespace engine;

PageScreen::PageScreen(Style style) : FooterScreen(std::move(style))
{
    if (!m_style.background)
        m_style.background = BACKGROUND_MENU;
    // Without this an empty list would make the page ready at once, before its entry timeline has
    // ended.
    if (m_style.readyAfter.empty())
        m_style.readyAfter = {CCB_TIMELINE_SCENEIN};
}

PageScreen::~PageScreen() = default;

void PageScreen::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.optional("m_ccbScrollView", m_ccbScrollView);
    layout.optional("m_ccbScrollBar", m_ccbScrollBar);
    for (const std::string& timeline : m_style.readyAfter)
        layout.timeline(timeline);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
    layout.timeline(CCB_TIMELINE_SCENEOUTQUEST);
}

void PageScreen::setInputEnabled(bool on)
{
    FooterScreen::setInputEnabled(on);
    // Lists are optional in the layout, so pages without one pass here with a null reference.
    if (m_ccbScrollView)
        m_ccbScrollView->setTouchEnabled(on);
}

void PageScreen::showScrollBar(bool on)
{
    m_ccbScrollBar->setVisible(on);
    m_ccbScrollBar->follow(m_ccbScrollView);
}

bool PageScreen::isChoice() const
{
    // A scroll view of another class has no move flag to ask; then takesInput() alone decides.
    const auto* const list = as<const CCBScenePartsListScrollView>(m_ccbScrollView.get());
    return takesInput() && !(list && list->getMoveFlag());
}

void PageScreen::pressedDebug(Object*, unsigned)
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_DEBUG);
}
