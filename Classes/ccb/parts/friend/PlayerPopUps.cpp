/*
 * Fills the pop-ups of friends and helpers on top of the general status pop-up. The helper's
 * differs by binding more parts of its buttons and by hiding the favourite mark.
 */
#include "ccb/parts/friend/PlayerPopUps.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "save/CharacterParameter.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopFriendStatus);
LAYOUT_CLASS(CCBScenePartsPopHelpStatus);

void CCBScenePartsPopFriendStatus::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsPopStatus::bindLayout(layout);
    layout.member("_ccbLabelUserName", m_ccbLabelUserName);
    layout.member("_ccbLabelUserId", m_ccbLabelUserId);
    layout.member("_ccbLabelTopButtonText", m_captions[TOP]);
}

// For a card the player owns. It leaves the labels for user name and id alone. The name is written
// after showCard(), so the plain one stays.
void CCBScenePartsPopFriendStatus::setParameter(int inventoryId)
{
    CharacterParameter card = ownedCard(inventoryId);
    showCard(card);
    showText(m_ccbLabelName, card.getName());
    m_figures.showMaximumLevel(card);
}

void CCBScenePartsPopFriendStatus::setParameter(
    CharacterParameter* card, const std::string& userName, const std::string& userId)
{
    showText(m_ccbLabelUserName, userName);
    showText(m_ccbLabelUserId, QNCommon::stringThousandsSeparatorUserId(userId));
    // showCard() may return no icon. A helper's favourite mark is switched off here, after the
    // card has been shown.
    if (ThumbnailSprite* const icon = showCard(*card); icon && !m_showsFavourite)
        icon->setFavoriteEnabled(false);
}

void CCBScenePartsPopHelpStatus::bindLayout(LayoutBindings& layout)
{
    // "Top" stands for _ccbButtonTop, _ccbControlButtonTop and _ccbLabelTopButtonText. The last is
    // bound by the base too, to the same member.
    static const std::pair<Place, std::string> NAMES[] = {{TOP, "Top"}, {MIDDLE, "Middle"}, {BOTTOM, "Bottom"}};

    CCBScenePartsPopFriendStatus::bindLayout(layout);
    for (const auto& [place, name] : NAMES) {
        layout.member("_ccbButton" + name, m_frames[place]);
        layout.member("_ccbControlButton" + name, m_buttons[place]);
        layout.member("_ccbLabel" + name + "ButtonText", m_captions[place]);
    }
}
