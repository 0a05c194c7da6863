/*
 * Fills the rows of the mailbox and keeps their look in step with the mail's dictionary. One row
 * class serves notices, letters and friend requests: the type decides which panel shows, and the
 * visible panel decides which buttons can be touched. The owner sets the user info and the
 * thumbnail first and then calls show(), since the read and protected marks are drawn on the
 * thumbnail. Reading or protecting a mail later changes both dictionary and picture. Rows of the
 * history take finished texts instead.
 */
#include "ccb/parts/friend/MailRows.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/friend/MailText.h"
#include "common/QNCommon.h"
#include "save/MailStore.h"
#include "util/CCTime_t.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonMail);
LAYOUT_CLASS(CCBScenePartsButtonMailHistory);

static constexpr int THUMBNAIL_TAG = 1000;

void MailRow::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbThumbnail", m_ccbThumbnail);
    layout.member("_ccbMail", m_ccbMail);
    layout.member("m_ccbOfficialPanel", m_ccbOfficialPanel);
}

// Replaces an earlier picture; null just takes it away. The tag is how getThumbnail() finds it
// again.
void MailRow::setThumbnail(ThumbnailSprite* thumbnail)
{
    m_ccbThumbnail->removeChild(THUMBNAIL_TAG);
    if (thumbnail)
        m_ccbThumbnail->addChild(thumbnail, 0, THUMBNAIL_TAG);
}

ThumbnailSprite* MailRow::getThumbnail() const
{
    return m_ccbThumbnail->child<ThumbnailSprite>(THUMBNAIL_TAG);
}

void MailRow::setButtonsTouchEnabled(bool on)
{
    // A row without a picture has nothing to switch.
    if (ThumbnailSprite* const thumbnail = getThumbnail())
        thumbnail->m_isTapEnabled = thumbnail->m_isLongTapEnabled = on;
}

// ---- A mail

template <CCBScenePartsButtonMail::Pressed pressed>
void CCBScenePartsButtonMail::report(Object* sender, unsigned event)
{
    // Set before the report goes out, so that whoever receives it can ask the row which of its
    // three buttons was pressed.
    m_pressedType = pressed;
    pressedButton(sender, event);
}

void CCBScenePartsButtonMail::bindLayout(LayoutBindings& layout)
{
    MailRow::bindLayout(layout);
    layout.member("_ccbButton", m_ccbButton);
    layout.member("_ccbJikan", m_ccbJikan);
    layout.member("_ccbJikanText", m_ccbJikanText);
    layout.member("_ccbUserName", m_ccbUserName);
    layout.member("_ccbMessage", m_ccbMessage);
    layout.member("m_ccbFriendPanel", m_ccbFriendPanel);
    layout.member("_ccbRecognition", m_ccbRecognition);
    layout.member("_ccbUserRankRec", m_ccbUserRankRec);
    layout.member("_ccbTime", m_ccbTime);
    layout.member("_ccbTimeUnit", m_ccbTimeUnit);
    layout.member("_ccbUserNameRec", m_ccbUserNameRec);
    layout.member("_ccbButtonAccept", m_ccbButtonAccept);
    layout.member("_ccbButtonDeny", m_ccbButtonDeny);
    layout.member("m_ccbNewNode", m_ccbNewNode);
    layout.member("m_ccbNewObj", m_ccbNewObj);
    // Three controls share one handler; the template argument alone tells them apart.
    layout.control("pressedButton:", &CCBScenePartsButtonMail::report<ROW>);
    layout.control("pressedOK:", &CCBScenePartsButtonMail::report<ACCEPT>);
    layout.control("pressedNG:", &CCBScenePartsButtonMail::report<DENY>);
}

// Requests use the recognition panel and the other types the mail panel, on which notices and
// letters have their own mark. Touch is switched off last and stays off until the owner enables
// it.
void CCBScenePartsButtonMail::initFromButtonType(int type)
{
    m_ccbMail->setVisible(type != MAIL_REQUEST);
    m_ccbRecognition->setVisible(type == MAIL_REQUEST);
    m_ccbOfficialPanel->setVisible(type == MAIL_NOTICE);
    m_ccbFriendPanel->setVisible(type == MAIL_LETTER);
    setButtonsTouchEnabled(false);
}

void CCBScenePartsButtonMail::show()
{
    static constexpr int TITLE_LENGTH = 12; // characters

    const Dictionary& mail = *getUserInfo();
    // Null for a mail without a user, which then shows the operator's name. A request must have
    // one, as its branch reads name and rank without a test.
    const Dictionary* const sender = mail.dictionary("user");
    const int type = mail.integer("type");
    const auto [ago, unit] = CCBScenePartsButtonFriend::timeSince(mail.get<CCTime_t>("time")->value());
    initFromButtonType(type);
    // Requests have labels of their own and neither a read nor a protected state, so they end
    // here.
    if (type == MAIL_REQUEST) {
        showText(m_ccbUserNameRec, sender->text("name"));
        showNumber(m_ccbUserRankRec, sender->integer("rank"));
        showText(m_ccbTime, ago);
        showText(m_ccbTimeUnit, unit);
        showNode(m_ccbNewNode, mail.integer("newmail") != 0);
        return;
    }
    showText(m_ccbUserName, sender ? sender->text("name") : "運営より");
    showText(m_ccbMessage, mailText::title(mail.text("text"), TITLE_LENGTH));
    showText(m_ccbJikan, ago);
    showText(m_ccbJikanText, unit);
    if (type == MAIL_LETTER)
        setProtectMail(mail.integer("protect"));
    // An unread mail gets the picture for new ones. For a read one readMail() repeats the change
    // of state, which does no harm as the value is 0 already.
    if (mail.integer("newmail") != 0)
        changeCcbButtonSpriteJYUSHIN();
    else
        readMail();
}

void CCBScenePartsButtonMail::readMail()
{
    // Written into the dictionary and not just shown, so a row made anew from it appears as read.
    getUserInfo()->set("newmail", 0);
    m_ccbNewNode->setVisible(false);
    changeCcbButtonSpriteSAIDOKU();
    // Greys the sender's picture; one that is set after this call would keep its full colour.
    if (ThumbnailSprite* const thumbnail = getThumbnail())
        thumbnail->setColor({160, 160, 160});
}

void CCBScenePartsButtonMail::setProtectMail(int flag)
{
    // The dictionary gets the flag as it is, while the picture shows any value but 0 as the
    // favourite mark.
    getUserInfo()->set("protect", flag);
    if (ThumbnailSprite* const thumbnail = getThumbnail())
        thumbnail->setFavoriteEnabled(flag != 0);
}

void CCBScenePartsButtonMail::changeButtonPicture(const std::string& name)
{
    // For "jyushin" this gives panelbutton-jyushin.png for three states and
    // panelbutton-jyushin_dark.png for the disabled one.
    const std::string picture = "images/layout/resources-auto/panelbutton-" + name;
    for (const unsigned state : {STATE_NORMAL, STATE_HIGHLIGHTED, STATE_SELECTED})
        m_ccbButton->setBackground(SpriteFrame::fromFile(picture + ".png"), state);
    m_ccbButton->setBackground(SpriteFrame::fromFile(picture + "_dark.png"), STATE_DISABLED);
}

void CCBScenePartsButtonMail::setButtonsTouchEnabled(bool on)
{
    MailRow::setButtonsTouchEnabled(on);
    // A button on a hidden panel stays off even when touch is enabled: for a request, accept and
    // deny become active and the row's own button does not. The type must therefore be set first.
    m_ccbButton->setTouchEnabled(on && m_ccbMail->isVisible());
    m_ccbButtonAccept->setTouchEnabled(on && m_ccbRecognition->isVisible());
    m_ccbButtonDeny->setTouchEnabled(on && m_ccbRecognition->isVisible());
}

// ---- A gift of the history

void CCBScenePartsButtonMailHistory::bindLayout(LayoutBindings& layout)
{
    MailRow::bindLayout(layout);
    layout.member("_ccbReceiveMat", m_ccbReceiveMat);
    layout.member("_ccbReceiveTime", m_ccbReceiveTime);
}

// Reads no user info; the caller supplies both texts ready to show.
void CCBScenePartsButtonMailHistory::show(const std::string& gift, const std::string& time)
{
    showText(m_ccbReceiveMat, gift);
    showText(m_ccbReceiveTime, time);
}
