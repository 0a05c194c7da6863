/*
 * Fills the row of a player from values its list hands over, and shows or hides the marks that
 * fit. The setters work on labels and nodes bound by name in bindLayout(), so the row has to be
 * read from its layout before they have anything to show. Last play and time left are two Spans
 * that share the same showing code. Both are worked out against the server's clock, not the
 * device's.
 */
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/base/RemainingTime.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonFriend);

// Marks the leader among the children of m_ccbThumbnail, so that setLeader() can replace it and
// getLeader() can find it without a member of its own.
static constexpr int LEADER_TAG = 1000;

CCBScenePartsButtonFriend* CCBScenePartsButtonFriend::readObjFile()
{
    return as<CCBScenePartsButtonFriend>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonFriend.ccbi"));
}

void CCBScenePartsButtonFriend::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbUserRank", m_ccbUserRank);
    layout.member("m_ccbUserName", m_ccbUserName);
    layout.member("m_ccbThumbnail", m_ccbThumbnail);
    layout.member("m_ccbButton", m_ccbButton);
    layout.member("m_ccbTenPoint", m_ccbTenPoint);
    layout.member("m_ccbFivePoint", m_ccbFivePoint);
    layout.member("m_ccbAdvSprite", m_ccbAdvSprite);
    layout.member("m_ccbFriendSprite", m_ccbFriendSprite);
    layout.member("m_ccbLastPlayTime", m_lastPlay.number);
    layout.member("m_ccbLastPlayTimeLabelLeft", m_lastPlay.caption);
    layout.member("m_ccbLastPlayTimeLabelRight", m_lastPlay.unit);
    layout.member("m_ccbTime", m_timeLeft.number);
    layout.member("m_ccbTimeLabelLeft", m_timeLeft.caption);
    layout.member("m_ccbTimeLabelRight", m_timeLeft.unit);
    layout.member("m_ccbFriendFriendCount", m_ccbFriendFriendCount);
    layout.member("m_ccbFriendFriendCountLabel", m_ccbFriendFriendCountLabel);
    layout.member("m_ccbNewNode", m_ccbNewNode);
    layout.member("m_ccbNewObj", m_ccbNewObj);
    layout.control("pressedButton:", &CCBScenePartsButtonFriend::pressedButton);
}

void CCBScenePartsButtonFriend::setPlayer(const std::string& name, int rank)
{
    showText(m_ccbUserName, name);
    showNumber(m_ccbUserRank, rank);
}

void CCBScenePartsButtonFriend::setLeader(ThumbnailSprite* leader)
{
    // Without the thumbnail node the leader is not added anywhere, and getLeader() then returns
    // null.
    if (!m_ccbThumbnail)
        return;
    // The old leader goes first; otherwise two children would carry the same tag and getLeader()
    // could return the outdated one.
    m_ccbThumbnail->removeChild(LEADER_TAG);
    m_ccbThumbnail->addChild(leader, 1, LEADER_TAG);
}

ThumbnailSprite* CCBScenePartsButtonFriend::getLeader() const
{
    return m_ccbThumbnail ? m_ccbThumbnail->child<ThumbnailSprite>(LEADER_TAG) : nullptr;
}

void CCBScenePartsButtonFriend::setLastPlayTime(int64_t time)
{
    const auto [count, unit] = timeSince(time);
    m_lastPlay.show(count, unit);
}

std::pair<std::string, std::string> CCBScenePartsButtonFriend::timeSince(int64_t time)
{
    std::string number, unit;
    QNCommon::getLastPlayTimeStr(time, QNCommon::getServerClock(), number, unit);
    return {number, unit};
}

void CCBScenePartsButtonFriend::setFriendCount(const std::string& text)
{
    // The last play gives way to the count, so a list calls either this or setLastPlayTime() for a
    // row. setLastPlayTime() does not hide the count again.
    m_lastPlay.setVisible(false);
    showText(m_ccbFriendFriendCount, text);
    showNode(m_ccbFriendFriendCount, true);
    showNode(m_ccbFriendFriendCountLabel, true);
}

void CCBScenePartsButtonFriend::setNew(bool isNew)
{
    showNode(m_ccbNewNode, isNew);
}

void CCBScenePartsButtonFriend::setHelperMarks(bool isFriend, bool bringsPoints)
{
    // Friend and guest marks exclude each other, and the points follow the same choice. A friend
    // who brings points shows m_ccbFriendSprite and m_ccbTenPoint; a guest who brings none shows
    // m_ccbAdvSprite alone.
    showNode(m_ccbFriendSprite, isFriend);
    showNode(m_ccbTenPoint, isFriend && bringsPoints);
    showNode(m_ccbAdvSprite, !isFriend);
    showNode(m_ccbFivePoint, !isFriend && bringsPoints);
}

void CCBScenePartsButtonFriend::setFinishTime(int64_t time)
{
    // Takes a moment on the server's clock and turns it into what is left: with the clock at 1000
    // and a time of 1600, 600 seconds go into remainingTime(). The text stands still until this is
    // called again.
    const RemainingTime left = remainingTime(time - QNCommon::getServerClock());
    m_timeLeft.show(std::to_string(left.number), left.unit);
}

void CCBScenePartsButtonFriend::Span::show(std::string_view count, std::string_view unitText)
{
    showText(number, count);
    showText(unit, unitText);
    // Shown after the texts are set, so a Span hidden before never appears with old values.
    setVisible(true);
}

void CCBScenePartsButtonFriend::Span::setVisible(bool visible)
{
    for (Node* const label : {caption.get(), number.get(), unit.get()})
        showNode(label, visible);
}
