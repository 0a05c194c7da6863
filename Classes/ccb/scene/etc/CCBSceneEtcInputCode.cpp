/*
 * Asks for a serial code in a dialog, sends it and reports the result, then asks for the next one.
 * entered() only stores the code and starts the closing timeline; the end of that timeline sends
 * it. The reply or a refusal opens a message, whose OK goes through askAgain() back to an empty
 * entry. Until the player leaves, the screen goes round in this circle.
 */
#include "ccb/scene/etc/CCBSceneEtcInputCode.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/AccountStates.h"
#include "records/GachaLayoutData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcInputCode);

static constexpr char MESSAGE_OK[] = "_button_message_ok";

CCBSceneEtcInputCode::CCBSceneEtcInputCode()
    : EntryScreen({.marquee = "MQ003211", .backTo = SCENE_ETC},
        {"シリアルを入力する", "シリアルを入力してください。(12文字以内)", 12, false, "_edit_box", "_button_search"})
{}

// The press that closes the keyboard does not leave the screen.
void CCBSceneEtcInputCode::pressedBack(Object* sender, unsigned event)
{
    // The edit box is asked first, and only a press it does not take goes on to the base class.
    if (!m_box->takesBackPress())
        EntryScreen::pressedBack(sender, event);
}

// ---- Sending

void CCBSceneEtcInputCode::entered(const std::string& code)
{
    m_code = code;
    // Input stays off until completedAnimationSequenceNamed() has sent the code, so no second one
    // can be entered meanwhile.
    setReady(false);
    run(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneEtcInputCode::completedAnimationSequenceNamed(std::string_view timeline)
{
    EntryScreen::completedAnimationSequenceNamed(timeline);

    // The timeline may also end with no code waiting, and then nothing is sent.
    if (timeline == CCB_TIMELINE_SCENEOUT && m_code) {
        // The exchange empties m_code before sending, so the same entry cannot go out again at a
        // later end of the timeline.
        send(*std::exchange(m_code, std::nullopt));
        setReady(true);
    }
}

// By the entry's id the server knows a repeat, and does not call the code used that it has just taken.
void CCBSceneEtcInputCode::send(const std::string& code)
{
    // Results that get a message of their own; the others are left to givesUp().
    static constexpr std::pair<int, const char*> REFUSALS[] = {
        {RESULT_UNKNOWN_SERIAL_CODE, "無効なシリアルコードです。"},
        {RESULT_CODE_USED, "既に報酬を受け取ったキャンペーンのコードです。"},
        {RESULT_SERIAL_CODE_USED, "一度入力されたシリアルコードは\n再度使用できません。"},
        {RESULT_SERIAL_GACHA_RUNNING, "別のシリアルコードガチャが開催中です。\n開催中のシリアルコードガチャが\n"
                                      "終了してから、再度入力してください。"},
    };

    ScreenRequest entry{.api = "campaign/campaign_present",
        .body = {{"usrId", json::value(QNCommon::getUserId())}, {"serial_type", json::value(code)},
            {"serial_code", json::value(code)}, {"entry_id", json::value(QNCommon::generateUUID())}},
        .done = [this](QNHttpResponseData& reply) { accepted(reply.getBody()); },
        .givesUp = [this](int resultCode) { return givesUp(resultCode); }};
    // Each handler copies the pointer to its text. The texts are literals, so the pointer still
    // holds when the reply comes, long after the loop.
    for (const auto& [result, text] : REFUSALS)
        entry.ownCodes[result] = [this, why = text](QNHttpResponseData&) { openMessage("エラー", why); };
    // The count belongs to one entry, and each new code starts again from zero.
    m_resends = 0;
    request(std::move(entry));
}

void CCBSceneEtcInputCode::accepted(const picojson::object& reply)
{
    switch (json::integer(reply, "type")) {
    case CODE_FOR_PRESENT:
        openMessage("入力成功", "報酬は手紙よりお受け取り下さい。");
        break;
    case CODE_FOR_GACHA:
        // The old list is removed first, so that only what this reply brings remains.
        GachaLayoutDataManager::sharedGachaLayoutManager()->removeGachaLayoutList();
        GachaLayoutDataManager::sharedGachaLayoutManager()->parseGachaLayoutData(json::object(reply, "gachalayout"));
        openMessage("入力成功", "シリアルコードの入力に成功しました。\n入力してから一定期間中、\n"
                                "レアガチャのメニューから\nシリアルコードガチャを引けます。");
        break;
    default:
        // A type not known here gets no message, just a new entry.
        askAgain();
    }
}

// Returns true when the failure is dealt with here and false to let the request go on trying. With
// MOST_RESENDS at 3, the first three failures see counts 0, 1 and 2 and return false; the fourth
// sees 3 and goes to the home screen. A damaged reply ends it at once, whatever the count.
bool CCBSceneEtcInputCode::givesUp(int resultCode)
{
    static constexpr int MOST_RESENDS = 3;

    if (resultCode == RESULT_DAMAGED)
        openMessage("通信エラー", "通信エラーが発生しました。");
    else if (m_resends++ == MOST_RESENDS)
        setSceneOut(SCENE_HOME);
    else
        return false;
    return true;
}

// ---- The answer

void CCBSceneEtcInputCode::openMessage(const char* title, const char* text)
{
    openOwnDialog({title, {text}, ScreenNotice::ok(MESSAGE_OK)});
}

void CCBSceneEtcInputCode::answerButton(const std::string& name)
{
    EntryScreen::answerButton(name);
    if (name == MESSAGE_OK) {
        playSe(SE_TAP);
        closeOwnDialog();
        askAgain();
    }
}

void CCBSceneEtcInputCode::askAgain()
{
    openEntry("");
    // Brings back what entered() sent off with the closing timeline.
    run(CCB_TIMELINE_SCENEIN);
}
