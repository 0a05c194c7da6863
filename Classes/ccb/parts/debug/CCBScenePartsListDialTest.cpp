/*
 * Shows a column of rows that bends along a circle, with the row under a fixed cursor enlarged.
 * Each frame myUpdate turns the list's own y, which is 0 or below, into the selected row, spreads
 * the others around it and then shifts each row sideways onto the circle. The sideways step reads
 * the vertical shift just set, so checkCursor has to run before updateOffset. Taps and
 * fitScrollView only start a scroll to a whole row; the selection follows from the movement.
 */
#include "ccb/parts/debug/CCBScenePartsListDialTest.h"

#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "engine/core/Text.h"

#include <cmath>

using namespace engine;
using Dial = CCBScenePartsListDialTest;

LAYOUT_CLASS(CCBScenePartsButtonDial);
LAYOUT_CLASS(CCBScenePartsListDialTest);

// Row 0 stands at CURSOR_Y, so it is under the cursor while the list is at y 0. Each further row
// needs the list to go down by one PITCH.
static constexpr int ROWS = 10, PITCH = 32, CURSOR_Y = 60;

// ---- A row

void CCBScenePartsButtonDial::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbUserName", m_ccbUserName);
    layout.member("m_ccbOffsetNode", m_ccbOffsetNode);
    layout.member("m_ccbButtonSmall", m_ccbButtonSmall);
    layout.member("m_ccbButtonBig", m_ccbButtonBig);
    layout.control("pressedButton:", &CCBScenePartsButtonDial::pressedButton);
}

// The flag is kept besides the buttons' visibility because pressedListButton asks for it, to
// ignore a tap on the selected row.
void CCBScenePartsButtonDial::setSelect(bool selected)
{
    m_isSelected = selected;
    m_ccbButtonSmall->setVisible(!selected);
    m_ccbButtonBig->setVisible(selected);
}

// ---- Building the list

// Blank helpers, such as a list of them would hold.
void Dial::contentMakeData()
{
    for (int index = 0; index < ROWS; ++index) {
        Dictionary* const leader = Dictionary::create();
        leader->set("serialid", "CH000000");
        for (const char* key : {"lv", "skill_lv", "exp", "hpPlus", "atkPlus", "healPlus", "favorite"})
            leader->set(key, 0);
        Dictionary* const row = Dictionary::create();
        row->set("index", index);
        row->set("friend", 0);
        row->set("name", "Name");
        row->set("region", 0);
        row->set("leader", leader);
        m_contentArray->append(row);
    }
}

void Dial::reloadContentSize()
{
    static constexpr float MARGINS = 188;

    // Ten rows give 10 * 32 + 188 = 508.
    setContentSize({contentSize().width, m_contentCount * PITCH + MARGINS});
}

void Dial::createAllCell()
{
    // The rows leave the node and the vector together; otherwise checkCursor would go on moving
    // rows that are no longer shown.
    removeAllChildren();
    m_cells.clear();
    for (int index = 0; index < m_contentCount; ++index) {
        auto* const cell =
            as<CCBScenePartsButtonDial>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonDial.ccbi"));
        // A layout that fails to load ends the list early. The loops over rows therefore go by
        // m_cells and not by m_contentCount.
        if (!cell)
            return;
        const int y = CURSOR_Y + PITCH * index;
        // Rows stay hidden until menuSceneInAnimetion shows them one by one.
        cell->setVisible(false);
        cell->setY(y);
        cell->setDelegate(this);
        cell->setUserInfo(m_contentArray->at<Dictionary>(index));
        cell->m_ccbUserName->setText(format("[%d] y:%d", index, y));
        // The index given here is the one by which the scene-in and scene-out methods find the row
        // again.
        addChild(cell, 0, index);
        m_cells.push_back(cell);
    }
}

void Dial::menuSceneInAnimetion(Node*, Object* element)
{
    if (auto* const cell = child<CCBScenePartsButtonDial>(as<Dictionary>(element)->integer("index"))) {
        cell->runAnimationsForSequenceNamed(CCB_TIMELINE_SCENEIN);
        cell->setVisible(true);
    }
}

void Dial::menuSceneOutAnimetion(Node*, Object* element)
{
    if (auto* const cell = child<CCBScenePartsButtonDial>(as<Dictionary>(element)->integer("index")))
        cell->runAnimationsForSequenceNamed(CCB_TIMELINE_SCENEOUT);
}

// ---- The cursor

static int rowAt(float offset) // 0 and below, as the offsets are
{
    // The cast cuts towards zero, so taking off half a pitch first rounds to the nearest row. An
    // offset of -40 gives -56 / 32 = -1.75 and so -1, while -50 gives -66 / 32 and so -2.
    return static_cast<int>((offset - PITCH / 2) / PITCH);
}

void Dial::myUpdate()
{
    if (!m_scrollView)
        return;
    checkCursor();
    updateOffset();
}

void Dial::checkCursor()
{
    static constexpr float ROOM = 14; // that the others make for the selected row

    const int selected = std::abs(rowAt(y()));
    for (int index = 0; index < std::ssize(m_cells); ++index) {
        m_cells[index]->setSelect(index == selected);
        // Rows are counted from the bottom: those before the selected one move down by 14 and
        // those after it move up.
        m_cells[index]->m_ccbOffsetNode->setY(index < selected ? -ROOM : index > selected ? ROOM : 0);
    }
}

void Dial::fitScrollView(float offset)
{
    static constexpr float SPEED = 100, LONGEST = 0.3f; // points a second; seconds

    // The target is a whole number of pitches. The time grows with the distance up to a limit: 16
    // points take 0.16 seconds, but 40 would take 0.4 and are cut to 0.3. A list already in place
    // starts no scroll.
    const float target = rowAt(offset) * PITCH;
    if (target != y())
        m_scrollView->setOffset({0, target}, std::min(std::abs(std::trunc(target - y())) / SPEED, LONGEST));
}

void Dial::pressedListButton(CCBScenePartsListButton* cell)
{
    if (!as<CCBScenePartsListScrollView>(m_scrollView)->getMoveFlag()
        && !as<CCBScenePartsButtonDial>(cell)->getSelect())
        fitScrollView(CURSOR_Y - cell->y());
}

// ---- The arc

void Dial::updateOffset()
{
    static constexpr Point CENTRE{320, -CURSOR_Y};
    static constexpr float RADIUS = 133;

    for (CCBScenePartsButtonDial* const cell : m_cells) {
        // The row's height on the screen, mirrored to negative values like CENTRE. With the list
        // at 0, the selected row 0 has -60, level with the centre, and gets the leftmost x, 320 -
        // 133 = 187.
        const float height = -(cell->y() + cell->m_ccbOffsetNode->y()) - m_scrollView->offset().y;
        float x = CENTRE.x + RADIUS;
        // The two points only give the line its direction, since checkCrclCls takes it as endless.
        // A row that misses the circle keeps the starting x of 453.
        for (const Point meeting : checkCrclCls({-100, height}, {100, height}, CENTRE, RADIUS))
            x = std::min(x, meeting.x);
        cell->m_ccbOffsetNode->setX(x);
    }
}

std::vector<Point> Dial::checkCrclCls(Point p1, Point p2, Point centre, float radius)
{
    // (a, b) is perpendicular to the line and h is its squared length. Keeping that factor in the
    // discriminant puts off the root until it is known that the line meets the circle.
    const float a = p2.y - p1.y, b = p1.x - p2.x, h = a * a + b * b;
    const float distance = a * (centre.x - p1.x) + b * (centre.y - p1.y); // of the centre from the line, times √h
    const float discriminant = h * radius * radius - distance * distance;
    // Points that coincide give no line, and h would be a divisor of zero below. A negative
    // discriminant means that the line passes outside the circle.
    if (h == 0 || discriminant < 0)
        return {};
    const Point foot = centre - Point{a, b} * (distance / h);
    if (discriminant == 0)
        return {foot};
    const Point half = Point{-b, a} * (std::sqrt(discriminant) / h);
    return {foot + half, foot - half};
}
