#pragma once

#include "MailView/android/QNMailView.h"
#include "ccb/scene/base/CCBSceneButtonList.h"

// The base of the screens behind the friends menu: their dialogs, the way back to the menu, and letters.
class SocialScreen : public CCBSceneButtonList, public QNMailViewDelegater {
public:
    static const char* menuScene(); // with or without the invitation

    void pressedBack(engine::Object* sender, unsigned event) override;
    void mailViewPressedSend(std::string text) override;
    void mailViewPressedCancel(int reason) override;

protected:
    explicit SocialScreen(const char* marquee);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onExit() override;
    virtual const char* backScene() { return menuScene(); }

    // Dialogs
    void askAbout(const engine::Dictionary& player, const ScreenNotice& question); // back is its last button
    void tell(const ScreenNotice& notice);                                         // the same
    void showEmptyNotice(const std::string& title, const std::string& text, engine::Colour colour);
    void hideEmptyNotice();

    static picojson::object bodyAbout(const std::string& userId); // of the requests that name one player

    void writeLetter(const engine::Dictionary& player);
    virtual void onLetterSent() {}

private:
    engine::Ref<engine::Node> m_ccbDialog;
    engine::Ref<DialogObj> m_emptyNotice;
    std::string m_addressee; // while the form is open
};
