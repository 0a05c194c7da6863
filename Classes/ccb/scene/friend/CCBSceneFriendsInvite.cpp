/*
 * Requests an invite code on opening and builds the page once the reply is there, with this screen
 * as the delegate for its buttons. Both buttons send the same message through share(), which
 * differs only in the address it opens and in how the lines end.
 */
#include "ccb/scene/friend/CCBSceneFriendsInvite.h"

#include "BuildSettings.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "framework/BrowserLauncher.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNHttpResponseData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFriendsInvite);

void CCBSceneFriendsInvite::bindLayout(LayoutBindings& layout)
{
    SocialScreen::bindLayout(layout);
    bindList(layout, "_ccbScrollView");
}

void CCBSceneFriendsInvite::onEntry()
{
    // There is nothing to show without a code, so giving up the request leads back to the menu.
    request({.api = "campaign/publish_invite_code",
        .done = [this](QNHttpResponseData& reply) { showPage(reply); },
        .givesUp = thenLeaveFor(menuScene()),
        .checksAssets = true});
}

void CCBSceneFriendsInvite::showPage(QNHttpResponseData& reply)
{
    // Kept in a member because share() needs it at later taps, when the reply is gone.
    m_inviteCode = reply.getStringObject("invite_code");
    auto* const page = as<CCBScenePartsListInvite>(m_ccbScrollView->container());
    page->setDelegate(this);
    page->makeContent(&reply);
    m_ccbScrollView->showBeginning();
    m_ccbScrollBar->follow(m_ccbScrollView);
}

bool CCBSceneFriendsInvite::share(const char* address, const char* lineEnd) const
{
    const std::string lines[] = {"【クオルヴェリン】", "招待コードを入力してクオルヴェリンを始めよう！",
        "条件を満たすと素敵な報酬をGET出来るよ！", "招待コード「" + m_inviteCode + "」"};
    std::string text;
    for (const std::string& line : lines)
        text += line + lineEnd;
    // The whole message is encoded, as Japanese text and line breaks cannot stand as they are in
    // an address. The website follows the last line end: on a line of its own with "\n", directly
    // after the code's line with "".
    return BrowserLauncher::URLScheme(address, MyStoreHandler::urlEncode(text + settings::WEBSITE_URL));
}

void CCBSceneFriendsInvite::pressedLineButton()
{
    // The order matters: share() is not tried while input is shut. The notice is reached only when
    // it was tried and no app took the address.
    if (!takesInput() || share(settings::SHARE_MESSAGE_URL, "\n"))
        return;
    tell({"招待エラー",
        {"LINEがインストールされていません。\n「LINEで招待」を使用したい場合は\nLINEをインストール後に\n"
         "アイコンをタップすることで\n招待機能を使用する事が出来ます。"},
        ScreenNotice::ok("_friendInviteLineError_ok")});
}

void CCBSceneFriendsInvite::pressedTwitterButton()
{
    if (takesInput())
        share(settings::SHARE_POST_URL, "");
}

void CCBSceneFriendsInvite::answerButton(const std::string&)
{
    playSe(SE_TAP);
    closeOwnDialog();
}
