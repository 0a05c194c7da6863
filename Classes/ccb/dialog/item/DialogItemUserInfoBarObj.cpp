/*
 * Fills a friend's button with a player's data and uses it as a plain bar that takes no touches.
 * If the layout is missing, m_bar stays null, the later calls do nothing and the item has no size.
 */
#include "ccb/dialog/item/DialogItemUserInfoBarObj.h"

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "engine/layout/Timelines.h"

using namespace engine;

void DialogItemUserInfoBarObj::initWithNode(
    Node* parent, std::string id, const Player& player, ThumbnailSpriteDelegate* delegate, ThumbnailStyle style)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_bar = CCBScenePartsButtonFriend::readObjFile();
    if (!m_bar)
        return;
    addChild(m_bar);
    Timelines::of(m_bar)->run("SceneIdle");
    m_bar->m_ccbButton->setTouchEnabled(false);
    m_bar->setPlayer(player.name, player.rank);
    m_bar->setLastPlayTime(player.lastPlayTime);

    // The bar goes without a leader when no thumbnail can be made.
    if (ThumbnailSprite* thumbnail = ThumbnailSprite::createWithCharacterParameter(player.leader)) {
        thumbnail->setDelegate(delegate);
        thumbnail->setStyle(style);
        m_bar->setLeader(thumbnail);
    }
}

void DialogItemUserInfoBarObj::setFriendCount(const std::string& text)
{
    if (m_bar)
        m_bar->setFriendCount(text);
}

Size DialogItemUserInfoBarObj::getItemContentSize() const
{
    static constexpr float MORE_WIDTH = 28;

    if (!m_bar)
        return {};
    const Size button = m_bar->m_ccbButton->contentSize();
    // The insets count for the height alone; the width gets a fixed addition, so a button 260 wide
    // gives 288.
    return {button.width + MORE_WIDTH, withInsets(button).height};
}
