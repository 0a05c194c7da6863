/*
 * Connects the draw buttons and banners of the gacha menu to their layouts. Each button class
 * binds its base's nodes first and then adds its own. The banner classes share one bindLayout and
 * differ in the node name that drawButtonName returns.
 */
#include "ccb/parts/gacha/CCBScenePartsGachaLayouts.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonGachaN);
LAYOUT_CLASS(CCBScenePartsButtonGachaStep);
LAYOUT_CLASS_AS(CCBScenePartsGachaLayout, NodeLoader);
LAYOUT_CLASS_AS(CCBScenePartsGachaLayoutN, NodeLoader);
LAYOUT_CLASS_AS(CCBScenePartsGachaLayoutStep, NodeLoader);

// ---- The draw buttons

void CCBScenePartsButtonGachaN::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonMiddle::bindLayout(layout);
    layout.member("_ccbPopUpText", m_ccbPopUpText);
    layout.optional("_ccbPopUp", m_ccbPopUp);
}

void CCBScenePartsButtonGachaN::setPopUpText(std::string_view text)
{
    showText(m_ccbPopUpText, text);
    // An empty text hides the whole balloon, not just its words.
    showNode(m_ccbPopUp, !text.empty());
}

void CCBScenePartsButtonGachaStep::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsButtonGachaN::bindLayout(layout);
    layout.member("_ccbStepNum", m_ccbStepNum);
}

void CCBScenePartsButtonGachaStep::setStepNumString(std::string_view text)
{
    showText(m_ccbStepNum, text);
}

// ---- The banners

void CCBScenePartsGachaLayout::bindLayout(LayoutBindings& layout)
{
    // The member has the type of the base button, so the derived buttons fit too. Code that needs
    // their balloon or counter has to cast.
    layout.member(drawButtonName(), m_ccbDrawButton);
    layout.member("_ccbPartsButtonRaito", m_ccbPartsButtonRaito);
    layout.member("_ccbPartsButtonDetail", m_ccbPartsButtonDetail);
    layout.member("_ccbBannerBgSprite", m_ccbBannerBgSprite);
    layout.member("_ccbBannerSprite", m_ccbBannerSprite);
}

void CCBScenePartsGachaLayout::setBanner(Texture* picture)
{
    if (picture && m_ccbBannerSprite)
        m_ccbBannerSprite->showWhole(picture);
}
