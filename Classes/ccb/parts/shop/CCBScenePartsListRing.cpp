/*
 * Turns the offers of RingData into a stacked list of rows. contentMakeData notes for each offer
 * which layout it uses, createAllCell reads those layouts and fills the rows, and stackRows then
 * places them and sets the list's height. The rows are also held in m_rows, through which
 * updateContent reaches them when the rings change.
 */
#include "ccb/parts/shop/CCBScenePartsListRing.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "records/GachaCounterData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListRing);

// By the "type" of a row's content.
enum RowType { HEADER, BANNER, RARE_CARD, COMMON_CARD };
// Indexed by RowType, so both must keep the same order.
static constexpr const char* ROW_LAYOUTS[] = {
    "interface/sceneparts/CCBScenePartsButtonRingHeader.ccbi",
    "interface/sceneparts/CCBScenePartsButtonRingBanner.ccbi",
    "interface/sceneparts/CCBScenePartsButtonRingRareCard.ccbi",
    "interface/sceneparts/CCBScenePartsButtonRingCommonCard.ccbi",
};

void CCBScenePartsListRing::contentMakeData()
{
    static constexpr int VIEW_LARGE = 1;

    for (const RingData::CardData& offer : RingData::cardList)
        addEntry()->set("type", offer.view_type == VIEW_LARGE ? RARE_CARD : COMMON_CARD);
}

void CCBScenePartsListRing::createAllCell()
{
    // This takes away the note as well, which stackRows adds anew each time.
    removeAllChildren();
    m_rows.clear();
    for (int index = 0; index < m_contentCount; ++index) {
        const Dictionary& offer = *content(index);
        auto* const row = as<CCBScenePartsButtonRing>(LayoutReader::readOrEmpty(ROW_LAYOUTS[offer.integer("type")]));
        if (!row)
            continue;
        row->m_ringDelegate = this;
        row->createRingInfo(offer);
        addChild(row, 0, index);
        m_rows.push_back(row);
    }
    stackRows();
    setInitOffset();
}

// From the note at the foot upwards. A row stands with its middle on its place.
void CCBScenePartsListRing::stackRows()
{
    static constexpr float NOTE = 30, BELOW_ROWS = 50, GAP = 10;

    const float middle = parent()->contentSize().width / 2;
    BitmapLabel* const note =
        BitmapLabel::create("R以上のユニット（精霊を除く）を\n売却するとリングを入手できます。", FONT_INK_S);
    note->setAlign(Align::left);
    note->setPosition(middle, NOTE);
    addChild(note);

    float y = BELOW_ROWS;
    for (auto row = m_rows.rbegin(); row != m_rows.rend(); ++row) {
        // With rows 100 high, the lowest spans 50 to 150 with its middle at 100, and the next
        // starts at 160.
        const float height = (*row)->contentSize().height;
        (*row)->setPosition(middle, y + height / 2);
        y += height + GAP;
    }
    setHeight(y);
}

void CCBScenePartsListRing::updateContent()
{
    for (const auto& row : m_rows)
        row->updateRingInfo();
}

void CCBScenePartsListRing::pressedTrade(CCBScenePartsButtonRing* row)
{
    // A touch that scrolls the list must not count as a trade.
    if (m_touchButtonEnabled && m_delegate && !isDragged())
        m_delegate->pressedTrade(row);
}
