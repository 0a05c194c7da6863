#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// News since the last visit, one dialog after the other: who took the player along as a helper, unread mails, and an
// announcement that is shown once. What is new comes with the home screen's request.
class CCBScenePopUpInformation : public CCBSceneLayer {
public:
    static CCBScenePopUpInformation* create();

    // Parts of the reply
    static void parseHelpCount(const picojson::object& counts);
    static void parseGetNewCount(const picojson::object& counts, int localUnread);
    static void parseAttention(const picojson::object& attention);

    static bool checkHelpUpdate() { return m_nFriendCount > 0 || m_nOtherCount > 0; }
    static bool checkMailUpdate() { return m_nNewMailCount > 0; }
    static bool checkAttentionUpdate() { return !m_attentionTitle.empty() || !m_attentionText.empty(); }
    static bool checkUpdate() { return checkHelpUpdate() || checkMailUpdate() || checkAttentionUpdate(); }

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void completeDialogClose(engine::Object* dialog) override;

    static inline int m_nFriendCount = 0, m_nOtherCount = 0;     // times that friends and others took the player along
    static inline int m_nGetFriendPoint = 0, m_nFriendPoint = 0; // points for that, and all that the player has
    static inline int m_nFriendMailCount = 0, m_nNewMailCount = 0; // friend requests and mails
    static inline std::string m_attentionTitle, m_attentionText;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    struct Notice {
        bool (*isNew)();
        void (CCBScenePopUpInformation::*open)();
    };
    static const Notice NOTICES[];

    void openNext();
    void openHelpCountDialog();
    void openMailCountDialog();
    void openAttentionDialog();
    void openNotice(DialogObj* dialog);
    void changeScene();

    engine::Ref<DialogObj> m_notice; // the open one
    int m_next = 0;
    bool m_bNextOnClose = false;
};
