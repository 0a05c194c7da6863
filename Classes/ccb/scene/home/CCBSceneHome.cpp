/*
 * Fetches in one request what the menus show, then decides which screen comes first. Entering
 * clears what earlier screens left; after that either the tutorial's next lesson is chosen or the
 * request is sent. The reply is split among the static stores of other classes, and the choice of
 * the next screen reads those stores, so parsing has to be finished first. Both ways end with the
 * scene-out timeline, and the screen opens when that timeline is over. File, timeline and scene
 * parameter must therefore be set before it runs.
 */
#include "ccb/scene/home/CCBSceneHome.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/quest/CCBScenePartsLoading.h"
#include "ccb/scene/boot/CCBSceneConnection.h"
#include "ccb/scene/boot/CCBSceneFirstUserName.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/home/CCBSceneLoginBonus.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "master/QuestData.h"
#include "records/AreaStepAnime.h"
#include "records/CampaignDataList.h"
#include "records/GachaLayoutData.h"
#include "records/GuerrillaQuestList.h"
#include "records/InviteData.h"
#include "records/LoginBonusRouletteData.h"
#include "records/MypageData.h"
#include "save/FreePlaces.h"

#include <vector>

using namespace engine;

LAYOUT_CLASS(CCBSceneHome);

static constexpr char BONUS_FOLDER[] = "interface/bonus/";

void CCBSceneHome::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneHome::enter()
{
    CCBSceneGacha::downloadCountClear();
    CCBSceneLayer::enter();
    GachaLayoutDataManager::sharedGachaLayoutManager()->clear();
    // The end of the scene-out has to come back to this object, because
    // completedAnimationSequenceNamed() is what opens the next screen.
    setAnimationManager(Timelines::of(this), this);
    dropAllPictures();
    CCBScenePartsFooter::resetMainSceneType();
}

void CCBSceneHome::entered()
{
    CCBSceneLayer::entered();
    if (QNCommon::isTutorial())
        goToLesson(getTutorialStep());
    else
        startHttpRequest();
}

// ---- The tutorial

namespace {

struct Lesson {
    int from; // up to the next row's
    const char* screen;
    // A row without a third value sends the player back to the first step of its own lesson.
    int step = from; // at which that screen expects the player
};

}

// The rows must stay in ascending order of their first step, because goToLesson() takes the last
// row that does not lie above the player's step.
static constexpr Lesson LESSONS[] = {
    {LESSON_FIRST_BATTLE, SCENE_PROLOGUE},
    {LESSON_NAME, SCENE_SCENARIO},
    {LESSON_TEAM, SCENE_WARRIOR, LESSON_DRAWN}, // the lesson in teams, whose steps follow the draw
    {LESSON_TEAM_SAVED, SCENE_WARRIOR},
    {LESSON_FEED, SCENE_POWER_UP_RESULT},
    {LESSON_AWAKEN, SCENE_EVOLUTION},
    {LESSON_AWAKENED, SCENE_EVOLUTION_BASE_SELECT},
    {LESSON_SECOND_BATTLE, SCENE_SCENARIO},
    {LESSON_GACHA, SCENE_CONNECTION},
    {LESSON_DRAWN, SCENE_WARRIOR},
};

// A lesson that was left in its middle begins anew.
void CCBSceneHome::goToLesson(int step)
{
    // Beginning with the first row gives a step below the whole table a lesson too.
    const Lesson* lesson = LESSONS;
    for (const Lesson& row : LESSONS)
        lesson = row.from <= step ? &row : lesson;
    // From here on the row's step counts, not the one passed in. A player who left between
    // LESSON_TEAM and LESSON_TEAM_SAVED, for instance, is set to LESSON_DRAWN and sent to the
    // teams.
    setTutorialStep(lesson->step);
    m_nextSceneFile = lesson->screen;
    if (lesson->step == LESSON_NAME)
        CCBSceneScenario::setScenario("prologue02", false, SCENE_FIRST_USER_NAME);
    else if (lesson->step == LESSON_SECOND_BATTLE)
        CCBSceneFirstUserName::queueStories();
    else if (lesson->step == LESSON_GACHA)
        setSceneParameter(CCBSceneConnection::createParameterFromType(CCBSceneConnection::FIRST_QUEST, "SceneInQuest"));
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
}

// ---- The request

static picojson::value keysOf(const std::vector<int>& places)
{
    picojson::array keys;
    for (const int place : places)
        keys.push_back(json::value(QNSaveDataManager::keyOf(place)));
    return picojson::value(keys);
}

picojson::object CCBSceneHome::createPostData()
{
    // A name here merely asks for a part. To have an effect, the part also needs a reader, such as
    // a row in the tables of parseResponseData().
    static constexpr const char* COMMANDS[] = {"loginbonus", "gachalayout", "helpcount", "attention", "information",
        "guerrilladata", "savedata", "friendlist", "campaigndata", "powerupcampaigndata", "laststory", "roulette",
        "getrestriction", "getnewcount", "loginmessagelist", "questticketlist", "mypagebanner", "queststartcharacter"};
    static constexpr int PLACES = 5;

    picojson::array commands;
    for (const char* command : COMMANDS)
        commands.push_back(json::value(command));
    const picojson::object places{
        {"character", keysOf(freeCardPlaces(PLACES))}, {"item", keysOf(freeItemPlaces(PLACES))}};
    picojson::object body{{"cmd", picojson::value(commands)}, {"inventoryid", picojson::value(places)}};
    // The result is kept in a member because parseResponseData() needs it again, next to the
    // counts that the server sends.
    m_nLocalUnreadMail = MailStore::describe(body, QNCommon::getServerClock());
    return body;
}

void CCBSceneHome::startHttpRequest()
{
    httpRequest("load", createPostData(), {this, &CCBSceneHome::onHttpRequestCompleted}, 1);
}

// The request is built anew and not repeated from a copy, so the free places and the mail are
// described as they are at the time of the tap.
void CCBSceneHome::answerButton(const std::string& name)
{
    if (name != ERROR_DIALOG_OK)
        return;
    playSe(SE_TAP);
    startHttpRequest();
}

void CCBSceneHome::onHttpRequestCompleted(Node*, Object* response)
{
    // A refused reply, or one that announces new assets, ends here: nothing of it is stored and no
    // screen is chosen.
    QNHttpResponseData reply(response);
    if (isRefused(reply) || noticeNewAssets(reply))
        return;
    updateServerData(&reply);
    setDateChanged(false);
    parseResponseData(reply);
    changeScene();
}

// ---- The reply

static void readInformation(const picojson::object& information)
{
    if (information.empty())
        return;
    // The archive's name is taken over even if the notice itself is an old one, so it stands
    // before the comparison below.
    CCBSceneInformation::m_baseUrlKey = json::text(information, "dl");
    const int notice = json::integer(information, "announce_id");
    // Ids are expected to grow. With 12 seen, a reply with 12 or 11 changes nothing, while 13 is
    // stored as seen and raises the flag that leads to the notices.
    if (CCBSceneInformation::getViewTag() >= notice)
        return;
    CCBSceneInformation::setViewTag(notice);
    CCBSceneInformation::m_bBootInformation = true;
}

static void readGachaLayouts(const picojson::object& layouts)
{
    GachaLayoutDataManager::sharedGachaLayoutManager()->parseGachaLayoutData(layouts);
}

static void readQuestStartCharacters(const picojson::array& cards)
{
    QuestStartCharacterList::parseQuestStartCharacterData(cards);
    // The choice follows the parsing, so that it is made with the list that has just arrived.
    CCBScenePartsLoading::chooseCharacter();
}

void CCBSceneHome::parseResponseData(const QNHttpResponseData& reply)
{
    // Each row ties a key of the reply to its reader. A key that the reply lacks is passed over,
    // and its reader does not run, so that store keeps what it had before.
    static constexpr struct {
        const char* key;
        void (*read)(const picojson::object& part);
    } OBJECTS[] = {
        {"loginbonus", CCBSceneLoginBonus::parseLoginBonusData},
        {"gachalayout", readGachaLayouts},
        {"helpcount", CCBScenePopUpInformation::parseHelpCount},
        {"attention", CCBScenePopUpInformation::parseAttention},
        {"information", readInformation},
        {"questticketlist", QuestTicketDataList::parseQuestTicketData},
        {"mypagebanner", MypageBannerList::parseMypageBannerData},
        {"roulette", LoginBonusRouletteData::parse},
        {"getrestriction", readRestrictions},
        {"loginmessagelist", CCBSceneLoginBonusMessage::parseMessageList},
    };
    static constexpr struct {
        const char* key;
        void (*read)(const picojson::array& part);
    } ARRAYS[] = {
        {"guerrilladata", GuerrillaQuestList::parseGuerrillaData},
        {"ticketdata", GuerrillaTicketQuestList::parseGuerrillaTicketData},
        {"queststartcharacter", readQuestStartCharacters},
        {"campaigndata", CampaignDataList::parseQuestCampaignData},
        {"powerupcampaigndata", CampaignDataList::parsePowerUpCampaignData},
    };

    // Switched off beforehand because a reply without a "roulette" part never reaches the parser.
    // A roulette from an earlier reply would otherwise come up again in wrapNextScene().
    LoginBonusRouletteData::enabled = false;
    for (const auto& [key, read] : OBJECTS) {
        picojson::object part;
        if (reply.getObject(part, key))
            read(part);
    }
    for (const auto& [key, read] : ARRAYS) {
        picojson::array part;
        if (reply.getArrayObject(part, key))
            read(part);
    }
    replaceSaveData(reply);

    // This part stands outside the tables because its reader also wants the number of unread mails
    // from the time of the request.
    picojson::object counts;
    if (!reply.getObject(counts, "getnewcount"))
        return;
    CCBScenePopUpInformation::parseGetNewCount(counts, m_nLocalUnreadMail);
    // The flag is raised here but not lowered when the number is zero.
    if (m_nLocalUnreadMail > 0)
        CCBSceneFriendsMailbox::m_IsTransitionFromHome = true;
}

// ---- The next screen

void CCBSceneHome::changeScene()
{
    // While a purchase is being dealt with, the function returns without choosing, and later runs
    // again from its top.
    AreaStepAnime::clear();
    if (processPurchased(0)) // It comes back here when the server has answered for it.
        return;
    // The order matters: wrapNextScene() packs up the target that chooseNextScene() has just set.
    chooseNextScene();
    wrapNextScene();
    QuestData::getNormalQuestProgress(CCBSceneQuest::m_nStoryType, CCBSceneQuest::m_isAllClear);
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneHome::chooseNextScene()
{
    // The presents come first, then an unseen notice, then the pop-up or my page. The later stops
    // are not lost: the presents' screen asks for them again when it leaves, and the notices go
    // back to the file stored here. With both a present and a new notice the way is presents,
    // notices, then pop-up or my page.
    const char* const notices = CCBScenePopUpInformation::checkUpdate() ? SCENE_POP_UP_INFORMATION : SCENE_MYPAGE;
    // Not each branch below sets a timeline, so an old one must not remain.
    m_nextSceneTimeline.clear();
    if (CCBSceneLoginBonus::checkLoginBonusData()) {
        m_nextSceneFile = "interface/bonus/CCBSceneLoginBonus.ccbi";
        CCBSceneInformation::m_returnSceneFile = notices;
    } else if (CCBSceneInformation::m_bBootInformation) {
        m_nextSceneFile = SCENE_INFORMATION;
        m_nextSceneTimeline = CCB_TIMELINE_SCENEIDLE;
        CCBSceneInformation::m_returnSceneFile = notices;
    } else {
        m_nextSceneFile = notices;
        if (m_nextSceneFile == SCENE_MYPAGE)
            m_nextSceneTimeline = CCB_TIMELINE_SCENEIN;
    }
}

// The roulette and the login messages come before it, and get to know where they lead.
void CCBSceneHome::wrapNextScene()
{
    static constexpr char ROULETTE[] = "interface/bonus/CCBSceneLoginRoulette.ccbi";

    const bool hasRoulette = LoginBonusRouletteData::enabled;
    // With presents waiting, the messages are left to CCBSceneLoginBonus::leave(), which puts them
    // in after the last page. With a roulette, they do not open from here either.
    m_bMessageWithTimeline =
        !hasRoulette && !CCBSceneLoginBonus::checkLoginBonusData() && !CCBSceneLoginBonusMessage::m_messageList.empty();
    if (!hasRoulette && !m_bMessageWithTimeline)
        return;
    // The target has to be packed before the next two lines overwrite it. If my page was chosen
    // and messages wait, the parameter carries my page with its scene-in, and the message screen
    // takes its place as the file to open.
    setSceneParameter(CCBSceneLoginBonusMessage::createParameter(m_nextSceneFile, m_nextSceneTimeline));
    m_nextSceneFile = hasRoulette ? ROULETTE : CCBSceneLoginBonusMessage::FILE_PATH;
    m_nextSceneTimeline = CCB_TIMELINE_SCENEIN;
}

void CCBSceneHome::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline != CCB_TIMELINE_SCENEOUT)
        return;
    CCBSceneManager* const manager = CCBSceneManager::sharedCCBSceneManager();
    // The files of the bonus folder are given with their full path and need the other call. The
    // presents and the roulette get an empty timeline even if one is set; just the messages pass
    // theirs on.
    if (m_nextSceneFile.starts_with(BONUS_FOLDER))
        manager->openSceneByFullPath(
            m_nextSceneFile, m_bMessageWithTimeline ? m_nextSceneTimeline : "", getSceneParameter());
    else
        manager->openScene(m_nextSceneFile, m_nextSceneTimeline, getSceneParameter());
}
