/*
 * Shows the icons of the cards given along with a draw and the name of the first, in a popup that
 * two timelines bring in and out. openPop sets m_isOpen and closePop clears it, so closing takes
 * effect once per opening.
 */
#include "ccb/parts/gacha/CCBScenePartsPopGachaGift.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopGachaGift);

void CCBScenePartsPopGachaGift::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbLabelText", m_ccbLabelText);
    layout.member("m_ccbLabelGetWarrior", m_ccbLabelGetWarrior);
    layout.member("m_ccbLabelGetWarrior2", m_ccbLabelGetWarrior2);
    for (size_t i = 0; i < m_ccbNodeIcons.size(); ++i)
        layout.member("m_ccbNodeIcon" + std::to_string(i + 1), m_ccbNodeIcons[i]);
    layout.control("pressedClose:", &CCBScenePartsPopGachaGift::pressedClose);
}

void CCBScenePartsPopGachaGift::openPop(const std::vector<GachaCharacterData>& cards)
{
    m_isOpen = true;
    for (size_t i = 0; i < std::min(cards.size(), m_ccbNodeIcons.size()); ++i) {
        const std::string icon = cardPicture(cards[i].serialid, "icon");
        if (m_ccbNodeIcons[i])
            m_ccbNodeIcons[i]->addChild(QNCommon::createSprite(icon, "images/layout/dummy_default.png"));
    }
    if (!cards.empty())
        setWarriorName(cards.front().serialid);
    Timelines::of(this)->run("ScenePopIn");
}

void CCBScenePartsPopGachaGift::setWarriorName(const std::string& serialId)
{
    MasterCharacterData card;
    if (!master().getCharacterData(serialId, &card))
        return;
    for (TextLabel* const label : {m_ccbLabelGetWarrior.get(), m_ccbLabelGetWarrior2.get()}) {
        if (label)
            label->setText(cardTitle(card));
    }
}

void CCBScenePartsPopGachaGift::closePop()
{
    // Clears the flag and tests its old value in one step, so a second call neither plays the
    // sound nor runs the timeline again.
    if (!std::exchange(m_isOpen, false))
        return;
    playSe(SE_TAP);
    Timelines::of(this)->run("ScenePopOut");
}

void CCBScenePartsPopGachaGift::pressedClose(Object*, unsigned)
{
    // The delegate is told while getIsOpen still returns true. If it calls closePop itself, the
    // call below does nothing.
    if (m_isOpen && m_delegate)
        m_delegate->pressedDialogButtonName("closePop");
    closePop();
}
