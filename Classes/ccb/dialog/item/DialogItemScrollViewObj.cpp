/*
 * Shows a text as a stack of labels inside a scrolling window, with a frame around it and a scroll
 * bar if its layout loads. initWithNode splits the text into labels and then stacks them. A new
 * font size changes their heights, so they are stacked again and the view returns to the
 * beginning; colour and alignment need no new stacking.
 */
#include "ccb/dialog/item/DialogItemScrollViewObj.h"

#include "ccb/CCBFontNames.h"
#include "ccb/obj/base/CCBScrollbarObj.h"

#include <sstream>

using namespace engine;

void DialogItemScrollViewObj::initWithNode(Node* parent, std::string id, Size window, const std::string& text)
{
    static constexpr float ROOM = 20; // between the window and the frame, both sides together

    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_frame = createWell();
    m_frame->setPreferredSize({window.width + ROOM, window.height + ROOM});
    addChild(m_frame);

    m_view = ScrollView::create(window, Layer::create());
    m_view->setDirection(ScrollView::Direction::vertical);
    m_view->setPosition(-window.width / 2, -window.height / 2);
    addChild(m_view);

    m_scrollbar = CCBScrollbarObj::createFromFile();
    if (m_scrollbar) {
        m_scrollbar->setY(m_view->y());
        addChild(m_scrollbar);
    }
    addParts(text);
    stackParts();
}

// As few labels as possible, but none taller than the textures of old phones.
void DialogItemScrollViewObj::addParts(const std::string& text)
{
    static constexpr float TALLEST = 1024, BAR_ROOM = 10;

    const Size box{m_view->contentSize().width - BAR_ROOM, 0};
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        // Tries the line in the last label and measures it. With a label of 1000 and a result of
        // 1015 it stays; with 1030 the old text is put back and the line begins a new label.
        if (!m_parts.empty()) {
            TextLabel* part = m_parts.back();
            const std::string before = part->text();
            part->setText(before + "\n" + line);
            if (part->contentSize().height <= TALLEST)
                continue;
            part->setText(before);
        }
        m_parts.push_back(TextLabel::create(line, FONT_TEXT, 12, box, Align::left));
        m_parts.back()->setAnchor({0, 1});
        m_view->container()->addChild(m_parts.back());
    }
}

void DialogItemScrollViewObj::stackParts()
{
    float height = 0;
    for (const Ref<TextLabel>& part : m_parts)
        height += part->contentSize().height;
    // Positions count upwards from the bottom, so the first label hangs from the full height.
    // Parts of 1000 and 300 get their tops at 1300 and 300.
    m_view->container()->setContentSize({m_view->contentSize().width, height});
    for (const Ref<TextLabel>& part : m_parts) {
        part->setPosition(0, height);
        height -= part->contentSize().height;
    }
    m_view->showBeginning();
    if (m_scrollbar)
        m_scrollbar->follow(m_view);
}

void DialogItemScrollViewObj::setFontSize(int size)
{
    // Lines stay in the labels they were given to at the start.
    for (const Ref<TextLabel>& part : m_parts)
        part->setFontSize(static_cast<float>(size));
    stackParts();
}

void DialogItemScrollViewObj::setFontColor(Colour colour)
{
    for (const Ref<TextLabel>& part : m_parts)
        part->setColor(colour);
}

void DialogItemScrollViewObj::setHorizontalAlignment(Align align)
{
    for (const Ref<TextLabel>& part : m_parts)
        part->setAlign(align);
}
