/*
 * Gives the friend screens their common dialogs, back handling and letter form. A letter starts in
 * writeLetter(), which stores the addressee and opens the platform's form; the form answers
 * through mailViewPressedSend() or mailViewPressedCancel(). m_addressee ties these together: while
 * it is filled a letter is pending, and an answer that finds it empty is ignored.
 */
#include "ccb/scene/friend/SocialScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/friend/MailText.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "protocol/Mail.h"
#include "records/FriendList.h"
#include "records/InviteData.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "util/CCTime_t.h"

using namespace engine;

const char* SocialScreen::menuScene()
{
    return InviteData::getIsInvite() ? SCENE_FRIENDS : SCENE_FRIENDS2;
}

SocialScreen::SocialScreen(const char* marquee)
    : CCBSceneButtonList({.marquee = marquee,
        .background = BACKGROUND_MENU,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

void SocialScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneButtonList::bindLayout(layout);
    layout.optional("m_ccbBackButton", m_ccbButtonBack);
    layout.optional("_ccbDialog", m_ccbDialog);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST,
             CCB_TIMELINE_SCENETOSTATUS, CCB_TIMELINE_SCENEFROMSTATUS})
        layout.timeline(timeline);
}

// ---- Requests

picojson::object SocialScreen::bodyAbout(const std::string& userId)
{
    // Yields {"friend": {"usrId": "..."}}, with the id as a string.
    return {{"friend", picojson::value(picojson::object{{"usrId", json::value(userId)}})}};
}

// ---- Dialogs

void SocialScreen::askAbout(const Dictionary& player, const ScreenNotice& question)
{
    // The question needs at least one text and one button, since the first text and the last
    // button are read without a check.
    CharacterParameter leader = leaderOf(player);
    DialogObj* const dialog = ScreenNotice{question.title}.build(this);
    dialog->addItemUserInfoBar(player.integer("rank"), player.get<CCTime_t>("friend_active")->value(),
        player.text("name"), &leader, nullptr, "info_1");
    dialog->addItemString(question.texts.front().text, "info_2");
    dialog->addItemButtonGroupSetings(question.buttons, "button");
    openOwnDialog(dialog, question.buttons.back().name);
}

void SocialScreen::tell(const ScreenNotice& notice)
{
    openOwnDialog(notice, notice.buttons.back().name);
}

void SocialScreen::showEmptyNotice(const std::string& title, const std::string& text, Colour colour)
{
    // Removing the former notice first keeps at most one on the screen.
    hideEmptyNotice();
    m_emptyNotice = ScreenNotice{title, {{text, colour}}}.build(this);
    m_emptyNotice->setPosition(0, 0);
    // The notice is a plain child here, not an own dialog, so the back key still leaves the
    // screen. m_ccbDialog is bound as optional, so only screens whose layout has that node may
    // call this.
    m_ccbDialog->addChild(m_emptyNotice);
    m_emptyNotice->open();
}

void SocialScreen::hideEmptyNotice()
{
    if (m_emptyNotice)
        m_emptyNotice->removeFromParent();
    m_emptyNotice = nullptr;
}

// ---- Letters

void SocialScreen::writeLetter(const Dictionary& player)
{
    // The addressee must be stored before the form opens, because the form hands back only the
    // text.
    m_addressee = player.text("userId");
    // While this is false and an addressee is set, pressedBack() does nothing.
    QNMailView::m_touchEnabledMail = false;
    QNMailView::sharedMailView()->setDelegater(this);
    QNMailView::sharedMailView()->open(player.text("name"));
}

void SocialScreen::mailViewPressedSend(std::string text)
{
    static constexpr int MOST_LINES = 11;

    if (m_addressee.empty() || isLeaving())
        return;
    playSe(SE_TAP);
    // An empty text keeps the addressee, so the form can still send to him.
    if (text.empty())
        return;
    const auto endedFriendship = [this](QNHttpResponseData&) {
        FriendListManager::timerClear(); // The held list still names him.
        tell({"エラー", {"このプレイヤーは\nフレンドではありません。"}, ScreenNotice::ok("_button_message_ok")});
    };
    const picojson::object letter{
        {"usrId", json::value(std::exchange(m_addressee, {}))}, {"message", json::value(text + "\n")}};
    // The limits apply to the text as typed; the line end added to the letter is not counted. The
    // first failing check decides which dialog appears.
    if (mailText::count(text) > LONGEST_LETTER)
        openRowErrorDialog();
    else if (text.find('=') != std::string::npos)
        openNGWardErrorDialog();
    else if (mailText::countReturns(text) > MOST_LINES)
        openColErrorDialog();
    else
        request({.api = "friend/sendmail",
            .body = {{"mail", picojson::value(letter)}},
            .done = [this](QNHttpResponseData&) { onLetterSent(); },
            .ownCodes = {{RESULT_NO_SUCH_FRIEND, endedFriendship}},
            .givesUp = ScreenRequest::whenRefused});
}

void SocialScreen::mailViewPressedCancel(int reason)
{
    // Reads and clears in one step, so a cancel that follows a finished letter makes no sound and
    // opens nothing.
    if (std::exchange(m_addressee, {}).empty())
        return;
    playSe(SE_BACK);
    if (reason == FAILED)
        openColErrorDialog();
}

// ---- Leaving

void SocialScreen::pressedBack(Object* sender, unsigned event)
{
    // Three layers are tried in order: the letter form, an open dialog, then the screen itself,
    // which leaves only while it takes input.
    if (!m_addressee.empty() && !QNMailView::m_touchEnabledMail)
        return;
    if (hasOwnDialog()) {
        CCBSceneButtonList::pressedBack(sender, event);
    } else if (takesInput()) {
        playSe(SE_BACK);
        setSceneOut(backScene());
    }
}

// A form that answers now finds nobody to write to.
void SocialScreen::onExit()
{
    m_addressee.clear();
}
