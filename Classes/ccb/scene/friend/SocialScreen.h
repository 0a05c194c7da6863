#pragma once

#include "MailView/android/QNMailView.h"
#include "ccb/dialog/DialogSettings.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/scene/base/CCBSceneButtonList.h"

// What a screen of friends and mail tells or asks.
struct SocialDialog {
    std::string title; // may be empty
    std::vector<std::string> texts;
    std::vector<DialogBtnSeting> buttons = {};
    engine::Align align = engine::Align::centre;

    static std::vector<DialogBtnSeting> ok(const char* name);
    static std::vector<DialogBtnSeting> yesOrNo(const char* yes, const char* no);
};

// The base of the screens behind the friends menu: their dialogs, their list where they have one, the way to another
// player's leader, and letters.
class SocialScreen : public CCBSceneButtonList, public engine::ScrollViewListener, public QNMailViewDelegater {
public:
    static const char* menuScene(); // with or without the invitation

    void pressedBack(engine::Object* sender, unsigned event) override;
    void mailViewPressedSend(std::string text) override;
    void mailViewPressedCancel(int reason) override;

protected:
    explicit SocialScreen(const char* marquee);

    void bindLayout(engine::LayoutBindings& layout) override;
    void bindList(engine::LayoutBindings& layout, const char* scrollView = "m_ccbScrollView");
    void setInputEnabled(bool on) override;
    void onExit() override;
    virtual const char* backScene() { return menuScene(); }

    // Dialogs. The back key presses the button that is named with one.
    DialogObj* createDialog(const SocialDialog& content);
    DialogObj* createPlayerQuestion(const SocialDialog& content, const engine::Dictionary& player);
    void open(DialogObj* dialog, std::string backButton = {});
    void tell(const SocialDialog& content); // back is its last button
    void showEmptyNotice(const std::string& title, const std::string& text, engine::Colour colour);
    void hideEmptyNotice();

    static picojson::object bodyAbout(const std::string& userId); // of the requests that name one player
    // For ScreenRequest::givesUp: what the server has refused is not asked again. What may have arrived is.
    static bool isRefusal(int resultCode) { return resultCode > 1; }
    std::function<bool(int)> leaveFor(const char* scene); // whatever has failed
    bool needsNewAssets(QNHttpResponseData& reply);       // then the player has been told

    void showLeaderOf(const engine::Dictionary& player);
    void writeLetter(const engine::Dictionary& player);
    virtual void onLetterSent() {}

    void scrollViewDidScroll(engine::ScrollView* list) override;

    engine::Ref<CCBScenePartsListScrollView> m_ccbList;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;

private:
    engine::Ref<engine::Node> m_ccbDialog;
    engine::Ref<DialogObj> m_emptyNotice;
    std::string m_backButton;
    std::string m_addressee; // while the form is open
};
