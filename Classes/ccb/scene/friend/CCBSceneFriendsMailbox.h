#pragma once

#include "ccb/parts/friend/CCBScenePartsListFriendsMailbox.h"
#include "ccb/scene/friend/SocialScreen.h"
#include "records/MailData.h"
#include "save/MailStore.h"

class QuestLightButton;

// The mailbox, in four tabs: notices with their gifts, letters, friend requests, and the history of gifts. Every change
// is made in the store and written; only then do m_MailList, the badges and the rows follow.
class CCBSceneFriendsMailbox : public SocialScreen, public CCBScenePartsListFriendsMailboxDelegate {
public:
    struct MailHistoryData {
        int reward_type = 0;
        std::string reward_id; // of a card or an item
        int reward_count = 0;
        std::string receive_time; // as it is shown
        std::string reward_name;  // of a ticket
    };

    static inline std::vector<MailData> m_MailList;
    static inline std::vector<MailHistoryData> m_mailHistoryDataList;
    static inline bool m_MailLoadFlag = false;         // m_MailList is that of this visit
    static inline bool m_IsTransitionFromHome = false; // set before it opens: its way back leads to my page

    static CCBSceneFriendsMailbox* create();
    CCBSceneFriendsMailbox();
    ~CCBSceneFriendsMailbox() override;

    void pressedDialogCheckBox(std::string_view name, bool on) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;
    const char* backScene() override;
    void onLetterSent() override;

private:
    struct Tab {
        engine::Ref<QuestLightButton> light;
        engine::Ref<engine::Button> button;
        engine::Ref<engine::Node> badge; // none for the history
    };

    // The store and the list
    void loadMails();
    void takeMails(QNHttpResponseData& reply);
    bool save(); // false, and the player has been told, when the file cannot be written
    void followStore();
    void setSceneStart();
    void showTab();
    void minxMailCountCheck();
    template <int type>
    void pressedTab(engine::Object* sender, unsigned event);
    void setMailButtonType(int type);
    void leaveAfterWriteError();

    // Rows
    void pressedListButton(CCBScenePartsListButton* row) override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    CCBScenePartsButtonMail* touchedRow(const ThumbnailSprite* thumbnail, const engine::Touch* touch) const; // or null
    float panelEdge() const;

    // The open mail
    std::string openMailId() const { return m_mail->text("mail_id"); }
    void openMail(CCBScenePartsButtonMail& row);
    bool checkExpirationTarmLocalMailData(); // false, and it is deleted, when it has expired
    bool markRead();
    DialogObj* createMailDialog(const std::string& title);
    void openManageLetterDialog(bool wasTakenBefore);
    void openFriendLetterDialog();
    void enableLetterButtons(bool on);
    void endProtecting(float);
    void replyToLetter();
    void askToDelete();
    void deleteOpenMail();
    void openRequestDialog(bool accepts);
    void answerRequest();
    void pressedAllDelete(engine::Object* sender, unsigned event);
    void deleteAllRead();

    // Gifts
    void receiveGift();
    void askToReceiveAll();
    void receiveAll();
    void takeAll(QNHttpResponseData& reply);
    void storeGifts(QNHttpResponseData& reply);
    void tellNoGifts();
    void tellNotReceived();
    void loadHistory();

    engine::Ref<CCBScenePartsListFriendsMailbox> m_list;
    std::map<int, Tab> m_tabs; // by the type of their list
    engine::Ref<engine::Button> m_ccbAllDeleteButton;
    engine::Ref<engine::Node> m_ccbPanelSizeNode;

    MailStore m_store;
    int m_tab = 0;
    engine::Ref<engine::Dictionary> m_mail; // that was opened last
    engine::Ref<DialogObj> m_letterDialog;
    bool m_isProtecting = false;    // the letter's buttons rest for a moment
    bool m_accepts = false;         // the request that the player is asked about
    bool m_moreMailWaits = false;   // on the server
    std::vector<int> m_notReceived; // the limits that kept gifts back, as result codes
};
