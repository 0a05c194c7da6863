/*
 * Fills a panel with the button's caption and the description of one offer, and passes presses of
 * its button on to the delegate.
 */
#include "ccb/parts/gacha/CCBScenePartsGachaDialog.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/gacha/GachaColumns.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsGachaDialog);

void CCBScenePartsGachaDialog::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonName", m_ccbButtonName);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.control("pressedGacha:", &CCBScenePartsGachaDialog::pressedGacha);
}

void CCBScenePartsGachaDialog::setLayoutData(const std::string& layoutId, std::string_view buttonName)
{
    showText(m_ccbButtonName, buttonName);
    // The rows are built by the container inside the scroll view. Without a view, or with a
    // container of another class, only the caption changes.
    if (auto* const list = m_ccbScrollView ? as<CCBScenePartsListGachaInfo>(m_ccbScrollView->container()) : nullptr) {
        list->createList(layoutId);
        m_ccbScrollView->showBeginning();
    }
}

void CCBScenePartsGachaDialog::pressedGacha(Object*, unsigned event)
{
    if (m_delegate)
        m_delegate->pressedGachaDialog(this, event);
}
