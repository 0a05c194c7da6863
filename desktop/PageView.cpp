/*
 * Lays a text out as a column of styled labels and scrolls it behind a clipping window. create()
 * builds the background, the clipped sheet and the bar; write() fills the sheet downwards from y 0
 * and measures m_length; scrollBy() then moves sheet and bar together. m_length is at least the
 * page's height, on which the bar's size and the scroll limits rely.
 */
#include "desktop/PageView.h"

#include "engine/input/Layer.h"
#include "engine/node/Label.h"
#include "engine/node/Shapes.h"

#include <algorithm>
#include <sstream>

using namespace engine;

namespace {

constexpr float MARGIN = 14, BAR_WIDTH = 3;
constexpr ColourAlpha PARCHMENT{255, 245, 220, 255}, SHADE{240, 217, 168, 255}, EDGE{205, 161, 95, 255};
constexpr Colour INK{36, 32, 72}, BROWN{140, 72, 16};

enum class Mark { none, rule, band, dot };

// The last one serves for every other kind.
constexpr struct Style {
    char kind;
    // above and below are gaps around the text, which also leave room for its mark: a band reaches
    // 3 beyond the text on both sides, a rule lies 5 under it.
    float size, above, below, indent;
    Colour ink;
    Mark mark;
} STYLES[] = {
    {'1', 17, 0, 10, 0, INK, Mark::rule},
    {'2', 13, 12, 5, 6, INK, Mark::band},
    {'t', 12, 9, 0, 0, BROWN, Mark::none},
    {'*', 11.5f, 3, 0, 14, INK, Mark::dot},
    {'p', 11.5f, 3, 2, 0, INK, Mark::none},
};

Node* addBox(Node* parent, const Rect& area, ColourAlpha colour)
{
    ColourLayer* const box = ColourLayer::create(colour, area.size.width, area.size.height);
    box->setPosition(area.origin);
    parent->addChild(box);
    return box;
}

// `block` is the place of the text, with its indent.
void addMark(Node* sheet, Mark mark, const Rect& block)
{
    const auto [width, height] = block.size;
    if (mark == Mark::rule)
        addBox(sheet, {block.minX(), block.minY() - 5, width, 2}, EDGE);
    else if (mark == Mark::band)
        addBox(sheet, {block.minX(), block.minY() - 3, width, height + 6}, SHADE);
    else if (mark == Mark::dot)
        addBox(sheet, {block.minX() + 4, block.maxY() - 9, 4, 4}, EDGE);
}

}

PageView* PageView::create(const std::string& blocks, Size size)
{
    auto* const page = engine::create<PageView>();
    page->setContentSize(size);
    addBox(page, {{}, size}, PARCHMENT);

    const Point corners[] = {{0, 0}, {size.width, 0}, {size.width, size.height}, {0, size.height}};
    DrawNode* const window = DrawNode::create();
    window->polygon(corners, PARCHMENT);
    ClipNode* const clipper = ClipNode::create(window);
    page->m_sheet = Node::create();
    clipper->addChild(page->m_sheet);
    page->addChild(clipper);
    page->write(blocks);

    // The bar is to the page as the page is to the text: a page 300 high over a text of 600 gets a
    // bar of 150.
    const float barHeight = size.height * size.height / page->m_length;
    page->m_bar = addBox(page, {size.width - 2 * BAR_WIDTH, 0, BAR_WIDTH, barHeight}, EDGE);
    page->m_bar->setVisible(page->m_length > size.height);
    // Puts sheet and bar at the beginning; it moves m_bar, so it comes after that is made.
    page->scrollBy(0);
    return page;
}

void PageView::write(const std::string& blocks)
{
    const float width = contentSize().width - 2 * MARGIN;
    float top = -MARGIN;
    std::istringstream lines(blocks);
    for (std::string line; std::getline(lines, line);) {
        // The search stops before the last style, so an unknown kind gets that of 'p'. So does an
        // empty line, whose line[0] is a zero character.
        const Style& style = *std::ranges::find(std::begin(STYLES), std::end(STYLES) - 1, line[0], &Style::kind);
        line.erase(0, 1);
        TextLabel* const label = TextLabel::create(line, "", style.size, {width - style.indent, 0}, Align::left);
        const float height = label->contentSize().height;
        top -= style.above + height;
        // Before the label, so that a band lies behind its text.
        addMark(m_sheet, style.mark, {MARGIN, top, width, height});
        label->setColor(style.ink);
        label->setAnchor({0, 0});
        label->setPosition(MARGIN + style.indent, top);
        m_sheet->addChild(label);
        top -= style.below;
        m_texts.push_back(line);
    }
    m_length = std::max(MARGIN - top, contentSize().height);
}

void PageView::scrollBy(float up)
{
    const float height = contentSize().height;
    // 0 shows the beginning, m_length - height the end. With 300 of 600 in view the bar goes from
    // y 150 down to 0.
    m_scrolled = std::clamp(m_scrolled + up, 0.0f, m_length - height);
    m_sheet->setY(height + m_scrolled);
    m_bar->setY(height * (1 - (m_scrolled + height) / m_length));
}
