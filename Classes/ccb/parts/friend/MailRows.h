#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"

class ThumbnailSprite;

// What the rows of the mailbox share: the picture of who has sent it.
class MailRow : public CCBScenePartsListButton {
public:
    void setThumbnail(ThumbnailSprite* thumbnail);
    ThumbnailSprite* getThumbnail() const; // null when the sender's leader is unknown
    virtual void setButtonsTouchEnabled(bool on);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

    engine::Ref<engine::Node> m_ccbThumbnail, m_ccbMail;
    engine::Ref<engine::Sprite> m_ccbOfficialPanel;
};

// The row of a notice, a letter or a friend request.
class CCBScenePartsButtonMail : public MailRow {
public:
    enum Pressed { ROW = 0, ACCEPT = 1, DENY = 2 };

    static CCBScenePartsButtonMail* create();

    void show(); // the mail that is its user info; after setThumbnail()
    void readMail();
    void setProtectMail(int flag);
    void setButtonsTouchEnabled(bool on) override;

    Pressed m_pressedType = ROW; // what the last report was about

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void initFromButtonType(int type);
    void changeCcbButtonSpriteSAIDOKU() { changeButtonPicture("saidoku"); }
    void changeCcbButtonSpriteJYUSHIN() { changeButtonPicture("jyushin"); }
    void changeButtonPicture(const std::string& name);
    template <Pressed pressed>
    void report(engine::Object* sender, unsigned event);

    engine::Ref<engine::Button> m_ccbButton, m_ccbButtonAccept, m_ccbButtonDeny;
    engine::Ref<engine::TextLabel> m_ccbUserName, m_ccbMessage, m_ccbUserNameRec;
    engine::Ref<engine::BitmapLabel> m_ccbJikan, m_ccbJikanText, m_ccbUserRankRec, m_ccbTime, m_ccbTimeUnit;
    engine::Ref<engine::Sprite> m_ccbFriendPanel;
    engine::Ref<engine::Node> m_ccbRecognition, m_ccbNewNode, m_ccbNewObj;
};

// The row of a gift that has been taken.
class CCBScenePartsButtonMailHistory : public MailRow {
public:
    static CCBScenePartsButtonMailHistory* create();

    void show(const std::string& gift, const std::string& time);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::TextLabel> m_ccbReceiveMat;
    engine::Ref<engine::BitmapLabel> m_ccbReceiveTime;
};
