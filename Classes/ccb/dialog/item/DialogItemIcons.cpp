/*
 * Arranges icons in rows under a caption and works out the item's size. Every added icon and every
 * change of the row length lays out the whole grid again.
 */
#include "ccb/dialog/item/DialogItemIcons.h"

#include "engine/node/NineSlice.h"

using namespace engine;

static constexpr float CELL = 51, ICON = 50; // an icon and the gap to the next

void DialogItemIcons::initWithNode(Node* parent, std::string id, bool framed, const std::string& caption)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    if (framed) {
        m_frame = createWell();
        addChild(m_frame);
    }
    m_caption = DialogText(this, caption);
    m_caption.setAlign(Align::left);
}

void DialogItemIcons::addIcon(Node* icon, Node* holder)
{
    // The icon may hang under another node than the item, while m_icons keeps it for the grid.
    holder->addChild(icon);
    m_icons.push_back(icon);
    layOut();
}

void DialogItemIcons::setWidthCount(int iconsPerRow)
{
    // Must be at least 1, since layOut() divides by it.
    m_iconsPerRow = iconsPerRow;
    layOut();
}

void DialogItemIcons::layOut()
{
    static constexpr float MARGIN = 10, FRAME = 14;

    if (m_icons.empty())
        return;
    const Size caption = m_caption.size();
    const auto top = static_cast<float>(m_insets.top);
    // Rounds up: with five to a row, 10 icons give 9 / 5 + 1 = 2 rows and 11 give 3.
    const int rows = (static_cast<int>(m_icons.size()) - 1) / m_iconsPerRow + 1;
    const float columns = static_cast<float>(m_iconsPerRow);
    // The last column needs no gap after it, so five columns take 51 * 5 - 1 + 20 = 274 before the
    // insets.
    m_size =
        withInsets({CELL * columns - (CELL - ICON) + 2 * MARGIN, caption.height + CELL * static_cast<float>(rows)});

    m_caption.setPosition({0, m_size.height / 2 - caption.height / 2 - top});
    const Point first{static_cast<float>(m_insets.left) - m_size.width / 2 + MARGIN + ICON / 2,
        m_size.height / 2 - caption.height - 2 * top - ICON / 2};
    for (int index = 0; index < static_cast<int>(m_icons.size()); index++) {
        const auto column = static_cast<float>(index % m_iconsPerRow), row = static_cast<float>(index / m_iconsPerRow);
        m_icons[index]->setPosition(first.x + CELL * column, first.y - CELL * row);
    }

    m_size.width = std::max(m_size.width, caption.width);
    if (!m_frame)
        return;
    // The frame grows after the icons are placed, so they keep their positions.
    m_size = {m_size.width + FRAME, m_size.height + FRAME};
    m_frame->setPreferredSize(m_size);
}
