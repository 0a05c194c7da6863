#pragma once

#include "ccb/parts/base/CodeForm.h"
#include "ccb/scene/base/CCBSceneLayer.h"

// Follows every login: does an account move to this device? A transfer that was broken off is finished; a new player
// chooses between a new game and the account of his old device, for which he types its code and password. Everybody
// else goes on at once.
class CCBSceneDataTransfer : public CCBSceneLayer {
public:
    // What a transfer may have to tell, here and where the device's id is renewed.
    static const ScreenNotice CURRENCY_CAUTION, COMPLETE, WRONG_ENTRY;

    static CCBSceneDataTransfer* create();

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void keyBack() override; // does what the form's own back button can, though no save document is loaded
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    enum Box { CODE, PASSWORD };

    // The requests. An error's OK sends the last one again, but for the transfer itself.
    void askFlag();
    void onHttpRequestGetCompleted(QNHttpResponseData& reply);
    void transfer();
    void onHttpRequestExecTransCompleted(QNHttpResponseData& reply);
    void cleanUpTransfer();
    void onHttpRequestDeleteTransCompleted(QNHttpResponseData& reply);
    void settleFlag();
    void onHttpRequestSetCompleted(QNHttpResponseData& reply);

    void pressedNewGame(engine::Object* sender, unsigned event);
    void pressedContinue(engine::Object* sender, unsigned event);
    void pressedTransOK(engine::Object* sender, unsigned event);
    void pressedTransNG(engine::Object* sender, unsigned event);

    void setTouchConformEnabled(bool on);  // the choice
    void setTouchTransferEnabled(bool on); // the form; its OK waits for both texts
    void openNotice(const ScreenNotice& notice);
    void setSceneOut(std::string_view file);

    engine::Ref<engine::Button> m_ccbButtonOK, m_ccbButtonNG;
    engine::Ref<engine::Button> m_ccbButtonTranceOK, m_ccbButtonTranceNG;
    engine::Ref<engine::Node> m_ccbEditNode, m_ccbEditNode2;
    engine::Ref<engine::ColourLayer> m_ccbLayerNGBack;

    CodeForm m_form;
    engine::Ref<DialogObj> m_notice;
    bool m_newGame = false;
    bool m_leaving = false;
};
