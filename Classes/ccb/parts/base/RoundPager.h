#pragma once

#include "engine/layout/LayoutBindings.h"
#include "paged_scroll/PagedScrollLayer.h"

#include <array>
#include <functional>

// Pages that turn on and on: a copy of the last stands before the first, and a copy of the first behind the last. An
// index counts what is shown, a page the copies too.
class RoundPager : public PagedScrollLayer {
public:
    enum Single { SINGLE_STANDS, SINGLE_TURNS }; // what a page does that is the only one

    RoundPager(int count, Single single, const std::function<engine::Layer*(int index)>& createPage);

    bool goesRound() const { return m_goesRound; }
    int indexOf(int page) const { return (page - pageOf(0) + m_count) % m_count; }
    int shown() const { return indexOf(getCurrentScreen()); } // during a move, the one that comes

    void show(int index) { selectPage(pageOf(index)); }
    void turnTo(int index);
    void turn(int way); // 1 or -1
    void leaveCopy();   // for the page that it stands for; its delegate calls this whenever a move has ended

private:
    int pageOf(int index) const { return index + goesRound(); }

    const int m_count;
    const bool m_goesRound;
};

// A dot for each team under its pages; that of the shown one is lit.
class PageDots {
public:
    void bind(engine::LayoutBindings& layout);
    void show(int count, int lit);

private:
    static constexpr int MOST = 10;

    engine::Ref<engine::Node> m_row;
    std::array<engine::Ref<engine::Node>, MOST> m_dots, m_litDots;
};
