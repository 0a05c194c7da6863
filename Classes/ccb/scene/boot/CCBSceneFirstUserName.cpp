/*
 * Asks for the player's name and, where invitations are open, for an invitation code, sends them
 * and goes on to the prologue. onEntry() gets the restrictions and builds the dialog; its boxes
 * write into m_userName and m_inviteCode, and OK runs confirm(). The name is sent first, and only
 * its success stores it and sends the code. Refused words come back to the dialog for correction,
 * while the successful ways end in changeScene().
 */
#include "ccb/scene/boot/CCBSceneFirstUserName.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/parts/base/CodeForm.h"
#include "ccb/parts/quest/CCBScenePartsLoading.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/Limits.h"
#include "records/InviteData.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFirstUserName);

static constexpr char NAME_BOX[] = "edit_box_1", CODE_BOX[] = "edit_box_2", CONFIRM[] = "OK";
static constexpr char CODE_ACCEPTED[] = "_firstUserName_inviteComp_ok", CODE_WRONG[] = "_firstUserName_inviteError_ok",
                      CODE_USED[] = "_firstUserName_userdInvite_ok";
static constexpr Size BOX_SIZE{260, 32};

void CCBSceneFirstUserName::queueStories()
{
    CCBSceneScenario::setScenario("prologue03", false, SCENE_SCENARIO);
    CCBScenePartsLoading::chooseCharacter();
    CCBSceneScenario::setScenario("prologue04", false, SCENE_QUEST_START_AREA_STORY);
}

CCBSceneFirstUserName::CCBSceneFirstUserName() = default;

CCBSceneFirstUserName::~CCBSceneFirstUserName() = default;

void CCBSceneFirstUserName::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneFirstUserName::onEntry()
{
    // Once the restrictions have been fetched, the dialog is built without asking again.
    if (m_bGetInviteFlag) {
        createEditDialog();
        return;
    }
    request({.api = "load/getrestriction", .done = [this](QNHttpResponseData& reply) {
                 // Set even if the reply holds no restrictions. The dialog then goes by what
                 // GetInvitationData already says.
                 m_bGetInviteFlag = true;
                 if (picojson::object restrictions; reply.getObject(restrictions, "getrestriction"))
                     readRestrictions(restrictions);
                 createEditDialog();
             }});
}

bool CCBSceneFirstUserName::asksForCode()
{
    // False as well once a code has been accepted. createEditDialog() looks at the first condition
    // only, so an accepted code still shows its entry, but grey and locked.
    return GetInvitationData::getIsInvitationCode() && !m_bInviteCodeFinish;
}

// ---- Dialogs

void CCBSceneFirstUserName::createEditDialog()
{
    // The code's entry adds several rows, so the dialog starts at 250 instead of 205 to make room.
    const bool offersCodes = GetInvitationData::getIsInvitationCode();
    m_editDialog = ScreenNotice{.title = "名前入力",
        .texts = {"", "名前を入力してください。(9文字以内)"},
        .top = offersCodes ? 250.f : 205.f}
                       .build(this);
    m_nameBox = m_editDialog->addItemDefaultEditBox(BOX_SIZE, LONGEST_NAME, m_userName, NAME_BOX, true);
    m_editDialog->addItemString("※名前はあとから変更することも可能です。", "info_3");
    if (offersCodes)
        addCodeEntry();
    m_editDialog->addItemButtonGroupSetings(ScreenNotice::ok(CONFIRM), "button");
    // Has to follow the line that adds the button. OK starts enabled when a name is already there,
    // as in a dialog built again.
    m_editDialog->setButtonEnable(CONFIRM, !m_userName.empty());
    getEtoENode()->addChild(m_editDialog);
    m_editDialog->open();
    setInputEnabled(takesInput());
}

void CCBSceneFirstUserName::addCodeEntry()
{
    static constexpr int LONGEST_CODE = 12;
    static constexpr Colour OPEN{255, 255, 255}, DONE{128, 128, 128};

    const Colour colour = m_bInviteCodeFinish ? DONE : OPEN;
    m_editDialog->addItemString("", "info_10");
    m_editDialog->addItemString("", "info_14");
    m_editDialog->addItemTitleString("招待コード入力", "title_2")->setFontColor(colour);
    m_editDialog->addItemString("", "info_11");
    m_editDialog->addItemString("招待コードがある場合はこちらに入力\nしてください", colour, "info_12");
    // For a finished code the box shows a message in its place. Its 11 characters fit into
    // LONGEST_CODE, and m_inviteCode stays as it is.
    m_codeBox = m_editDialog->addItemDefaultEditBox(
        BOX_SIZE, LONGEST_CODE, m_bInviteCodeFinish ? "すでに入力されています" : m_inviteCode, CODE_BOX, true);
    if (m_bInviteCodeFinish)
        m_codeBox->setFontColor(DONE);
    m_editDialog->addItemString("※招待コードを入力しなくても\nゲームを開始する事は出来ます。", colour, "info_13");
}

void CCBSceneFirstUserName::openResult(const char* title, const char* text, const char* button, int resultCode)
{
    ScreenNotice result{.title = title, .texts = {text}, .buttons = ScreenNotice::ok(button), .top = 210};
    // Zero adds no line with an error code.
    if (resultCode != 0)
        result.texts.emplace_back(format("エラーコード %d : 0", resultCode));
    DialogObj* const dialog = result.build(this);
    shadeScreenBehind(*dialog); // The name's dialog lies there in the same blue.
    openOwnDialog(dialog);
}

// ---- Input

void CCBSceneFirstUserName::setInputEnabled(bool on)
{
    if (m_nameBox)
        m_nameBox->getEditBox()->setEnabled(on);
    // The code's box exists only where codes are offered, and it stays locked after an accepted
    // code even when the rest opens.
    if (m_codeBox)
        m_codeBox->getEditBox()->setEnabled(on && asksForCode());
}

void CCBSceneFirstUserName::editBoxItemReturn(std::string_view text, std::string_view itemId)
{
    // Text that a box returns while input is closed is dropped, so it cannot change a name that is
    // being sent.
    if (!takesInput())
        return;
    if (itemId == CODE_BOX) {
        m_inviteCode = text;
        return;
    }
    m_userName = text;
    // OK depends on the name alone, since a code is optional.
    m_editDialog->setButtonEnable(CONFIRM, !text.empty());
}

void CCBSceneFirstUserName::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // A wrong code closes only its own message, leaving the name's dialog for another attempt. An
    // accepted or already used code needs no more input, so the scene goes on.
    if (name == CONFIRM && takesInput())
        confirm();
    else if (name == ERROR_DIALOG_OK)
        clearRefusedWords();
    else if (name == CODE_WRONG)
        closeOwnDialog();
    else if (name == CODE_ACCEPTED || name == CODE_USED)
        changeScene();
}

void CCBSceneFirstUserName::confirm()
{
    // A stored name with no code to send leaves without a request. If the name was stored but its
    // code was wrong, a corrected code goes through sendName() again, because sendCode() is
    // reached only from there.
    if (m_userName == storedPlayer().name && (m_inviteCode.empty() || !asksForCode()))
        changeScene(); // He was here before, and the server knows it all.
    else if (!CodeForm::isSendable(m_userName))
        refuseWords("");
    else if (!CodeForm::isSendable(m_inviteCode))
        refuseWords(std::nullopt);
    else
        sendName();
}

void CCBSceneFirstUserName::refuseWords(std::optional<std::string> checkedName)
{
    // nullopt means that the name is fine and the code alone was refused. A string, even an empty
    // one, is what the name will be replaced with.
    m_checkedName = std::move(checkedName);
    openNGWardErrorDialog();
}

// OK waits for the player to look at what is left of his name.
void CCBSceneFirstUserName::clearRefusedWords()
{
    // The refused name is taken out as it is read, so the OK of a later error dialog does not
    // overwrite what has been typed since.
    if (const std::optional<std::string> name = std::exchange(m_checkedName, std::nullopt)) {
        m_userName = *name;
        m_nameBox->setString(m_userName);
        m_editDialog->setButtonEnable(CONFIRM, false);
    }
    // The code is tested on its own, as confirm() stops at the name: with both unsendable, one OK
    // clears both.
    if (m_codeBox && !CodeForm::isSendable(m_inviteCode)) {
        m_inviteCode.clear();
        m_codeBox->setString("");
    }
}

// ---- Requests

void CCBSceneFirstUserName::sendName()
{
    const auto named = [this](QNHttpResponseData&) {
        // The whole record is copied and stored back with a new name, so its other fields survive.
        SavePlayerData player = storedPlayer();
        player.name = m_userName;
        storePlayer(player);
        asksForCode() ? sendCode() : changeScene();
    };
    // For a forbidden name the reply carries a checked version, which goes into the box once the
    // player has pressed OK.
    request({.api = "update/namechange",
        .body = {{"name", json::value(m_userName)}},
        .done = named,
        .ownCodes = {{RESULT_FORBIDDEN_NAME,
            [this](QNHttpResponseData& reply) { refuseWords(getCheckedName(&reply)); }}},
        .givesUp = ScreenRequest::always});
}

void CCBSceneFirstUserName::sendCode()
{
    static constexpr int WRONG[] = {
        RESULT_WRONG_CODE, RESULT_WRONG_FORM_68, RESULT_WRONG_FORM_69, RESULT_WRONG_FORM_70, RESULT_WRONG_FORM_71};
    static constexpr char ERROR[] = "招待コードエラー";

    ScreenRequest invitation{.api = "campaign/exect_invite_code",
        .body = {{"invite_code", json::value(m_inviteCode)}},
        .givesUp = ScreenRequest::always};
    invitation.done = [this](QNHttpResponseData&) {
        // An empty code does not count as entered: the flag stays false, no message appears and
        // the scene goes on.
        m_bInviteCodeFinish = !m_inviteCode.empty();
        if (m_bInviteCodeFinish)
            openResult("招待コード入力完了", "友達招待報酬は\n手紙にて受取る事が出来ます。", CODE_ACCEPTED);
        else
            changeScene();
    };
    invitation.ownCodes[RESULT_CODE_USED] = [this](QNHttpResponseData&) {
        openResult(ERROR, "招待コードは\nすでに入力済みです。", CODE_USED, RESULT_CODE_USED);
    };
    for (const int code : WRONG) {
        // The code is captured by value, because the handler runs after the loop has ended and has
        // to show its own number.
        invitation.ownCodes[code] = [this, code](QNHttpResponseData&) {
            openResult(ERROR, "招待コードが正しく\nありません。", CODE_WRONG, code);
        };
    }
    request(std::move(invitation));
}

void CCBSceneFirstUserName::changeScene()
{
    // The stories are set up before the scenario scene is asked for.
    queueStories();
    closeOwnDialog();
    m_editDialog->close();
    setSceneOut(SCENE_SCENARIO);
}
