#include "ccb/scene/quest/CCBSceneQuestStartCheck.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogItemVoiceChangeObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/CCBScenePartsLoading.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/parts/quest/CCBScenePartsAreaAdvantage.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/sound/Sound.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "records/AreaStepAnime.h"
#include "records/DungeonSelect.h"
#include "save/CCSaveCharacterData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestStartCheck);

static constexpr char TO_PUZZLE[] = "SceneToPuzzle";
static constexpr char CONDITIONS_OK[] = "openDialogBadChallenge", VOICE_OK[] = "_openDialogVoiceChange_ok";
static constexpr char VOICE_ITEM[] = "voiceChange";
static constexpr int PANEL_TAG = -90;

static QNSaveDataManager* save()
{
    return QNSaveDataManager::sharedSaveDataManager();
}

CCBSceneQuestStartCheck* CCBSceneQuestStartCheck::create()
{
    return engine::create<CCBSceneQuestStartCheck>();
}

CCBSceneQuestStartCheck::CCBSceneQuestStartCheck(const char* marquee, const char* backTo)
    : FooterScreen({.marquee = marquee, .readyAfter = {CCB_TIMELINE_SCENEIDLE}, .backTo = backTo})
{}

void CCBSceneQuestStartCheck::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("_ccbLabelQuestName", m_ccbLabelQuestName);
    layout.member("_ccbLabelAreaName", m_ccbLabelAreaName);
    layout.member("m_ccbAreaBg", m_ccbAreaBg);
    layout.member("m_ccbAreaSpBg", m_ccbAreaSpBg);
    layout.member("_ccbSpriteAreaAdv", m_ccbSpriteAreaAdv);
    for (int rule = 0; rule < RULES; ++rule) {
        layout.member(format("_ccbLabelRule%d", rule + 1), m_ccbLabelRule[rule]);
        layout.member(format("_ccbNodeRule%d", rule + 1), m_ccbNodeRule[rule]);
    }
    layout.member("m_ccbDeckNode", m_ccbDeckNode);
    layout.member("_ccbNodePanel", m_ccbNodePanel);
    layout.member("_ccbLayerBlack", m_ccbLayerBlack);
    layout.member("_ccbSpritePageNode", m_ccbSpritePageNode);
    for (int dot = 0; dot < DOTS; ++dot) {
        layout.optional(format("_ccbSpritePageOn%d", dot + 1), m_ccbSpritePageOn[dot]);
        layout.optional(format("_ccbSpritePageOff%d", dot + 1), m_ccbSpritePageOff[dot]);
    }
    layout.member("m_ccbBackButton", m_ccbBackButton);
    layout.member("m_ccbButtonChallenge", m_ccbButtonChallenge);
    layout.member("m_ccbButtonPrevTeam", m_ccbButtonPrevTeam);
    layout.member("m_ccbButtonNextTeam", m_ccbButtonNextTeam);
    layout.member("_ccbNodeArrowLeft", m_ccbNodeArrowLeft);
    layout.member("_ccbNodeArrowRight", m_ccbNodeArrowRight);
    layout.optional("m_ccbNodeTutorialArrow1", m_ccbNodeTutorialArrow1);
    layout.member("_ccbNodeBadChallenge", m_ccbNodeBadChallenge);
    layout.member("_ccbObjCanNotStart", m_ccbObjCanNotStart);
    layout.control("pressedBack:", &CCBSceneQuestStartCheck::pressedBack);
    layout.control("pressedChallenge:", &CCBSceneQuestStartCheck::pressedChallenge);
    layout.control("pressedPrevTeam:", &CCBSceneQuestStartCheck::pressedPrevTeam);
    layout.control("pressedNextTeam:", &CCBSceneQuestStartCheck::pressedNextTeam);
    for (const char* timeline : {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENETOSTATUS,
             CCB_TIMELINE_SCENEFROMSTATUS, TO_PUZZLE})
        layout.timeline(timeline);
}

// ---- The player's teams

int CCBSceneQuestStartCheck::teamCount() const
{
    return std::max(save()->getTeamCount(), 1);
}

SaveTeamData CCBSceneQuestStartCheck::team(int slot) const
{
    SaveTeamData team;
    save()->getTeamDataFromSlotId(slot, &team);
    return team;
}

void CCBSceneQuestStartCheck::setTeam(int slot, const SaveTeamData& team)
{
    save()->setTeamDataFromSlotId(slot, &team);
}

int CCBSceneQuestStartCheck::teamInUse() const
{
    SavePlayerData player;
    save()->getPlayerData(&player);
    return player.teamSlot;
}

// Every screen counts on the leader of the team in use.
void CCBSceneQuestStartCheck::setTeamInUse(int slot)
{
    if (team(slot).leader < 0)
        return;
    SavePlayerData player;
    save()->getPlayerData(&player);
    player.teamSlot = slot;
    save()->setPlayerData(&player);
}

void CCBSceneQuestStartCheck::initPanel(CCBScenePartsQuestPanel* panel, const SaveTeamData& team, int index)
{
    panel->init(&team, index, this);
}

bool CCBSceneQuestStartCheck::getChallengeFlag(int slot) const
{
    return slot >= 0 && slot < std::ssize(m_abChallengeFlag) && m_abChallengeFlag[slot];
}

void CCBSceneQuestStartCheck::setChallengeFlag(int slot, bool canStart)
{
    if (slot >= 0 && slot < std::ssize(m_abChallengeFlag))
        m_abChallengeFlag[slot] = canStart;
}

// ---- Coming

void CCBSceneQuestStartCheck::onEntry()
{
    static constexpr int LESSON_STEP = 40;

    m_nSelectTeam = std::clamp(teamInUse(), 0, teamCount() - 1);
    checkVoicePlayCharcter();
    showArea();
    createPages();
    showSelection();

    m_bTutorialLock = getTutorialStep() == LESSON_STEP;
    if (!m_bTutorialLock)
        return;
    lockFooter(true);
    for (Button* const button : {m_ccbBackButton.get(), m_ccbButtonPrevTeam.get(), m_ccbButtonNextTeam.get()})
        button->setEnabled(false);
}

void CCBSceneQuestStartCheck::onReady(std::string_view)
{
    if (m_bTutorialLock)
        showFinger(m_ccbNodeTutorialArrow1);
}

void CCBSceneQuestStartCheck::setInputEnabled(bool on)
{
    for (Button* const button :
        {m_ccbBackButton.get(), m_ccbButtonChallenge.get(), m_ccbButtonPrevTeam.get(), m_ccbButtonNextTeam.get()})
        button->setTouchEnabled(on);
    const bool turns = on && !m_bTutorialLock;
    m_pScrollLayer->setTouchEnabled(turns);
    m_ccbNodeArrowLeft->setVisible(turns);
    m_ccbNodeArrowRight->setVisible(turns);
}

void CCBSceneQuestStartCheck::showArea()
{
    chosenQuest::showBackground(m_ccbAreaBg, m_ccbAreaSpBg);
    m_ccbLabelQuestName->setText(chosenQuest::name());
    m_ccbLabelAreaName->setText(chosenQuest::areaName());
    m_ccbSpriteAreaAdv->setFile(CCBScenePartsAreaAdvantage::pictureFile("adv", DungeonSelect::areaId));
    setAreaConditions(chosenQuest::area().area_conditions);

    MasterAreaConditionsData conditions;
    if (!QNMasterDataManager::sharedMasterDataManager()->getAreaConditionsData(DungeonSelect::areaId, &conditions))
        return;
    for (int rule = 0; rule < RULES && conditions.text[rule] != "null"; ++rule) {
        m_rules.push_back(conditions.text[rule]);
        m_ccbLabelRule[rule]->setText(conditions.text[rule]);
        m_ccbNodeRule[rule]->setVisible(true);
        if (conditions.icon[rule] < 0)
            continue;
        if (const Sprite* const icon = QNCommon::getQuestAttentionSprite(conditions.icon[rule]))
            m_ccbNodeRule[rule]->showWhole(icon->texture());
    }
}

// ---- The pages: a copy of the last team stands before the first, and a copy of the first after the last

int CCBSceneQuestStartCheck::slotOfPage(int page) const
{
    return (page - 1 + teamCount()) % teamCount();
}

void CCBSceneQuestStartCheck::createPages()
{
    static constexpr float TOUCH_HEIGHT = 232, TURNING_SWIPE = 150, DOT_STEP = 13;

    for (int slot = 0; slot < teamCount(); ++slot)
        m_abChallengeFlag.push_back(team(slot).leader >= 0);
    PagedScrollLayer::Pages pages;
    for (int page = 0; page < teamCount() + 2; ++page) {
        pages.push_back(Layer::create());
        auto* const panel =
            as<CCBScenePartsQuestPanel>(LayoutReader::read("interface/sceneparts/CCBScenePartsQuestPanel.ccbi"));
        if (!panel)
            continue;
        initPanel(panel, team(slotOfPage(page)), page - 1);
        panel->setPosition(m_ccbNodePanel->position());
        pages.back()->addChild(panel, 0, PANEL_TAG);
    }
    m_pScrollLayer = PagedScrollLayer::nodeWithLayers(std::move(pages), 0);
    m_pScrollLayer->setCollisonRect({0, m_ccbNodePanel->y() - TOUCH_HEIGHT / 2, contentSize().width, TOUCH_HEIGHT});
    m_pScrollLayer->setDelegate(this);
    m_pScrollLayer->setChangePageMoveSize(10);
    m_pScrollLayer->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_pScrollLayer->setFastMoveEnableFlag(false);
    m_pScrollLayer->selectPage(m_nSelectTeam + 1);
    m_ccbDeckNode->addChild(m_pScrollLayer);

    m_ccbSpritePageNode->setContentSize(
        {(std::min(teamCount(), DOTS) - 1) * DOT_STEP, m_ccbSpritePageNode->contentSize().height});
}

void CCBSceneQuestStartCheck::refreshPages()
{
    const SaveTeamData shown = team(m_nSelectTeam);
    for (int page = 0; page < m_pScrollLayer->getTotalScreens(); ++page) {
        auto* const panel = m_pScrollLayer->getPage(page)->child<CCBScenePartsQuestPanel>(PANEL_TAG);
        if (panel && slotOfPage(page) == m_nSelectTeam)
            panel->refresh(&shown, page - 1);
    }
}

void CCBSceneQuestStartCheck::showSelection()
{
    for (int dot = 0; dot < DOTS; ++dot) {
        showNode(m_ccbSpritePageOff[dot], dot < teamCount());
        showNode(m_ccbSpritePageOn[dot], dot == m_nSelectTeam);
    }
    setVisibleBadChallengeNode(!getChallengeFlag(m_nSelectTeam));
}

void CCBSceneQuestStartCheck::setVisibleBadChallengeNode(bool visible)
{
    m_ccbNodeBadChallenge->setVisible(visible);
    if (visible)
        Timelines::of(m_ccbObjCanNotStart)->run("Default Timeline");
}

void CCBSceneQuestStartCheck::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    m_bScrolling = true;
    playSe(SE_PAGE);
    setVisibleBadChallengeNode(false);
}

void CCBSceneQuestStartCheck::scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page)
{
    m_bScrolling = false;
    m_nSelectTeam = slotOfPage(page);
    layer->selectPage(m_nSelectTeam + 1);
    showSelection();
}

// While the pages move, nobody can say which team is meant.
bool CCBSceneQuestStartCheck::isAtRest() const
{
    return takesInput() && !m_bScrolling && !m_pScrollLayer->isMoveScroll();
}

void CCBSceneQuestStartCheck::pressedPrevTeam(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    setVisibleBadChallengeNode(false);
    m_pScrollLayer->moveToPageWithPreviousPageAction(m_pScrollLayer->getCurrentScreen() - 1);
}

void CCBSceneQuestStartCheck::pressedNextTeam(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    setVisibleBadChallengeNode(false);
    m_pScrollLayer->moveToPageWithNextPageAction(m_pScrollLayer->getCurrentScreen() + 1);
}

// The pages count a finger that only rests on them as a move.
void CCBSceneQuestStartCheck::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    static constexpr float STILL = 5; // points

    const Point way = touch->point() - touch->start();
    if (!takesInput() || m_bScrolling || sender->m_kind == THUMBNAIL_KIND_EMPTY
        || (m_pScrollLayer->isMoveScroll() && std::hypot(way.x, way.y) >= STILL)) {
        return;
    }
    Dictionary* parameter = nullptr;
    if (sender->userData() == QuestTeamPanel::GUEST_PLACE) {
        parameter = CCBSceneStatus::createParameterFromCharaData(
            &as<CCSaveCharacterData>(sender->userObject())->data, getSceneName(), CCB_TIMELINE_SCENEFROMSTATUS);
    } else {
        parameter = CCBSceneStatus::createParameterFromInventoryId(
            sender->getInventoryId(), getSceneName(), CCB_TIMELINE_SCENEFROMSTATUS);
        parameter->set("voicePlay", 1);
    }
    playSe(SE_TAP);
    visit(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS, .parameter = CCBSceneStatus::poppingBack(parameter)});
}

// ---- Dialogs

void CCBSceneQuestStartCheck::openDialog(DialogObj* dialog, const char* backButton)
{
    m_dialogBackButton = backButton;
    openOwnDialog(dialog);
}

void CCBSceneQuestStartCheck::answerButton(const std::string& name)
{
    if (name != CONDITIONS_OK && name != VOICE_OK)
        return;
    playSe(SE_TAP);
    closeOwnDialog();
    if (name == VOICE_OK) {
        run("SceneFromPopup");
        refreshPages();
    }
}

void CCBSceneQuestStartCheck::openDialogBadChallenge()
{
    DialogObj* const dialog = createBaseDialog(false);
    dialog->addItemTitleString("特別条件を満たしていません", "title");
    for (size_t rule = 0; rule < m_rules.size(); ++rule)
        dialog->addItemString(m_rules[rule], format("info_%zu", rule + 1));
    dialog->addItemString(team(m_nSelectTeam).leader < 0 ? "リーダーがいません。" : "", "info_4");
    dialog->addItemString("選択されている部隊では\n特別条件を満たしていないので\n進軍できません。", "info_5");
    dialog->addItemButtonGroupSetings({{"OK", CONDITIONS_OK, DIALOG_BUTTON_STRONG}}, "button");
    openDialog(dialog, CONDITIONS_OK);
}

// ---- Whose voice speaks for the team

static std::string serialIdAt(const SaveTeamData& team, int place) // empty where nobody stands
{
    SaveCharacterData card;
    const bool isFilled =
        place >= 0 && place < TEAM_SIZE && save()->getCharacterDataFromInventoryId(team.*TEAM_PLACES[place], &card);
    return isFilled ? card.serialid : "";
}

void CCBSceneQuestStartCheck::checkVoicePlayCharcter()
{
    for (int slot = 0; slot < teamCount(); ++slot) {
        SaveTeamData checked = team(slot);
        if (checked.voice == 0 || !serialIdAt(checked, checked.voice).empty())
            continue;
        checked.voice = 0;
        setTeam(slot, checked);
    }
}

void CCBSceneQuestStartCheck::pressedChangeVo(int slot)
{
    if (m_bTutorialLock || slot != m_nSelectTeam || !isAtRest())
        return;
    const SaveTeamData shown = team(slot);
    std::vector<DialogVoiceChangeSeting> units;
    for (int place = 0; place < TEAM_SIZE; ++place)
        units.push_back({serialIdAt(shown, place)});

    DialogObj* const dialog = createSlidingDialog(this);
    dialog->addItemTitleString("ボイス変更", "title");
    dialog->addItemString("合戦中に再生するボイスのユニットを選択できます。\nユニットをタッチしてください。", "info_1");
    DialogItemVoiceChangeObj* const choice = dialog->addItemVoiceChangeSetings(units, VOICE_ITEM, false, "");
    dialog->addItemButtonGroupSetings({{"OK", VOICE_OK, DIALOG_BUTTON_STRONG}}, "button");
    openDialog(dialog, VOICE_OK);
    choice->setVoiceIcon(shown.voice);
    run("SceneToPopup");
}

void CCBSceneQuestStartCheck::pressedVoiceIndex(std::string_view itemId, int index)
{
    if (itemId != VOICE_ITEM)
        return;
    SaveTeamData shown = team(m_nSelectTeam);
    shown.voice = index;
    setTeam(m_nSelectTeam, shown);
    playSelectVoice();
}

void CCBSceneQuestStartCheck::playSelectVoice() const
{
    sound::stopAll();
    const SaveTeamData shown = team(m_nSelectTeam);
    const auto* const card =
        QNMasterDataManager::sharedMasterDataManager()->findCharacter(serialIdAt(shown, shown.voice));
    if (!card)
        return;
    if (QNResourceManager* const sounds = QNResourceManager::sharedSoundManager(); sounds->isAblePlayVoice())
        sounds->playEffectVoice("voice/" + card->greet_voice);
    else
        playSe(SE_TAP);
}

// ---- Setting out

void CCBSceneQuestStartCheck::pressedChallenge(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    challenge();
}

void CCBSceneQuestStartCheck::challenge()
{
    if (!getChallengeFlag(m_nSelectTeam)) {
        openDialogBadChallenge();
        return;
    }
    hideFinger(m_ccbNodeTutorialArrow1);
    updateAreaStepAnime([this] { changeParty(); });
}

void CCBSceneQuestStartCheck::updateAreaStepAnime(std::function<void()> then)
{
    const picojson::array areas(AreaStepAnime::areaStepAnimeList.begin(), AreaStepAnime::areaStepAnimeList.end());
    request({"dungeon/stepanime", {{"stepanime", picojson::value(areas)}}, [then](QNHttpResponseData&) {
                 AreaStepAnime::clear();
                 then();
             }});
}

void CCBSceneQuestStartCheck::changeParty()
{
    picojson::object teams;
    for (int slot = 0; slot < teamCount(); ++slot)
        teams[QNSaveDataManager::keyOf(slot)] = picojson::value(describeTeam(team(slot)));
    const picojson::object body{{"changeparty", picojson::value(teams)},
        {"select_party", json::value(QNSaveDataManager::keyOf(m_nSelectTeam))}};
    request({"box/changeparty", body, [this](QNHttpResponseData&) {
                 const bool tellsStory = DungeonSelect::requestPlayFirstScenario
                                         && CCBSceneScenario::setScenario(
                                             DungeonSelect::areaId + "_first", false, SCENE_QUEST_START_AREA_STORY);
                 setOut(tellsStory ? SCENE_SCENARIO : SCENE_QUEST_START_AREA_STORY);
             }});
}

void CCBSceneQuestStartCheck::setOut(std::string_view file)
{
    CCBScenePartsLoading::chooseCharacter();
    setSceneOut(file, {.out = TO_PUZZLE});
}

// ---- Going back

void CCBSceneQuestStartCheck::pressedBack(Object* sender, unsigned event)
{
    if (hasOwnDialog())
        answerButton(m_dialogBackButton);
    else
        FooterScreen::pressedBack(sender, event);
}

void CCBSceneQuestStartCheck::pressedFooterMenu(Object* sender)
{
    PuzzleManager::m_TransitionFlag = 0;
    if (const auto* const file = as<String>(sender))
        setSceneOut(file->text(), {.out = CCB_TIMELINE_SCENEOUT});
}

void CCBSceneQuestStartCheck::onExit()
{
    setTeamInUse(m_nSelectTeam);
    dropPicture(m_ccbAreaBg);
    dropPicture(m_ccbSpriteAreaAdv);
}
