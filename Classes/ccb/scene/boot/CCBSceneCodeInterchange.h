#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// Gives the device a new id when the server asks for one, in front of the loading screen. Nothing opens it yet.
//
// The server takes both ids from the saving of the new one until the device has confirmed the one that it holds, so no
// lost reply locks the player out.
class CCBSceneCodeInterchange : public CCBSceneLayer {
public:
    static CCBSceneCodeInterchange* create();

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    // What the transfer of an account tells too.
    void openInputError();
    void openTransferComplete();
    void openCurrencyCaution();
    void setSceneOut(std::string_view file, bool animate); // only the first call counts

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    void checked(int status);
    void saveNewId();
    void confirmId();
    void openNotice(const ScreenNotice& notice, float aboveMiddle);

    engine::Ref<DialogObj> m_notice;
    bool m_leaving = false;
};
