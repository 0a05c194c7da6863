/*
 * Builds the pages of a pager that can go round, and lights the dots that go with it. With a copy
 * at each end a turn can run on past the last page; leaveCopy() then jumps to the real page, so
 * that the next turn has a neighbour again.
 */
#include "ccb/parts/base/RoundPager.h"

#include "ccb/parts/base/Labels.h"
#include "engine/core/Text.h"

using namespace engine;

RoundPager::RoundPager(int count, Single single, const std::function<Layer*(int index)>& createPage)
    : m_count(count),
      m_goesRound(count > 1 || single == SINGLE_TURNS)
{
    // A count of 3 that goes round makes 5 pages, for the indices 2, 0, 1, 2, 0.
    Pages pages(goesRound() ? count + 2 : count);
    for (int page = 0; page < std::ssize(pages); ++page)
        pages[page] = createPage(indexOf(page));
    initWithLayers(std::move(pages), 0);
    show(0);
}

void RoundPager::turnTo(int index)
{
    if (index != shown())
        moveToPageWithNextPageAction(pageOf(index));
}

void RoundPager::turn(int way)
{
    if (way > 0)
        moveToPageWithNextPageAction(getCurrentScreen() + 1);
    else
        moveToPageWithPreviousPageAction(getCurrentScreen() - 1);
}

void RoundPager::leaveCopy()
{
    // Of those 5, page 4 is a copy of index 0, whose own page is 1.
    if (getCurrentScreen() != pageOf(shown()))
        show(shown());
}

// ---- The dots

void PageDots::bind(LayoutBindings& layout)
{
    layout.member("_ccbSpritePageNode", m_row);
    for (int dot = 0; dot < MOST; ++dot) {
        layout.optional(format("_ccbSpritePageOn%d", dot + 1), m_litDots[dot]);
        layout.optional(format("_ccbSpritePageOff%d", dot + 1), m_dots[dot]);
    }
}

void PageDots::show(int count, int lit)
{
    static constexpr float PITCH = 13;

    // From the middle of the first dot to that of the last: 3 dots give 26.
    m_row->setContentSize({(std::min(count, MOST) - 1) * PITCH, m_row->contentSize().height});
    for (int dot = 0; dot < MOST; ++dot)
        showNode(m_dots[dot], dot < count);
    showOnly(m_litDots, lit);
}
