/*
 * Shows the logged messages of a story, one line for each entry of m_log. setLog fills a line and
 * works out its height, and createAllCell adds up those heights to place the lines and size the
 * list. Lines built earlier are kept, and new ones are added after them.
 */
#include "ccb/parts/story/CCBScenePartsListScenarioLog.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "scenario/ScenarioLabelFont.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonScenarioLog);
LAYOUT_CLASS(CCBScenePartsListScenarioLog);

// ---- A line

void CCBScenePartsButtonScenarioLog::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbFontText", m_ccbFontText);
    layout.member("_ccbFontName", m_ccbFontName);
    layout.member("_ccbFontSelect0", m_ccbFontSelect0);
    layout.member("_ccbFontSelect1", m_ccbFontSelect1);
}

void CCBScenePartsButtonScenarioLog::setLog(const ScenarioMessageLog::Log& entry)
{
    static constexpr int ABOVE_ANSWER = 5, AROUND_TEXT = 40;

    if (!m_ccbFontText || !m_ccbFontName || !m_ccbFontSelect0 || !m_ccbFontSelect1)
        return;
    m_ccbFontName->setText(entry.message->speaker);
    // The size must be set before the text, whose height is measured next.
    m_ccbFontText->setFontSize(CCBSceneScenario::getTextSize(entry.size));
    ScenarioLabelFont::showWhole(m_ccbFontText, *entry.message);
    int height = static_cast<int>(m_ccbFontText->contentSize().height);

    for (const auto& [label, answer] :
        {std::pair(m_ccbFontSelect0.get(), entry.choice1), std::pair(m_ccbFontSelect1.get(), entry.choice2)}) {
        label->setVisible(answer != nullptr);
        if (!answer)
            continue;
        ScenarioLabelFont::showWhole(label, *answer);
        // With a text 60 high and answers of 20, they stand at -65 and -90, and m_lineHeight
        // becomes 150. A missing first answer leaves no gap.
        label->setY(static_cast<float>(-height - ABOVE_ANSWER));
        height += ABOVE_ANSWER + static_cast<int>(label->contentSize().height);
    }
    m_lineHeight = height + AROUND_TEXT;
}

// ---- The list

// The lines tell the size of the whole, so it is set last.
void CCBScenePartsListScenarioLog::createAllCell()
{
    using Line = CCBScenePartsButtonScenarioLog;
    static constexpr int GAP = 10;

    // Starts after the lines that exist, so the children must be lines tagged 0, 1, 2 and so on.
    for (int i = childCount(); i < m_contentCount; ++i) {
        auto* const line =
            as<Line>(CCBSceneManager::readCCBFromFile("interface/sceneparts/CCBScenePartsButtonScenarioLog.ccbi"));
        if (!line)
            break;
        line->setLog(m_log->get(i));
        addChild(line, 0, i);
    }
    int height = 0;
    // Goes from the last line upwards, as a line hangs down from its position. Lines of 150 and
    // 100 stand at 270 and 110, in a list 280 high.
    for (int i = childCount() - 1; i >= 0; --i) {
        height += child<Line>(i)->getLineHeight() + GAP;
        child(i)->setY(static_cast<float>(height));
    }
    setContentSize({contentSize().width, static_cast<float>(height + GAP)});
    setInitOffset();
}
