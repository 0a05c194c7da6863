/*
 * The hub of the ranking event: it gives EventTop the info call and the shared state to work with,
 * and turns the reply into standing, reward badge and period. readStanding copies the reply into
 * the statics of EventQuestInfo, from which the reward count is then summed, so it has to run
 * before anything is shown. The remaining methods lead on to ranking, rewards and help, or
 * announce a new rank.
 */
#include "ccb/scene/event/CCBSceneQuestEventTop.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/event/CCBSceneEventAdvice.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Calendar.h"
#include "records/EventQuestInfo.h"
#include "records/RankingListData.h"

#include <ctime>
#include <numeric>

using namespace engine;
using Info = EventQuestInfo;

LAYOUT_CLASS(CCBSceneQuestEventTop);

CCBSceneQuestEventTop::CCBSceneQuestEventTop()
    : EventTop({.infoApi = "running/info",
        .marquee = "MQ004011",
        .background = BACKGROUND_MENU,
        .road = Info::type,
        .chosenQuestId = Info::questId,
        .feverEndTime = Info::feverEndTime,
        .questId = m_stockQuestId,
        .isFromHome = IsTransitioinFromHome})
{}

void CCBSceneQuestEventTop::bindLayout(LayoutBindings& layout)
{
    EventTop::bindLayout(layout);
    layout.member("m_ccbLabelRank", m_standing.rank);
    layout.member("m_ccbLabelPt", m_standing.points);
    layout.member("m_ccbLabelRanking", m_standing.place);
    layout.member("_num_rank_count", m_numRankCount);
    layout.member("_ccbLabelOpenTime", m_ccbLabelOpenTime);
    layout.member("m_ccbRewardCount", m_ccbRewardCount);
}

static void readStanding(const picojson::object& info)
{
    Info::pt = json::integer(json::object(info, "player"), "event_point", -1);
    Info::rank = json::integer(json::object(info, "player"), "hero_rank", 1);
    Info::ranking = json::integer(json::object(info, "ranking"), "rank", -1);
    Info::globalRewardCnt = json::integer(info, "global_reward_count");
    // The arrays count classes from 0, the reply names them from "1", so index 0 reads the entry
    // "1". rankPt is filled by the same index and has to be at least as long as rewardCnt.
    for (size_t classId = 0; classId < Info::rewardCnt.size(); ++classId) {
        const auto& ofClass = json::object(json::object(info, "area_level_reward"), std::to_string(classId + 1));
        Info::rewardCnt[classId] = json::integer(ofClass, "reward_count");
        Info::rankPt[classId] = json::integer(ofClass, "point");
    }
}

static std::string dateInJapan(int64_t time)
{
    // The time is shifted first and then split as UTC, so the result is the clock in Japan
    // whatever zone the device is set to. With the nine hours of Japan, time 0 gives 01/01 09:00.
    const time_t shifted = time + JAPAN;
    std::tm fields{};
    gmtime_r(&shifted, &fields);
    // tm_mon counts from 0, so January needs the 1 added.
    return format("%02d/%02d %02d:%02d", fields.tm_mon + 1, fields.tm_mday, fields.tm_hour, fields.tm_min);
}

// A quest without dates of its own lasts as long as the running event. Empty when there is none.
static std::string periodOf(const std::string& questId)
{
    MasterQuestCommonData quest;
    QNMasterDataManager::getQuestCommonData(questId, &quest);
    const auto start = QNCommon::parseJapanTime(quest.start_time), end = QNCommon::parseJapanTime(quest.end_time);
    // Both dates have to be readable. A quest with only one of them is treated as having none, so
    // a period never mixes a quest's date with the event's.
    const bool hasDates = start && end;
    if (!hasDates && !Info::isOpen())
        return "";
    return "期間:" + dateInJapan(hasDates ? *start : Info::startTime) + "ー"
           + dateInJapan(hasDates ? *end : Info::endTime);
}

void CCBSceneQuestEventTop::showStanding(const picojson::object& info)
{
    readStanding(info);
    m_standing.show();
    // The sum starts from the global count: 2 global rewards and classes with 1, 0 and 3 give a
    // badge of 6.
    showCountBadge(
        m_ccbRewardCount, std::reduce(Info::rewardCnt.begin(), Info::rewardCnt.end(), Info::globalRewardCnt));
    showText(m_ccbLabelOpenTime, periodOf(m_stockQuestId));
}

void CCBSceneQuestEventTop::showOrbs(int orbs)
{
    showNumber(m_numRankCount, orbs);
}

void CCBSceneQuestEventTop::openRanking()
{
    // RESULT_EVENT_OVER has its own answer: a notice opens in place of the ranking, and
    // RankingListData stays as it was.
    fetch({.api = "running/toprank",
        .done =
            [this](QNHttpResponseData& reply) {
                // Cleared first, so that a part missing from this reply does not linger from an
                // earlier one. Only keys that the reply has are copied.
                RankingListData::clear();
                for (const char* key : {"toprank", "range_rank", "myrank"}) {
                    if (reply.isKey(key))
                        RankingListData::dataObject[key] = json::find(reply.getBody(), key);
                }
                setSceneOut(SCENE_EVENT_RANKING);
            },
        .ownCodes = {{RESULT_EVENT_OVER, [this](QNHttpResponseData&) { openEventOver("_EventTopEventLimit"); }}}});
}

void CCBSceneQuestEventTop::openRewards()
{
    playSe(SE_TAP);
    setSceneOut(SCENE_EVENT_REWARD);
}

void CCBSceneQuestEventTop::openHelp()
{
    // The help screen copies this name when it is constructed, so it has to be set before the
    // change of scene for its way back to lead here.
    CCBSceneEventAdvice::m_backSceneName = SCENE_QUEST_EVENT_TOP;
    setSceneOut(SCENE_EVENT_ADVICE);
}

void CCBSceneQuestEventTop::openRankUpDialog(int rank)
{
    static constexpr int FONT_SIZE = 11; // for the long line to fit the screen

    // An empty notice gives a bare dialog, to which the line is added by hand in its own font
    // size. It is opened only after the text and the button are in it.
    DialogObj* const dialog = ScreenNotice{}.build(this);
    dialog->addItemString(
        format("騎士ランクが%dになりました。\n騎士ランク報酬画面で報酬を受け取ることができます。", rank), WHITE,
        FONT_SIZE, "info_1");
    dialog->addItemButtonGroupSetings(ScreenNotice::ok("rank_up_ok"), "button");
    openOwnDialog(dialog);
}
