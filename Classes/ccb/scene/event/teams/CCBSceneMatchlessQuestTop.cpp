/*
 * Takes the player from fetching three teams to the start of their quest. When a fetch is due, a
 * waiting timeline runs until the reply has filled the shared store; the store is then copied as
 * the state to compare with, a first visit gets recommended teams and a lesson, and the panels are
 * redrawn. The panels and the screens they open change the store in place. Going on checks
 * leaders, helpers and cost, while turning back sends the teams only if they differ from the copy.
 */
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestTop.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/event/teams/MatchlessMemberChoices.h"
#include "ccb/scene/quest/CCBSceneQuestFriendHelp.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "save/RecommendParty.h"
#include "save/TeamVoice.h"

using namespace engine;
using Teams = MatchlessTeamsData;

LAYOUT_CLASS(CCBSceneMatchlessQuestTop);

static constexpr char FETCHING[] = "SceneStartIdle";
static constexpr char LESSON_OK[] = "tutorial_ok";

static constexpr struct {
    const char* text;
    int face;
} LESSON[] = {
    {"今回のクエストでは\nとっても強いユニットと戦います！\n \nこちらもしっかり準備をして\n万全の態勢で挑みましょう！\n"
     "それでは特別部隊編成について\n説明しますね♪",
        CCBNaviCharactor::FACE_NORMAL},
    {"クエストには３つの部隊を\n編成して挑みます！\n最初だけ私が編成しました♪\n \n決められた総コストの中で\n"
     "強力な部隊を編成しましょう！",
        CCBNaviCharactor::FACE_SMILE},
    {"クエスト中は、特別部隊編成で\n設定した部隊順に出陣します。\n戦闘中の部隊が撃破されると\n"
     "次の部隊へと入れ替わります。\n \n３つの部隊が撃破される前に\n敵総大将を倒しましょう！",
        CCBNaviCharactor::FACE_FIGHT},
    {"特別部隊編成についての説明は\n以上となります。\n \n詳細はメニューの\nヘルプから確認出来ます♪\n \n"
     "それでは、頑張ってください！",
        CCBNaviCharactor::FACE_SMILE},
};

// The waiting timeline is not among those that make the screen ready, so the lesson, which onReady
// opens, cannot begin before the teams have arrived.
CCBSceneMatchlessQuestTop::CCBSceneMatchlessQuestTop()
    : FooterScreen({.marquee = "MQ004521", .readyAfter = {CCB_TIMELINE_SCENEIN}})
{}

void CCBSceneMatchlessQuestTop::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    for (int team = 0; team < threeTeams::COUNT; ++team)
        layout.member(format("_teamPanel%d", team), m_teamPanels[team]);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    layout.member("_ccbButtonNext", m_ccbButtonNext);
    layout.member("_labelTotalCost", m_labelTotalCost);
    layout.control("pressedButtonNext:", &CCBSceneMatchlessQuestTop::pressedButtonNext);
    for (const char* timeline : {FETCHING, CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENETOSTATUS,
             CCB_TIMELINE_SCENEFROMSTATUS})
        layout.timeline(timeline);
}

// ---- Coming

void CCBSceneMatchlessQuestTop::onEntry()
{
    lockFooter(true);
    if (m_isRequestTeamsData)
        fetchTeams();
    // While a fetch is under way these panels show the emptied store; teamsFetched draws them
    // again. The flag stays true until the reply comes, and the choice of timeline below relies on
    // that.
    for (int team = 0; team < threeTeams::COUNT; ++team)
        m_teamPanels[team]->init(Teams::getTeamDataPointerBySlot(team), team, this);
    showCost(m_labelTotalCost, Teams::getTeamTotalCost(), Teams::getMatchlessPlayerTotalCost());
    run(m_isRequestTeamsData ? FETCHING : CCB_TIMELINE_SCENEIN);
}

void CCBSceneMatchlessQuestTop::fetchTeams()
{
    // Teams and helpers are emptied before the request, so none from an earlier quest are shown
    // meanwhile. The reply fills in the teams and their cost limit but no helpers, so one must be
    // chosen for each team afterwards.
    Teams::initMatchlessTeams();
    DungeonSelect::matchlessTeamsGuestsData = {};
    LocalTeams::initTeamData();
    request(threeTeams::fetch(DungeonSelect::questId, DungeonSelect::areaId,
        [this](QNHttpResponseData& reply) { teamsFetched(json::integer(reply.getBody(), "first_flag") == 1); }));
}

void CCBSceneMatchlessQuestTop::teamsFetched(bool isFirstVisit)
{
    // Cleared only once the reply is here, so that coming back from a choosing screen keeps the
    // player's changes instead of fetching over them. The copy made below is static for the same
    // reason: it has to outlive this screen, which is left and opened again between changes.
    m_isRequestTeamsData = false;
    m_isFirstVisit = isFirstVisit;
    Teams::copyMatchlessTeamMember(&m_topLocalMatchlessTeamsData); // Before the recommendation, which is a change too.
    if (isFirstVisit) {
        RecommendParty recommendation;
        recommendation.initialize(RecommendParty::THREE_TEAMS);
        recommendation.setRecommendParty(-1);
    }
    panelRefresh();
    run(CCB_TIMELINE_SCENEIN);
}

void CCBSceneMatchlessQuestTop::panelRefresh()
{
    showCost(m_labelTotalCost, Teams::getTeamTotalCost(), Teams::getMatchlessPlayerTotalCost());
    for (Panel* const panel : m_teamPanels)
        panel->refresh(Teams::getTeamDataPointerBySlot(panel->getTeamNo()));
}

void CCBSceneMatchlessQuestTop::onReady(std::string_view)
{
    // The exchange clears the flag as it reads it, so the lesson opens only once for a first
    // visit.
    if (!std::exchange(m_isFirstVisit, false))
        return;
    m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(getEtoENode(), this, LESSON_OK);
    continueLesson();
}

void CCBSceneMatchlessQuestTop::continueLesson()
{
    // The key of the message on show is its index in LESSON, so no other counter is needed. With
    // four messages, key 2 leads to the last one at index 3; key 3 gives 4, which is past the end,
    // and the navigator closes.
    const int next = m_navigator->getMessageKey() + 1;
    const bool goesOn = next < std::ssize(LESSON);
    if (goesOn)
        m_navigator->setMessage(LESSON[next].text, LESSON[next].face, next);
    else
        m_navigator->close();
    // Buttons and panels stay shut while a message is up and open again along with its closing.
    holdInput(goesOn);
}

void CCBSceneMatchlessQuestTop::setInputEnabled(bool on)
{
    m_ccbButtonBack->setTouchEnabled(on);
    m_ccbButtonNext->setTouchEnabled(on);
    for (Panel* const panel : m_teamPanels)
        panel->setTouchEnable(on);
}

void CCBSceneMatchlessQuestTop::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // The navigator's button and those of the dialogs both answer here, and only the name tells
    // them apart.
    if (name == LESSON_OK)
        continueLesson();
    else
        closeOwnDialog();
}

// ---- The panels

void CCBSceneMatchlessQuestTop::edit(const Panel* panel, const char* screen)
{
    playSe(SE_TAP);
    // The screens opened from here take no parameters for the team and place: they read these two
    // values, which must therefore be set before leaving.
    Teams::m_currentSelectedTeamNo = panel->getTeamNo();
    Teams::m_selectCastType = panel->getSelectedCastType();
    setSceneOut(screen);
}

void CCBSceneMatchlessQuestTop::matchlessQuestPanelThumbnailTapEvent(Panel* panel)
{
    // The helper is not a card from the box, so his place leads to another screen, which is told
    // the team's number separately.
    if (panel->getSelectedCastType() == Panel::GUEST_PLACE) {
        CCBSceneQuestFriendHelp::setMatchLessState(panel->getTeamNo());
        edit(panel, SCENE_QUEST_FRIEND_HELP);
    } else {
        CCBSceneMatchlessQuestWarriorSelectNormal::m_backSceneFile = SCENE_MATCHLESS_QUEST_TOP;
        edit(panel, SCENE_MATCHLESS_QUEST_WARRIOR_SELECT_NORMAL);
    }
}

void CCBSceneMatchlessQuestTop::pressedTeamStatus(Panel* panel)
{
    edit(panel, SCENE_MATCHLESS_QUEST_TEAM);
}

void CCBSceneMatchlessQuestTop::pressedTeamSelectAll(Panel* panel)
{
    CCBSceneMatchlessQuestWarriorSelect::m_backSceneFileName = SCENE_MATCHLESS_QUEST_TOP;
    edit(panel, SCENE_MATCHLESS_QUEST_WARRIOR_SELECT);
}

// Null for an empty place.
static Dictionary* statusOfPlace(int team, int place)
{
    if (place == QuestTeamPanel::GUEST_PLACE) {
        // A helper's data without a "leader" counts as an empty place, so a long tap there does
        // nothing.
        const Dictionary* const helper = DungeonSelect::getMatchLessGuestData(team);
        return helper && helper->dictionary("leader")
                   ? CCBSceneStatus::createParameterFromLeader(*helper, SCENE_MATCHLESS_QUEST_TOP)
                   : nullptr;
    }
    // TEAM_PLACES turns the number of a place into a field of SaveTeamData. The helper's place has
    // no such field and must be dealt with before this.
    const int card = Teams::getTeamDataBySlot(team).*TEAM_PLACES[place];
    if (card == NO_CARD)
        return nullptr;
    return CCBSceneStatus::createParameterFromInventoryId(
        card, SCENE_MATCHLESS_QUEST_TOP, CCB_TIMELINE_SCENEFROMSTATUS);
}

void CCBSceneMatchlessQuestTop::matchlessQuestPanelThumbnailLongTapEvent(Panel* panel)
{
    if (Dictionary* const parameter = statusOfPlace(panel->getTeamNo(), panel->getSelectedCastType()))
        visitStatus(parameter);
}

static void checkVoiceIndex()
{
    for (SaveTeamData& team : Teams::m_localMatchlessTeamsData.teams)
        repairVoice(team);
}

void CCBSceneMatchlessQuestTop::pressedChange(Panel* panel)
{
    // Exchanges a team with the one before it: from panel 2, teams 2 and 1 change places. The
    // first panel must not send this, as `before` would be -1.
    const int team = panel->getTeamNo(), before = team - 1;
    playSe(SE_TAP);
    std::swap(*Teams::getTeamDataPointerBySlot(team), *Teams::getTeamDataPointerBySlot(before));
    // Helpers are stored apart from the teams, so they are swapped as well; otherwise each would
    // stay behind and join the wrong team.
    std::swap(DungeonSelect::matchlessTeamsGuestsData.at(team), DungeonSelect::matchlessTeamsGuestsData.at(before));
    checkVoiceIndex();
    // The store has changed already, but the panels still show the old order until CHANGE_IN ends.
    // Input is held meanwhile, so that nothing is tapped on a panel that shows another team; the
    // end of CHANGE_OUT gives it back.
    holdInput(true);
    for (const int changed : {team, before})
        m_teamPanels[changed]->getAnimationManager()->run(Panel::CHANGE_IN);
}

void CCBSceneMatchlessQuestTop::completedAnimationMatchlessPanel(std::string_view timeline, Panel* panel)
{
    // The panel takes its new content between the two timelines. Each panel keeps its own number
    // and just reads what now stands in that slot.
    if (timeline == Panel::CHANGE_IN) {
        panel->refresh(Teams::getTeamDataPointerBySlot(panel->getTeamNo()));
        panel->getAnimationManager()->run(Panel::CHANGE_OUT);
    } else if (timeline == Panel::CHANGE_OUT) {
        holdInput(false);
    }
}

// ---- Going on

// What keeps the teams from setting out; null when nothing does.
static const char* hindrance()
{
    // Only the first hindrance found is told: a team without a leader comes before a missing
    // helper, and the cost comes last. One team lacking either is enough to stop all three.
    if (std::ranges::count(Teams::m_localMatchlessTeamsData.teams, NO_CARD, &SaveTeamData::leader) > 0)
        return "リーダーを選んで下さい。";
    if (std::ranges::any_of(DungeonSelect::matchlessTeamsGuestsData, [](const Dictionary* helper) { return !helper; }))
        return "援軍を選んで下さい。";
    return Teams::isCostOverMatchlessTeams() ? "総コストがオーバーしています。" : nullptr;
}

void CCBSceneMatchlessQuestTop::pressedButtonNext(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    if (const char* const reason = hindrance()) {
        openOwnDialog({"進軍確認", {reason}, ScreenNotice::ok("charge_not_ok")});
        return;
    }
    checkVoiceIndex();
    DungeonSelect::geustData = nullptr;
    setSceneOut(SCENE_MATCHLESS_QUEST_START_CHECK);
}

// ---- Turning back

void CCBSceneMatchlessQuestTop::pressedBack(Object*, unsigned)
{
    if (hasOwnDialog()) {
        playSe(SE_TAP);
        closeOwnDialog();
    } else if (takesInput()) {
        playSe(SE_BACK);
        saveAndLeave(SCENE_QUEST);
    }
}

void CCBSceneMatchlessQuestTop::pressedFooterMenu(Object* sender)
{
    // The sender carries the name of the scene to open; any other kind of sender is ignored.
    if (const auto* const file = as<String>(sender))
        saveAndLeave(file->text());
}

void CCBSceneMatchlessQuestTop::saveAndLeave(const std::string& file)
{
    // With changes, the scene is left only from the answer to the save. `file` is captured by
    // value because that answer can come after this method has returned.
    if (Teams::isExitChangeMember(&m_topLocalMatchlessTeamsData))
        request(threeTeams::save([this, file](QNHttpResponseData&) { changeScene(file); }));
    else
        changeScene(file);
}

void CCBSceneMatchlessQuestTop::changeScene(const std::string& file)
{
    // Only the quest screen needs its areas restored and a timeline of its own to come in by; the
    // footer's other targets get neither.
    if (file == SCENE_QUEST)
        chosenQuest::returnToItsAreas();
    setSceneOut(file, {.in = file == SCENE_QUEST ? "SceneFromFriendHelp" : ""});
}
