#pragma once

#include "ccb/parts/base/CCBScenePartsButtons.h"
#include "engine/input/Layer.h"

// The draw button of offers with many or limited draws, under a balloon that tells of them.
class CCBScenePartsButtonGachaN : public CCBScenePartsButtonMiddle {
public:
    static CCBScenePartsButtonGachaN* create();

    void setButtonString(std::string_view text) { setString(text); }
    void setPopUpText(std::string_view text);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbPopUpText;
    engine::Ref<engine::Node> m_ccbPopUp;
};

// The same with a counter, for the step gacha and the beginners'.
class CCBScenePartsButtonGachaStep : public CCBScenePartsButtonGachaN {
public:
    static CCBScenePartsButtonGachaStep* create();

    void setStepNumString(std::string_view text);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbStepNum;
};

// One offer of the gacha menu: its banner over three buttons. It hangs from its origin. A button that the layout lacks
// is null.
class CCBScenePartsGachaLayout : public engine::Layer, public engine::LayoutBound {
public:
    static CCBScenePartsGachaLayout* create();

    void setBanner(engine::Texture* picture); // null keeps the layout's own
    float getHeight() const { return m_ccbBannerBgSprite ? m_ccbBannerBgSprite->contentSize().height : 0; }
    CCBScenePartsButtonMiddle* getDrawButton() const { return m_ccbDrawButton; }
    CCBScenePartsButtonSmall* getRateButton() const { return m_ccbPartsButtonRaito; }
    CCBScenePartsButtonSmall* getDetailButton() const { return m_ccbPartsButtonDetail; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    virtual const char* drawButtonName() const { return "_ccbPartsButtonMiddle"; }

private:
    engine::Ref<CCBScenePartsButtonMiddle> m_ccbDrawButton;
    engine::Ref<CCBScenePartsButtonSmall> m_ccbPartsButtonRaito, m_ccbPartsButtonDetail;
    engine::Ref<engine::Sprite> m_ccbBannerBgSprite, m_ccbBannerSprite;
};

class CCBScenePartsGachaLayoutN : public CCBScenePartsGachaLayout {
public:
    static CCBScenePartsGachaLayoutN* create();

protected:
    const char* drawButtonName() const override { return "_ccbPartsButtonGachaN"; }
};

class CCBScenePartsGachaLayoutStep : public CCBScenePartsGachaLayout {
public:
    static CCBScenePartsGachaLayoutStep* create();

protected:
    const char* drawButtonName() const override { return "_ccbPartsButtonGachaStep"; }
};
