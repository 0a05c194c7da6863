#include "ccb/scene/friend/SocialScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "ccb/scene/friend/MailText.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "records/InviteData.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "util/CCTime_t.h"

using namespace engine;

std::vector<DialogBtnSeting> SocialDialog::ok(const char* name)
{
    return {{"OK", name, DIALOG_BUTTON_STRONG}};
}

std::vector<DialogBtnSeting> SocialDialog::yesOrNo(const char* yes, const char* no)
{
    return {{"はい", yes, DIALOG_BUTTON_STRONG}, {"いいえ", no, DIALOG_BUTTON_BLUE}};
}

const char* SocialScreen::menuScene()
{
    return InviteData::getIsInvite() ? SCENE_FRIENDS : SCENE_FRIENDS2;
}

SocialScreen::SocialScreen(const char* marquee)
    : CCBSceneButtonList({.marquee = marquee,
        .background = "images/layout/background001.jpg",
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

void SocialScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneButtonList::bindLayout(layout);
    layout.optional("m_ccbBackButton", m_ccbButtonBack);
    layout.optional("_ccbDialog", m_ccbDialog);
    layout.control("pressedBack:", &SocialScreen::pressedBack);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST,
             CCB_TIMELINE_SCENETOSTATUS, CCB_TIMELINE_SCENEFROMSTATUS})
        layout.timeline(timeline);
}

void SocialScreen::bindList(LayoutBindings& layout, const char* scrollView)
{
    layout.member(scrollView, m_ccbList);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
}

void SocialScreen::setInputEnabled(bool on)
{
    if (m_ccbList)
        m_ccbList->setTouchEnabled(on);
    for (Control* const button : {m_ccbButtonBack.get(), m_ccbSortButton.get()}) {
        if (button)
            button->setTouchEnabled(on);
    }
}

void SocialScreen::scrollViewDidScroll(ScrollView* list)
{
    m_ccbScrollBar->scrollViewDidScroll(list);
}

// ---- Requests

picojson::object SocialScreen::bodyAbout(const std::string& userId)
{
    return {{"friend", picojson::value(picojson::object{{"usrId", json::value(userId)}})}};
}

std::function<bool(int)> SocialScreen::leaveFor(const char* scene)
{
    return [this, scene](int) {
        setSceneOut(scene);
        return true;
    };
}

bool SocialScreen::needsNewAssets(QNHttpResponseData& reply)
{
    CCBSceneAssetsDownload::loadAssetsList(reply);
    if (!CCBSceneAssetsDownload::checkAssetsVersion())
        return false;
    openAssetsUpdateDialog();
    return true;
}

// ---- Dialogs

static void addTextsAndButtons(DialogObj* dialog, const SocialDialog& content, int firstNumber)
{
    int number = firstNumber;
    for (const std::string& text : content.texts)
        dialog->addItemString(text, content.align, DialogItemAlignment::centre, WHITE, format("info_%d", number++));
    if (!content.buttons.empty())
        dialog->addItemButtonGroupSetings(content.buttons, "button");
}

DialogObj* SocialScreen::createDialog(const SocialDialog& content)
{
    DialogObj* const dialog = createBaseDialog(false);
    if (!content.title.empty())
        dialog->addItemTitleString(content.title, "title");
    addTextsAndButtons(dialog, content, 1);
    return dialog;
}

DialogObj* SocialScreen::createPlayerQuestion(const SocialDialog& content, const Dictionary& player)
{
    CharacterParameter leader;
    leader.getCharacterParameterFromSaveData(QNCommon::leaderCard(*player.dictionary("leader")));
    DialogObj* const dialog = createDialog({content.title, {}});
    dialog->addItemUserInfoBar(player.integer("rank"), static_cast<int>(player.get<CCTime_t>("friend_active")->value()),
        player.text("name"), &leader, nullptr, "info_1");
    addTextsAndButtons(dialog, content, 2);
    return dialog;
}

void SocialScreen::open(DialogObj* dialog, std::string backButton)
{
    m_backButton = std::move(backButton);
    openOwnDialog(dialog);
}

void SocialScreen::tell(const SocialDialog& content)
{
    open(createDialog(content), content.buttons.back().name);
}

void SocialScreen::showEmptyNotice(const std::string& title, const std::string& text, Colour colour)
{
    hideEmptyNotice();
    m_emptyNotice = createDialog({title, {}});
    m_emptyNotice->addItemString(text, colour, "info_1");
    m_emptyNotice->setPosition(0, 0);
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
    m_addressee = player.text("userId");
    QNMailView::m_touchEnabledMail = false;
    QNMailView::sharedMailView()->setDelegater(this);
    QNMailView::sharedMailView()->open(player.text("name"));
}

void SocialScreen::mailViewPressedSend(std::string text)
{
    static constexpr int MOST_CHARACTERS = 198, MOST_LINES = 11;

    if (m_addressee.empty() || isLeaving())
        return;
    playSe(SE_TAP);
    if (text.empty())
        return;
    const picojson::object letter{
        {"usrId", json::value(std::exchange(m_addressee, {}))}, {"message", json::value(text + "\n")}};
    if (mailText::count(text) > MOST_CHARACTERS)
        openRowErrorDialog();
    else if (text.find('=') != std::string::npos)
        openNGWardErrorDialog();
    else if (mailText::countReturns(text) > MOST_LINES)
        openColErrorDialog();
    else
        request({.api = "friend/sendmail",
            .body = {{"mail", picojson::value(letter)}},
            .done = [this](QNHttpResponseData&) { onLetterSent(); },
            .givesUp = isRefusal});
}

void SocialScreen::mailViewPressedCancel(int reason)
{
    if (std::exchange(m_addressee, {}).empty())
        return;
    playSe(SE_BACK);
    if (reason == FAILED)
        openColErrorDialog();
}

// ---- Leaving

void SocialScreen::showLeaderOf(const Dictionary& player)
{
    playSe(SE_TAP);
    visit(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS, .parameter = statusOfHelper(player, getSceneName())});
}

void SocialScreen::pressedBack(Object*, unsigned)
{
    if (!m_addressee.empty() && !QNMailView::m_touchEnabledMail)
        return;
    if (hasOwnDialog()) {
        if (!m_backButton.empty())
            answerButton(std::string(m_backButton));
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
