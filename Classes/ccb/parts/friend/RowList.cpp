/*
 * Places rows of equal height in a scrolling list, slides them in and out, and draws those near
 * the window. Positions count from the top and are turned into heights above the list's lower
 * edge, so the content size must be set before rows are added. Notes are followers: they wait
 * outside and move along with the last row. Taps on leaders pass through to whoever listener()
 * names at that moment.
 */
#include "ccb/parts/friend/RowList.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/obj/card/LabelPlate.h"
#include "engine/action/Actions.h"
#include "engine/layout/Timelines.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

using namespace engine;

static constexpr float MIDDLE = 160, OUTSIDE = 480;

// ---- Building

void RowList::reloadContentSize()
{
    // Ten rows and a margin of 110 make 710 points.
    setHeight(static_cast<float>(ROW_HEIGHT * getContentCount() + m_margin));
}

Point RowList::placeOfRow(int position) const
{
    // In a list 710 high with the default first row, position 0 lies at 624, position 1 at 564.
    // Position getContentCount() is valid too: notes are placed from it.
    return {MIDDLE, contentSize().height - m_firstRow - ROW_HEIGHT * position};
}

void RowList::addRow(CCBScenePartsListButton* row, int index)
{
    row->setVisible(false);
    row->setPosition(placeOfRow(index));
    row->setDelegate(this);
    row->setUserTag(index);
    row->setUserInfo(content(index));
    addChild(row, 1, index);
}

void RowList::addNote(const char* text, float above)
{
    static constexpr int NOTE_TAG = 2000;

    if (getContentCount() == 0)
        return;
    Node* const note = engine::create<Node>();
    BitmapLabel* const label = BitmapLabel::create(text, FONT_WORDS_S);
    note->addChild(label);
    LabelPlate::layUnder(*label);
    addFollower(note, placeOfRow(getContentCount()).y + above, NOTE_TAG);
}

void RowList::addFollower(Node* node, float y, int tag)
{
    node->setPosition(OUTSIDE, y);
    addChild(node, 0, tag);
    m_followers.push_back(node);
}

void RowList::removeRows()
{
    // These are plain pointers to children, so they must go when the children do.
    m_followers.clear();
    removeAllChildren();
}

ThumbnailSprite* RowList::createLeader(CharacterParameter& card, int index)
{
    ThumbnailSprite* const leader = ThumbnailSprite::createWithCharacterParameter(&card);
    if (!leader)
        return nullptr;
    leader->setNewEnabled(false);
    // Tells the listener which entry of the content a tapped icon belongs to.
    leader->setUserData(index);
    leader->setDelegate(this);
    return leader;
}

void RowList::sortRows(std::vector<SortOrderValueButtonList>& orders, int key)
{
    // The comparison takes its key from this global, so it must be set before sorting. Rows are
    // then found by tag and merely moved; tags and user info stay, and each entry needs an
    // existing row.
    g_SortTargetButtonList = key;
    std::ranges::sort(orders, compare);
    for (int position = 0; position < std::ssize(orders); ++position)
        child<Node>(orders[position].tag)->setPosition(placeOfRow(position));
}

// ---- Coming and going

void RowList::menuSceneIdleAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEIDLE, MIDDLE);
}

void RowList::menuSceneInAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEIN, MIDDLE);
}

void RowList::menuSceneOutAnimetion(Node*, Object* element)
{
    runRow(element, CCB_TIMELINE_SCENEOUT, OUTSIDE);
}

void RowList::runRow(Object* element, const char* timeline, float followerX)
{
    CCBScenePartsListButton* const row = rowOf(element);
    if (!row)
        return;
    row->setVisible(true);
    row->runAnimationsForSequenceNamed(timeline);
    // The followers move once, with the row that has the highest tag: of ten rows, the one with
    // tag 9, even if sorting has put it elsewhere.
    if (row->tag() + 1 < getContentCount())
        return;
    for (Node* const follower : m_followers) {
        // Ends a slide still under way, so that two don't pull at once. The duration is that of
        // the timeline started above, which makes note and row arrive together.
        follower->stopActions();
        follower->run(moveTo(Timelines::of(row)->runningDuration(), {followerX, follower->y()}));
    }
}

// A player may have a hundred friends and twice as many mails: only the rows in the window are drawn.
void RowList::visit()
{
    if (!isVisible() || !m_scrollView)
        return;
    updateDrawTransform();
    draw();
    // The list's y turns negative as it is scrolled up, so -y() is the window's lower edge in its
    // coordinates. At y -300 with a window of 400, nodes between 240 and 760 are drawn; the spare
    // row at both ends keeps half-visible ones.
    const float lowest = -y() - ROW_HEIGHT, highest = -y() + m_scrollView->contentSize().height + ROW_HEIGHT;
    for (Node* const node : children()) {
        if (node->y() > lowest && node->y() < highest)
            node->visit();
    }
}

// ---- Touches on a leader

void RowList::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    // Asked anew at each tap, so a list can fall silent without changing its icons.
    if (listener())
        listener()->thumbnailTapEvent(sender, touch);
}

void RowList::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (listener())
        listener()->thumbnailLongTapEvent(sender, touch);
}
