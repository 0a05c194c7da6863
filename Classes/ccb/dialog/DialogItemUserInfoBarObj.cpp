/*
 * Shows a player in a dialog on the bar that friend lists use, with rank, name, last play time and
 * the leader's thumbnail. setFriendCount() can later put a friend count in place of the play time.
 */
#include "ccb/dialog/DialogItemUserInfoBarObj.h"

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "engine/layout/Timelines.h"

using namespace engine;

void DialogItemUserInfoBarObj::initWithNode(
    Node* parent, std::string id, const Player& player, ThumbnailSpriteDelegate* delegate, ThumbnailStyle style)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_bar = CCBScenePartsButtonFriend::readObjFile();
    // The item has joined its dialog by now, so without the bar's layout it stays there empty,
    // with no size.
    if (!m_bar)
        return;
    addChild(m_bar);
    Timelines::of(m_bar)->run("SceneIdle");
    // The bar's own button is switched off; the thumbnail reports to the delegate it gets below.
    m_bar->m_ccbButton->setTouchEnabled(false);
    m_bar->m_ccbUserRank->setText(std::to_string(player.rank));
    m_bar->m_ccbUserName->setText(player.name);
    m_bar->setLastPlayTime(player.lastPlayTime);
    showLastPlay(true);

    if (ThumbnailSprite* thumbnail = ThumbnailSprite::createWithCharacterParameter(player.leader)) {
        thumbnail->setDelegate(delegate);
        thumbnail->setStyle(style);
        m_bar->m_ccbThumbnail->addChild(thumbnail);
    }
}

// Uses m_bar unchecked, so callers must make sure of it first.
void DialogItemUserInfoBarObj::showLastPlay(bool visible)
{
    m_bar->m_ccbLastPlayTime->setVisible(visible);
    m_bar->m_ccbLastPlayTimeLabelLeft->setVisible(visible);
    m_bar->m_ccbLastPlayTimeLabelRight->setVisible(visible);
}

void DialogItemUserInfoBarObj::setFriendCount(const std::string& text)
{
    if (!m_bar)
        return;
    showLastPlay(false);
    m_bar->m_ccbFriendFriendCount->setText(text);
    m_bar->m_ccbFriendFriendCount->setVisible(true);
    m_bar->m_ccbFriendFriendCountLabel->setVisible(true);
}

Size DialogItemUserInfoBarObj::getItemContentSize() const
{
    static constexpr float MORE_WIDTH = 28;

    if (!m_bar)
        return {};
    const Size button = m_bar->m_ccbButton->contentSize();
    // Only the height takes the insets. The width has a fixed addition instead: a button of 280
    // gives 308, whatever the left and right insets are.
    return {button.width + MORE_WIDTH, withInsets(button).height};
}
