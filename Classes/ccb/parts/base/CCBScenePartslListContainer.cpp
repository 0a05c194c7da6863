/*
 * Rebuilds a list's rows, plays their timelines and sounds the scrolling. reloadContainer() calls
 * the hooks of the derived list in a fixed order; the callMenuScene methods then walk
 * m_contentArray and reach each row through the "index" of its element.
 */
#include "ccb/parts/base/CCBScenePartslListContainer.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "engine/action/Actions.h"

#include <cmath>

using namespace engine;

// The container must already be a child of its scroll view, which is looked up anew here. The data
// comes first because count and size may depend on it, and the size is set before the view scrolls
// to its beginning.
void CCBScenePartslListContainer::reloadContainer()
{
    if (!m_contentArray)
        m_contentArray = Array::create();
    m_contentArray->clear();
    contentMakeData();
    m_contentCount = getContentCount();
    m_scrollView = as<ScrollView>(parent());
    if (m_scrollView)
        m_lastContentOffset = m_scrollView->offset();
    reloadContentSize();
    setInitOffset();
    createAllCell();
}

void CCBScenePartslListContainer::setInitOffset()
{
    if (m_scrollView)
        m_scrollView->showBeginning();
}

Dictionary* CCBScenePartslListContainer::addEntry(Dictionary* entry)
{
    // The count before appending is the entry's own place, from 0. rowOf() finds a row only if its
    // tag equals this number.
    entry->set("index", m_contentArray->count());
    m_contentArray->append(entry);
    return entry;
}

CCBScenePartsListButton* CCBScenePartslListContainer::rowOf(Object* element) const
{
    const auto* const data = as<Dictionary>(element);
    return data ? child<CCBScenePartsListButton>(data->integer("index")) : nullptr;
}

bool CCBScenePartslListContainer::isDragged() const
{
    const auto* const window = as<CCBScenePartsListScrollView>(parent());
    return window && window->getMoveFlag();
}

// ---- The rows come and go

void CCBScenePartslListContainer::callMenuSceneIdle()
{
    animateRows(AT_ONCE, &CCBScenePartslListContainer::menuSceneIdleAnimetion);
}

void CCBScenePartslListContainer::callMenuSceneIn(int pace)
{
    animateRows(pace, &CCBScenePartslListContainer::menuSceneInAnimetion);
}

void CCBScenePartslListContainer::callMenuSceneOut(int pace)
{
    animateRows(pace, &CCBScenePartslListContainer::menuSceneOutAnimetion);
}

void CCBScenePartslListContainer::menuSceneOutAnimetion(Node*, Object* element)
{
    if (CCBScenePartsListButton* const row = rowOf(element))
        row->runAnimationsForSequenceNamed(CCB_TIMELINE_SCENEOUT);
}

// Staggered rows start 0.03 seconds apart: the first immediately, the eleventh after 0.3. A pace
// other than the two named ones moves nothing.
void CCBScenePartslListContainer::animateRows(int pace, RowAnimation animate)
{
    static constexpr float STEP = 0.03f; // seconds

    std::vector<Action*> steps;
    for (int row = 0; m_contentArray && row < m_contentArray->count(); ++row) {
        if (pace == AT_ONCE)
            (this->*animate)(this, m_contentArray->at(row));
        else if (pace == STAGGERED)
            steps.insert(steps.end(), {call({this, animate}, m_contentArray->at(row)), delay(STEP)});
    }
    if (!steps.empty())
        run(sequence(std::move(steps)));
}

// ---- The sound of scrolling

void CCBScenePartslListContainer::draw()
{
    static constexpr float QUIET = 0.05f; // seconds after each sound

    if (m_scrollView) {
        const Point offset = m_scrollView->offset();
        const bool scrolls = m_scrollView->isTouchMoving() && std::abs(m_lastContentOffset.y - offset.y) > 1;
        // The exchange must stay last: it runs only when a sound is due, and so sets the flag only
        // together with the timer that clears it.
        if (m_isScrollSeEnabled && scrolls && !std::exchange(m_isScrollSePlayed, true)) {
            playSe("se/se_01034");
            scheduleOnce({this, &CCBScenePartslListContainer::playSeSchejule}, QUIET);
        }
        m_lastContentOffset = offset;
    }
    Layer::draw();
}
