/*
 * Shows the chosen area with its rules and the teams as pages, and sends the shown team out.
 * m_nSelectTeam follows the page that has come to rest, and the start, the voice dialog and onExit
 * work on that slot. m_abChallengeFlag tells by slot whether a team may set out; createPages fills
 * it and setChallengeFlag can change it later. A start is a chain of two requests, first the step
 * animations and then the teams, and the scene leaves in the handler of the second. Teams are read
 * and written through virtual methods, so a derived check can bring its own.
 */
#include "ccb/scene/quest/CCBSceneQuestStartCheck.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemVoiceChangeObj.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/quest/CCBScenePartsAreaAdvantage.h"
#include "ccb/parts/quest/CCBScenePartsLoading.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/sound/Sound.h"
#include "framework/QNResourceManager.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "records/AreaStepAnime.h"
#include "records/DungeonSelect.h"
#include "save/CCSaveCharacterData.h"
#include "save/StoredPlayer.h"
#include "save/TeamRequests.h"
#include "save/TeamVoice.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestStartCheck);

static constexpr char TO_PUZZLE[] = "SceneToPuzzle";
static constexpr char CONDITIONS_OK[] = "openDialogBadChallenge", VOICE_OK[] = "_openDialogVoiceChange_ok";
static constexpr char VOICE_ITEM[] = "voiceChange";
// createPages gives the panel this tag, and refreshPages finds it on its page by the same tag.
static constexpr int PANEL_TAG = -90;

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
    // The layout counts from 1 and the arrays from 0: rule 0 is bound to "_ccbLabelRule1" and rule
    // 2 to "_ccbLabelRule3".
    for (int rule = 0; rule < RULES; ++rule) {
        layout.member(format("_ccbLabelRule%d", rule + 1), m_ccbLabelRule[rule]);
        layout.member(format("_ccbNodeRule%d", rule + 1), m_ccbNodeRule[rule]);
    }
    layout.member("m_ccbDeckNode", m_ccbDeckNode);
    layout.member("_ccbNodePanel", m_ccbNodePanel);
    layout.member("_ccbLayerBlack", m_ccbLayerBlack);
    m_dots.bind(layout);
    layout.member("m_ccbBackButton", m_ccbBackButton);
    layout.member("m_ccbButtonChallenge", m_ccbButtonChallenge);
    layout.member("m_ccbButtonPrevTeam", m_ccbButtonPrevTeam);
    layout.member("m_ccbButtonNextTeam", m_ccbButtonNextTeam);
    layout.member("_ccbNodeArrowLeft", m_ccbNodeArrowLeft);
    layout.member("_ccbNodeArrowRight", m_ccbNodeArrowRight);
    layout.optional("m_ccbNodeTutorialArrow1", m_ccbNodeTutorialArrow1);
    layout.member("_ccbNodeBadChallenge", m_ccbNodeBadChallenge);
    layout.member("_ccbObjCanNotStart", m_ccbObjCanNotStart);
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
    // At least one, because onEntry clamps to the range from 0 to teamCount() - 1, and std::clamp
    // needs an upper bound that is not below the lower one.
    return std::max(saveStore().getTeamCount(), 1);
}

SaveTeamData CCBSceneQuestStartCheck::team(int slot) const
{
    return storedTeam(slot);
}

void CCBSceneQuestStartCheck::setTeam(int slot, const SaveTeamData& team)
{
    saveStore().setTeamDataFromSlotId(slot, &team);
}

int CCBSceneQuestStartCheck::teamInUse() const
{
    return storedPlayer().teamSlot;
}

// Every screen counts on the leader of the team in use.
void CCBSceneQuestStartCheck::setTeamInUse(int slot)
{
    // A negative leader marks a team without one. If such a team is shown when the screen is left,
    // the earlier team stays in use.
    if (team(slot).leader < 0)
        return;
    SavePlayerData player = storedPlayer();
    player.teamSlot = slot;
    storePlayer(player);
}

void CCBSceneQuestStartCheck::initPanel(CCBScenePartsQuestPanel* panel, const SaveTeamData& team, int index)
{
    panel->init(&team, index, this);
}

bool CCBSceneQuestStartCheck::getChallengeFlag(int slot) const
{
    // A slot without an entry may not set out. Before createPages has filled the list, that holds
    // for every slot.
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
    // A stored slot that no longer fits goes to the nearest team: with 5 teams, slot 7 becomes 4
    // and slot -1 becomes 0.
    m_nSelectTeam = std::clamp(teamInUse(), 0, teamCount() - 1);
    // The order matters from here on. Voices are repaired before the panels get their copies of
    // the teams, and showArea sets the area conditions before the panels can ask their owner for
    // them. showSelection comes last because it reads the flags that createPages fills.
    checkVoicePlayCharcter();
    showArea();
    createPages();
    showSelection();

    m_bTutorialLock = getTutorialStep() == LESSON_AWAKENED;
    if (!m_bTutorialLock)
        return;
    lockFooter(true);
    // The start button is missing from this list, as it is the one way on during this lesson.
    // challenge takes away the finger that onReady shows.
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
    // Turning has a condition of its own, so input that comes back during the tutorial lock leaves
    // the pages and arrows off. The pager must exist by now, which means that createPages has to
    // run before input is switched.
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
    // Without a row for the area m_rules stays empty, and the dialog of openDialogBadChallenge
    // then lists no rules.
    if (!master().getAreaConditionsData(DungeonSelect::areaId, &conditions))
        return;
    // The first NO_ID ends the list, even if a text follows it: two texts and then NO_ID show two
    // rules. m_rules keeps the shown texts for openDialogBadChallenge.
    for (int rule = 0; rule < RULES && conditions.text[rule] != NO_ID; ++rule) {
        m_rules.push_back(conditions.text[rule]);
        m_ccbLabelRule[rule]->setText(conditions.text[rule]);
        m_ccbNodeRule[rule]->setVisible(true);
        // A negative icon means that the rule has text alone. The loop goes on, since the next
        // rule may have an icon.
        if (conditions.icon[rule] < 0)
            continue;
        if (const Sprite* const icon = QNCommon::getQuestAttentionSprite(conditions.icon[rule]))
            m_ccbNodeRule[rule]->showWhole(icon->texture());
    }
}

// ---- The pages

void CCBSceneQuestStartCheck::createPages()
{
    static constexpr float TOUCH_HEIGHT = 232, TURNING_SWIPE = 150;

    // The flags must be complete before the pager is made. Its panels get this screen as their
    // owner, and setChallengeFlag ignores a slot that has no entry yet. The first value only says
    // whether the team has a leader.
    for (int slot = 0; slot < teamCount(); ++slot)
        m_abChallengeFlag.push_back(team(slot).leader >= 0);
    m_pScrollLayer = engine::create<RoundPager>(teamCount(), RoundPager::SINGLE_TURNS, [this](int slot) {
        Layer* const page = Layer::create();
        // If the layout yields no panel, the page is still returned, just empty, so the pages keep
        // matching the slots. refreshPages allows for the missing panel.
        if (auto* const panel =
                as<CCBScenePartsQuestPanel>(LayoutReader::read("interface/sceneparts/CCBScenePartsQuestPanel.ccbi"))) {
            initPanel(panel, team(slot), slot);
            panel->setPosition(m_ccbNodePanel->position());
            page->addChild(panel, 0, PANEL_TAG);
        }
        return page;
    });
    // The touch area spans the screen's width and is centred on the panel's height: a panel at y
    // 300 gets 300 - 116 = 184 as the lower edge and 416 as the upper one.
    m_pScrollLayer->setCollisonRect({0, m_ccbNodePanel->y() - TOUCH_HEIGHT / 2, contentSize().width, TOUCH_HEIGHT});
    m_pScrollLayer->setDelegate(this);
    m_pScrollLayer->setChangePageMoveSize(10);
    m_pScrollLayer->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_pScrollLayer->setFastMoveEnableFlag(false);
    m_pScrollLayer->show(m_nSelectTeam);
    m_ccbDeckNode->addChild(m_pScrollLayer);
}

void CCBSceneQuestStartCheck::refreshPages()
{
    const SaveTeamData shown = team(m_nSelectTeam);
    // Several pages can stand for one slot, because the pager also holds copies for turning on
    // past the end. The loop therefore compares indexOf and doesn't stop at the first hit, or a
    // copy would keep showing the old team.
    for (int page = 0; page < m_pScrollLayer->getTotalScreens(); ++page) {
        auto* const panel = m_pScrollLayer->getPage(page)->child<CCBScenePartsQuestPanel>(PANEL_TAG);
        if (panel && m_pScrollLayer->indexOf(page) == m_nSelectTeam)
            panel->refresh(&shown, m_nSelectTeam);
    }
}

void CCBSceneQuestStartCheck::showSelection()
{
    m_dots.show(teamCount(), m_nSelectTeam);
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
    // m_nSelectTeam still names the team that is leaving. The mark is hidden until the new page
    // has landed and showSelection decides again.
    setVisibleBadChallengeNode(false);
}

void CCBSceneQuestStartCheck::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int)
{
    m_bScrolling = false;
    // The page number that is passed in goes unused, as it may belong to a copy. After leaveCopy,
    // shown gives the slot itself, and showSelection must wait for that value.
    m_pScrollLayer->leaveCopy();
    m_nSelectTeam = m_pScrollLayer->shown();
    showSelection();
}

// While the pages move, nobody can say which team is meant.
bool CCBSceneQuestStartCheck::isAtRest() const
{
    return takesInput() && !m_bScrolling && !m_pScrollLayer->isMoveScroll();
}

void CCBSceneQuestStartCheck::turnPage(int way)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    setVisibleBadChallengeNode(false);
    // The selection doesn't change here. It follows in scrollLayerScrolledToPageNumber when the
    // page has landed.
    m_pScrollLayer->turn(way);
}

// The pages count a finger that only rests on them as a move.
void CCBSceneQuestStartCheck::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    static constexpr float STILL = 5; // points

    // The distance from the first touch tells resting from swiping. A finger that went 2 across
    // and 3 up has moved about 3.6 points and still opens the status; one that went 3 and 4 has
    // moved 5, which counts as a swipe if the pager reports a move.
    const Point way = touch->point() - touch->start();
    if (!takesInput() || m_bScrolling || sender->m_kind == THUMBNAIL_KIND_EMPTY
        || (m_pScrollLayer->isMoveScroll() && std::hypot(way.x, way.y) >= STILL)) {
        return;
    }
    // The guest is opened from the character data attached to the thumbnail, the others by their
    // inventory id. A thumbnail marked GUEST_PLACE must therefore carry a CCSaveCharacterData, as
    // it is used without a check.
    if (sender->userData() == QuestTeamPanel::GUEST_PLACE) {
        visitStatus(CCBSceneStatus::createParameterFromCharaData(
            &as<CCSaveCharacterData>(sender->userObject())->data, getSceneName(), CCB_TIMELINE_SCENEFROMSTATUS));
    } else {
        visitStatus(CCBSceneStatus::createParameterFromInventoryId(
            sender->getInventoryId(), getSceneName(), CCB_TIMELINE_SCENEFROMSTATUS));
    }
}

// ---- Dialogs

void CCBSceneQuestStartCheck::answerButton(const std::string& name)
{
    if (name != CONDITIONS_OK && name != VOICE_OK)
        return;
    playSe(SE_TAP);
    closeOwnDialog();
    // The voice dialog came with "SceneToPopup", which this timeline answers. The pages are
    // redrawn here because pressedVoiceIndex stores the choice without touching them.
    if (name == VOICE_OK) {
        run("SceneFromPopup");
        refreshPages();
    }
}

void CCBSceneQuestStartCheck::openDialogBadChallenge()
{
    ScreenNotice notice{
        "特別条件を満たしていません", {m_rules.begin(), m_rules.end()}, ScreenNotice::ok(CONDITIONS_OK)};
    // A team with a leader adds an empty text instead of none, so the text below keeps its place
    // in the notice.
    notice.texts.emplace_back(team(m_nSelectTeam).leader < 0 ? "リーダーがいません。" : "");
    notice.texts.emplace_back("選択されている部隊では\n特別条件を満たしていないので\n進軍できません。");
    openOwnDialog(notice, CONDITIONS_OK);
}

// ---- Whose voice speaks for the team

void CCBSceneQuestStartCheck::checkVoicePlayCharcter()
{
    for (int slot = 0; slot < teamCount(); ++slot) {
        // repairVoice works on a copy, and its result decides whether that copy is written back.
        // Teams that need no repair are not stored again.
        if (SaveTeamData checked = team(slot); repairVoice(checked))
            setTeam(slot, checked);
    }
}

void CCBSceneQuestStartCheck::pressedChangeVo(int slot)
{
    // The slot must be the shown one, because pressedVoiceIndex stores its choice in
    // m_nSelectTeam. A button on another page would otherwise offer the units of one team and
    // change the voice of another.
    if (m_bTutorialLock || slot != m_nSelectTeam || !isAtRest())
        return;
    const SaveTeamData shown = team(slot);
    std::vector<DialogVoiceChangeSeting> units;
    // Every place of the team gets an entry, empty ones too. The index that the dialog reports is
    // then the place in the team, which is what the voice field holds.
    for (int place = 0; place < TEAM_SIZE; ++place)
        units.push_back({serialIdAt(shown, place)});

    const ScreenNotice words{
        "ボイス変更", {"合戦中に再生するボイスのユニットを選択できます。\nユニットをタッチしてください。"}};
    DialogObj* const dialog = words.sliding().build(this);
    DialogItemVoiceChangeObj* const choice = dialog->addItemVoiceChangeSetings(units, VOICE_ITEM, false, "");
    dialog->addItemButtonGroupSetings(ScreenNotice::ok(VOICE_OK), "button");
    openOwnDialog(dialog, VOICE_OK);
    choice->setVoiceIcon(shown.voice);
    run("SceneToPopup");
}

void CCBSceneQuestStartCheck::pressedVoiceIndex(std::string_view itemId, int index)
{
    if (itemId != VOICE_ITEM)
        return;
    SaveTeamData shown = team(m_nSelectTeam);
    // The choice is stored at the touch and not at the OK, which only closes the dialog and
    // redraws. playSelectVoice reads the team anew, so it has to come after setTeam.
    shown.voice = index;
    setTeam(m_nSelectTeam, shown);
    playSelectVoice();
}

void CCBSceneQuestStartCheck::playSelectVoice() const
{
    // Stopping first keeps the voices from overlapping when units are touched in quick succession.
    sound::stopAll();
    const SaveTeamData shown = team(m_nSelectTeam);
    const auto* const card = findMasterCard(serialIdAt(shown, shown.voice));
    if (!card)
        return;
    // Where voices can't be played, the tap sound still answers the touch.
    if (QNResourceManager* const sounds = QNResourceManager::sharedSoundManager(); sounds->isAblePlayVoice())
        sounds->playEffectVoice("voice/" + card->greet_voice);
    else
        playSe(SE_TAP);
}

// ---- Setting out

void CCBSceneQuestStartCheck::pressedChallenge(Object*, unsigned)
{
    // The test for rest and the sound stand here and not in challenge, so a derived check that
    // overrides challenge keeps both.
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
                 // The list is emptied in the handler, so the areas are still there while the
                 // request is on its way. The next step is captured by value, because this method
                 // has returned by then.
                 AreaStepAnime::clear();
                 then();
             }});
}

void CCBSceneQuestStartCheck::changeParty()
{
    request({"box/changeparty", describeStoredTeams(m_nSelectTeam), [this](QNHttpResponseData&) {
                 // setScenario is called only if a first story was asked for. For area
                 // "AR10000011" it gets "AR10000011_first", along with the start scene as the one
                 // to follow. If it returns false, the start scene comes at once.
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

void CCBSceneQuestStartCheck::pressedFooterMenu(Object* sender)
{
    PuzzleManager::m_TransitionFlag = 0;
    // The footer passes the file of the next scene as a String. With any other sender the flag
    // above is reset and the screen stays.
    if (const auto* const file = as<String>(sender))
        setSceneOut(file->text(), {.out = CCB_TIMELINE_SCENEOUT});
}

void CCBSceneQuestStartCheck::onExit()
{
    // Turning the pages stores nothing; the shown team becomes the one in use here. The footer's
    // way out needs no call of its own for that.
    setTeamInUse(m_nSelectTeam);
    dropPicture(m_ccbAreaBg);
    dropPicture(m_ccbSpriteAreaAdv);
}
