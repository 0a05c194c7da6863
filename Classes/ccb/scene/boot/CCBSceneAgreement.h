#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/ui/Button.h"

// Asks a new player to accept the terms of use. Every start without an account begins here.
class CCBSceneAgreement : public CCBSceneLayer {
public:
    static CCBSceneAgreement* create();

    void enter() override;
    void setTouchEnabled(bool on) override; // of the buttons
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    void pressedAgreement(engine::Object* sender, unsigned event);
    void pressedOK(engine::Object* sender, unsigned event);
    void pressedNG(engine::Object* sender, unsigned event);
    void openWarning();

    engine::Ref<engine::Button> m_ccbButtonAgreement, m_ccbButtonOK, m_ccbButtonNG;
    engine::Ref<engine::ColourLayer> m_ccbLayerNGBack;
    engine::Ref<DialogObj> m_warning; // that nobody plays without them
};
