/*
 * Keeps what the server reports as new in static members, and shows it in one dialog after the
 * other. The parse methods have to run before the scene opens, since the notices are drawn from
 * what they leave. Then control goes in a circle: openNext() opens a notice, its OK closes it, and
 * the end of the closing calls openNext() again. When no notice is left, changeScene() plays the
 * way out, whose end opens the mailbox or the quests.
 */
#include "ccb/scene/home/CCBScenePopUpInformation.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Settings.h"
#include "records/BadgeData.h"
#include "records/FriendGacha.h"
#include "records/FriendList.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePopUpInformation);

// ---- What is new

void CCBScenePopUpInformation::parseHelpCount(const picojson::object& counts)
{
    m_nFriendCount = json::integer(counts, "friend");
    m_nOtherCount = json::integer(counts, "other");
    m_nGetFriendPoint = json::integer(counts, "getpt");
    m_nFriendPoint = json::integer(counts, "friendpt");
}

void CCBScenePopUpInformation::parseGetNewCount(const picojson::object& counts, int localUnread)
{
    m_nFriendMailCount = json::integer(counts, "newfriend_count");
    // Unread mails from the caller plus those the server reports: 2 and 3 give 5.
    m_nNewMailCount = localUnread + json::integer(counts, "newmail_count");
    BadgeData::setNewFriendsCount(m_nFriendMailCount);
    if (m_nFriendMailCount > 0)
        FriendListManager::timerClear(); // The held list lacks them.
    BadgeData::setNewMailCount(m_nNewMailCount);
}

void CCBScenePopUpInformation::parseAttention(const picojson::object& attention)
{
    static constexpr char LAST_SEEN[] = "attention"; // in the device's settings

    // Without an announcement the texts go too. One that was seen before returns further down and
    // leaves them, so a text still waiting is not lost.
    if (attention.empty()) {
        m_attentionTitle.clear();
        m_attentionText.clear();
        return;
    }
    const int number = json::integer(attention, "announce_id");
    // With 7 stored, 7 and below are passed over and 8 is taken. The default of -1 makes number 0
    // count as new on a device that has stored nothing.
    if (settings::integer(LAST_SEEN, -1) >= number)
        return;
    // Marked as seen when it arrives, not when its dialog is shown.
    settings::set(LAST_SEEN, number);
    settings::flush();
    m_attentionTitle = json::text(attention, "title");
    m_attentionText = json::text(attention, "text");
}

// ---- The screen

void CCBScenePopUpInformation::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBScenePopUpInformation::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    // The background needs no transparency, so 16 bits a pixel do, half of what rgba8888 takes.
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, BACKGROUND_MENU, PixelFormat::rgb565);
}

void CCBScenePopUpInformation::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN)
        openNext();
    else if (timeline == CCB_TIMELINE_SCENEOUT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile);
}

// Unread mails lead to the mailbox, else the player goes on a quest.
void CCBScenePopUpInformation::changeScene()
{
    // Chosen before the timeline out, whose end opens this file. Touch goes off below so that
    // nothing else can start on the way.
    m_nextSceneFile = checkMailUpdate() ? SCENE_FRIENDS_MAILBOX : SCENE_QUEST;
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    setTouchEnabled(false);
}

// ---- One notice after the other

const CCBScenePopUpInformation::Notice CCBScenePopUpInformation::NOTICES[] = {
    {checkHelpUpdate, &CCBScenePopUpInformation::openHelpCountDialog},
    {checkMailUpdate, &CCBScenePopUpInformation::openMailCountDialog},
    {checkAttentionUpdate, &CCBScenePopUpInformation::openAttentionDialog},
};

void CCBScenePopUpInformation::openNext()
{
    while (m_next < static_cast<int>(std::size(NOTICES))) {
        // m_next moves on before the notice opens, so the next call starts behind it. If only
        // mails are new, the first call passes the help counts, opens the mails and leaves m_next
        // at 2; the second finds no announcement and changes the scene.
        const Notice& notice = NOTICES[m_next++];
        if (notice.isNew()) {
            (this->*notice.open)();
            return;
        }
    }
    changeScene();
}

void CCBScenePopUpInformation::openNotice(DialogObj* dialog)
{
    // The button must be named "ok", the one name that answerButton() goes on with.
    dialog->addItemButtonGroupSetings(ScreenNotice::ok("ok"), "button");
    showDialog(m_notice, dialog, Z_TOP);
}

void CCBScenePopUpInformation::openHelpCountDialog()
{
    static constexpr Size LINE{200, 15};

    // The lines appear in this order, each under its own id. The number of draws in the last is
    // worked out from the points by friendGachaDraws().
    const struct {
        const char* id;
        std::string text;
    } lines[] = {
        {"info_1", format("フレンドに呼ばれた回数 %d回", m_nFriendCount)},
        {"info_2", format("ゲストに呼ばれた回数 %d回", m_nOtherCount)},
        {"info_4", format("獲得したフレンドpt: %dpt", m_nGetFriendPoint)},
        {"info_5", format("現在のフレンドpt: %dpt", m_nFriendPoint)},
        {"info_6", ""},
        {"info_7", format("フレンドガチャを %d回引けます。", friendGachaDraws(m_nFriendPoint))},
    };
    DialogObj* const dialog = ScreenNotice{"援軍履歴"}.build(this);
    for (const auto& [id, text] : lines)
        dialog->addItemStringBox(text, Align::left, LINE, id);
    openNotice(dialog);
}

void CCBScenePopUpInformation::openMailCountDialog()
{
    openNotice(ScreenNotice{"手紙", {format("未読の手紙が%d通あります。", m_nNewMailCount)}}.build(this));
}

void CCBScenePopUpInformation::openAttentionDialog()
{
    // The texts are moved out of the static members into the dialog, so the announcement is not
    // kept for a second showing.
    openNotice(ScreenNotice{std::exchange(m_attentionTitle, {}), {std::exchange(m_attentionText, {})}}.build(this));
}

void CCBScenePopUpInformation::answerButton(const std::string& name)
{
    if (name != "ok" || !m_notice)
        return;
    playSe(SE_TAP);
    // Set before close(), because completeDialogClose() reads it to tell an answered notice from
    // another closing.
    m_bNextOnClose = true;
    m_notice->close();
}

void CCBScenePopUpInformation::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    // The flag is used up here, so one OK leads on by one notice only.
    if (std::exchange(m_bNextOnClose, false))
        openNext();
}
