/*
 * Leads from the friends menu to five screens through one template handler, which each button
 * binds with its own scene. On opening, it drops unused thumbnail textures and sets the badges for
 * new mail and new friends from the counts in BadgeData.
 */
#include "ccb/scene/friend/CCBSceneFriends.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "records/BadgeData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFriends);

CCBSceneFriends::CCBSceneFriends()
    : FooterScreen({.marquee = "MQ002011",
        .background = BACKGROUND_MENU,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST},
        .backTo = SCENE_ETC})
{}

// The scene is part of the handler's type, as a layout's control passes no argument of its own. It
// must be a named constant array, because a string literal cannot be a template argument here.
template <const char* scene>
void CCBSceneFriends::pressedEntry(Object*, unsigned)
{
    playSe(SE_TAP);
    setSceneOut(scene, {.in = CCB_TIMELINE_SCENEIN});
}

void CCBSceneFriends::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_friendList", m_friendList);
    layout.member("_mailList", m_mailList);
    layout.control("pressedFriendsList:", &CCBSceneFriends::pressedEntry<SCENE_FRIENDS_LIST>);
    layout.control("pressedFriendsSearch:", &CCBSceneFriends::pressedEntry<SCENE_FRIENDS_SEARCH>);
    layout.control("pressedLetterList:", &CCBSceneFriends::pressedEntry<SCENE_FRIENDS_MAILBOX>);
    layout.control("pressedLetterSend:", &CCBSceneFriends::pressedEntry<SCENE_FRIENDS_SEND_MAIL>);
    // Bound whichever layout is loaded; the one without the invitation has no button that calls
    // it.
    layout.control("pressedInvite:", &CCBSceneFriends::pressedEntry<SCENE_FRIENDS_INVITE>);
}

void CCBSceneFriends::onEntry()
{
    ThumbnailSprite::removeUnusedTexture();
    CCBSceneFriendsMailbox::m_IsTransitionFromHome = false; // from here its way back leads here
    showCountBadge(m_mailList, BadgeData::getNewMailCount());
    showCountBadge(m_friendList, BadgeData::getNewFriendsCount());
}
