#pragma once

#include "ccb/scene/base/FooterScreen.h"

class DialogItemEditBoxObj;

// Asks a new player for his name, and for a friend's invite code while the server offers those. The stories before the
// second battle follow.
class CCBSceneFirstUserName : public FooterScreen {
public:
    static inline std::string m_userName, m_inviteCode; // what he has typed
    static inline bool m_bGetInviteFlag = false;        // the server has said whether it offers codes
    static inline bool m_bInviteCodeFinish = false;     // and has accepted one

    // The stories that lead to the second battle, for the story screen.
    static void queueStories();

    static CCBSceneFirstUserName* create();
    CCBSceneFirstUserName();
    ~CCBSceneFirstUserName() override;

    void editBoxItemReturn(std::string_view text, std::string_view itemId) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;
    void setInputEnabled(bool on) override;

private:
    static bool asksForCode();

    void createEditDialog();
    void addCodeEntry();
    void openResult(const char* title, const char* text, const char* button, int resultCode = 0);

    void confirm();
    void sendName();
    void sendCode();
    void refuseWords(std::optional<std::string> checkedName);
    void clearRefusedWords();
    void changeScene();

    engine::Ref<DialogObj> m_editDialog;
    engine::Ref<DialogItemEditBoxObj> m_nameBox, m_codeBox;
    std::optional<std::string> m_checkedName; // takes the place of a refused name when the player has read why
};
