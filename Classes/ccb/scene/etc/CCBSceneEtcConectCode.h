#pragma once

#include "ccb/scene/etc/CodeScreen.h"

// The inquiry code: a word of the player's choice, by which the support knows that a user id is his.
class CCBSceneEtcConectCode : public CodeScreen {
public:
    static std::string getUsrIdFormat(std::string id); // "000 001 234"

    static CCBSceneEtcConectCode* create();
    CCBSceneEtcConectCode();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    ScreenNotice completion() const override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbIDText;
};
