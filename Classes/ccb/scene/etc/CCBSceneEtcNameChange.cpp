/*
 * Opens an entry dialog with the player's name, sends a changed one to the server and stores it on
 * the device only after the server has accepted it. m_name holds the last text entered, so each
 * failure reopens the dialog with it, or with the server's corrected form.
 */
#include "ccb/scene/etc/CCBSceneEtcNameChange.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CodeForm.h"
#include "common/Json.h"
#include "protocol/Limits.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcNameChange);

CCBSceneEtcNameChange::CCBSceneEtcNameChange()
    : EntryScreen({.marquee = "MQ002911", .backTo = SCENE_ETC},
        {"名前を変更する", "名前を入力してください。(9文字以内)", LONGEST_NAME, true, "edit_box", "OK"})
{}

void CCBSceneEtcNameChange::onEntry()
{
    m_name = storedPlayer().name;
    openEntry(m_name);
}

void CCBSceneEtcNameChange::entered(const std::string& name)
{
    // The exchange returns the previous name for the comparison. The flag stays set once it is
    // true: after A was changed to B and refused, entering A again still sends a request.
    m_isChanged |= std::exchange(m_name, name) != name;
    if (!m_isChanged)
        setSceneOut(SCENE_ETC);
    else if (!CodeForm::isSendable(name))
        openNGWardErrorDialog();
    else
        send();
}

void CCBSceneEtcNameChange::send()
{
    const auto done = [this](QNHttpResponseData&) {
        SavePlayerData player = storedPlayer();
        player.name = m_name;
        storePlayer(player);
        setSceneOut(SCENE_ETC);
    };
    const auto forbidden = [this](QNHttpResponseData& reply) {
        // The server may offer a corrected name; an empty one leaves the player's text as it is.
        if (const std::string checked = getCheckedName(&reply); !checked.empty())
            m_name = checked;
        openNGWardErrorDialog();
    };
    // Whatever the result code, true ends the request, and the player decides whether to send
    // again.
    const auto askAgain = [this](int) {
        openEntry(m_name);
        return true;
    };
    request({.api = "update/namechange",
        .body = {{"name", json::value(m_name)}},
        .done = done,
        .ownCodes = {{RESULT_FORBIDDEN_NAME, forbidden}},
        .givesUp = askAgain});
}

void CCBSceneEtcNameChange::answerButton(const std::string& name)
{
    EntryScreen::answerButton(name);
    // Both the check in entered() and the server's refusal end in this dialog, so both come back
    // to the entry here.
    if (name == ERROR_DIALOG_OK) { // of a forbidden name
        playSe(SE_TAP);
        openEntry(m_name);
    }
}
