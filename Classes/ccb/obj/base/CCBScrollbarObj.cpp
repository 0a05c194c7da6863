/*
 * Sizes a bar and its knob to a ScrollView and keeps the knob in step with it. The layout supplies
 * both pieces, init() measures them against the list, and follow() also registers the bar as
 * listener, so that scrolling reaches scrollViewDidScroll().
 */
#include "ccb/obj/base/CCBScrollbarObj.h"

#include "ccb/LayoutClass.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBScrollbarObj);

CCBScrollbarObj* CCBScrollbarObj::createFromFile()
{
    return as<CCBScrollbarObj>(LayoutReader::read("interface/obj/CCBScrollbarObj.ccbi"));
}

CCBScrollbarObj* CCBScrollbarObj::createFromFileWithInit(ScrollView* list)
{
    CCBScrollbarObj* bar = createFromFile();
    if (bar)
        bar->init(list);
    return bar;
}

void CCBScrollbarObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbScrollbar", m_bar);
    layout.member("_ccbKnob", m_knob);
}

void CCBScrollbarObj::init(ScrollView* list)
{
    static constexpr float SCREEN_WIDTH = 320, GAP = 2;

    if (!m_bar || !m_knob)
        return;
    const Size window = list->contentSize();
    const float barWidth = m_bar->preferredSize().width;
    m_viewHeight = window.height;
    m_length = contentSize().height > 0 ? contentSize().height : m_viewHeight;
    m_contentHeight = list->container() ? list->container()->contentSize().height : 0;
    m_topInset = m_bar->insets().top;
    m_bottomInset = m_bar->insets().bottom;
    m_bar->setPreferredSize({barWidth, m_length});
    m_bar->setY(m_length / 2);

    const float shown = m_contentHeight > m_viewHeight ? m_viewHeight / m_contentHeight : 1;
    m_knobLength = trackLength() * shown;
    m_knob->setPreferredSize({m_knob->preferredSize().width, m_knobLength});
    m_bar->setVisible(true);
    m_knob->setVisible(true);
    // Set before the call below, which would otherwise leave the knob where it was.
    m_isReady = true;
    scrollViewDidScroll(list);

    // The bar's right edge meets the list's, but stays 2 points inside the screen: a list ending
    // at 310 gives 310, one ending at 320 gives 318.
    setX(std::min(list->x() + window.width + GAP, SCREEN_WIDTH) - GAP - barWidth / 2);
}

void CCBScrollbarObj::follow(ScrollView* list)
{
    init(list);
    list->setListener(this);
}

void CCBScrollbarObj::scrollViewDidScroll(ScrollView* list)
{
    if (m_isReady)
        m_knob->setY(getKnobPositionY(list));
}

float CCBScrollbarObj::getKnobPositionY(ScrollView* list) const
{
    const float top = calcKnobPositionY(m_viewHeight - m_contentHeight), bottom = calcKnobPositionY(0);
    // When the content fits, both limits are equal and the knob rests.
    return std::clamp(calcKnobPositionY(list->offset().y), bottom, top);
}

// The list's offset is 0 at its end.
float CCBScrollbarObj::calcKnobPositionY(float offsetY) const
{
    const float lowest = m_bottomInset + m_knobLength / 2;
    if (m_viewHeight >= m_contentHeight)
        return lowest;
    // With no insets, a view of 100 and content of 400, the knob is 25 long: offset 0 gives 12.5,
    // offset -300 gives 87.5.
    return lowest - trackLength() * offsetY / m_contentHeight;
}
