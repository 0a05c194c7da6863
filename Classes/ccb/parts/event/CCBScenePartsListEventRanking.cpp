/*
 * Draws the ranking out of the shared RankingListData::dataObject, either the first ten with the
 * places of "range_rank", or the places of "myrank". createRows turns the JSON entries into Place
 * values, in the order in which they are shown, and hands each to a row that fills its labels.
 * Data must be in dataObject before the list is built, as nothing here loads it. changeList
 * switches between the two views and builds the list again from the same data.
 */
#include "ccb/parts/event/CCBScenePartsListEventRanking.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/event/EventPrize.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "protocol/Ids.h"
#include "records/RankingListData.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsEventRankingCaption);
LAYOUT_CLASS(CCBScenePartsEventRankingInfo);
LAYOUT_CLASS(CCBScenePartsListEventRanking);

using Place = CCBScenePartsEventRankingInfo::RankingListData;

CCBScenePartsEventRankingCaption* CCBScenePartsEventRankingCaption::readObjFile(const std::string& text)
{
    static constexpr char LAYOUT[] = "interface/sceneparts/CCBScenePartsEventRankingCaption.ccbi";

    auto* const caption = as<CCBScenePartsEventRankingCaption>(LayoutReader::readOrEmpty(LAYOUT));
    // A missing layout gives null here, so the text is set only on a caption that was read.
    if (caption)
        caption->setText(text);
    return caption;
}

// ---- A place

void CCBScenePartsEventRankingInfo::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbIcon", m_ccbIcon);
    layout.member("m_ccbRankNum", m_ccbRankNum);
    layout.member("m_ccbUserName", m_ccbUserName);
    layout.member("m_ccbRankAllPointNum", m_ccbRankAllPointNum);
    layout.member("m_ccbLine", m_ccbLine);
    layout.member("m_ccbIpperGramdIcon", m_ccbIpperGramdIcon);
}

void CCBScenePartsEventRankingInfo::setInfomation(const RankingListData& data, int index, int count)
{
    if (m_ccbIcon) {
        // A place without a leader shows the official thumbnail; otherwise the serialid is wrapped
        // as a card prize, so that EventPrize finds its picture or the dummy.
        m_ccbIcon->addChild(data.serialid == NO_ID
                                ? Sprite::create("images/parts/thmb_official.png")
                                : Sprite::create(EventPrize{REWARD_CARD, data.serialid, ""}.picture()));
    }
    showText(m_ccbUserName, data.name);
    showNumber(m_ccbRankNum, data.rank);
    showNumber(m_ccbRankAllPointNum, data.point);
    // The line separates rows, so the last one goes without: of 12 rows, index 11 hides it.
    showNode(m_ccbLine, index != count - 1);
    if (data.isTop && m_ccbIpperGramdIcon) {
        // Ranks 1, 2 and 3 give A, B and C, the rest D. The range test comes first because rank -
        // 1 is an index into "ABC".
        const char grade = data.rank >= 1 && data.rank <= 3 ? "ABC"[data.rank - 1] : 'D';
        m_ccbIpperGramdIcon->setFrame(SpriteFrame::fromFile(format("images/reward/GradeIcon%c.png", grade)));
    }
}

// ---- The list

CCBScenePartsListEventRanking::ListType CCBScenePartsListEventRanking::changeList()
{
    // The type must change before createList, since createRows reads it to choose its data and
    // caption.
    m_listType = m_listType == OVERALL ? AROUND_PLAYER : OVERALL;
    createList();
    return m_listType;
}

static Place placeOf(const picojson::object& entry, int rank, bool isTop)
{
    // The rank comes from the caller: "toprank" has it as the key of an entry, the other groups as
    // a field within.
    return {json::text(entry, "serialid"), json::text(entry, "name"), rank, json::integer(entry, "point"), isTop};
}

static std::vector<Place> firstTen()
{
    std::vector<Place> places;
    // Without "toprank" the result is empty. With it there are ten places, and a rank that has no
    // entry is filled with a placeholder of 0 points that says the tally is still running.
    for (int rank = 1; rank <= 10 && json::has(RankingListData::dataObject, "toprank"); ++rank) {
        const auto& entry = json::object(json::object(RankingListData::dataObject, "toprank"), std::to_string(rank));
        places.push_back(entry.empty() ? Place{NO_ID, "現在集計中です", rank, 0, true} : placeOf(entry, rank, true));
    }
    return places;
}

static void addByRank(std::vector<Place>& places, const char* key)
{
    // Marks where the new places begin, so that the sort below leaves those already in the list,
    // the first ten, where they are.
    const auto before = std::ssize(places);
    for (const auto& [name, entry] : json::object(RankingListData::dataObject, key)) {
        if (entry.is<picojson::object>())
            places.push_back(placeOf(json::object(entry), json::integer(json::object(entry), "rank"), false));
    }
    // The JSON object is ordered by its keys as text, where "10" comes before "2", so the places
    // are sorted by their number. Equal ranks keep the order of their keys.
    std::ranges::stable_sort(places.begin() + before, places.end(), {}, &Place::rank);
}

void CCBScenePartsListEventRanking::createRows()
{
    const bool isOverall = m_listType == OVERALL;
    std::vector<Place> places = isOverall ? firstTen() : std::vector<Place>();
    addByRank(places, isOverall ? "range_rank" : "myrank");

    createCaption(isOverall ? "総合ランキング" : "ランキング詳細");
    // Around the player an empty list gets a row of its own in place of the ranking; the overall
    // view has no such row.
    if (!isOverall && places.empty())
        append(readRow("CCBScenePartsEventRankingCountNow"));
    // Counted over both groups together, so the first ten and the range after them form one run
    // and only its very last row lacks the line.
    const int count = static_cast<int>(places.size());
    for (int index = 0; index < count; ++index) {
        // Both layouts are read as the same row class and differ in looks. A row that can't be
        // read is left out, and the others keep their index.
        if (auto* const row = readRow<CCBScenePartsEventRankingInfo>(
                places[index].isTop ? "CCBScenePartsEventRankingInfo" : "CCBScenePartsEventRankingInfoBorder")) {
            row->setInfomation(places[index], index, count);
            append(row);
        }
    }
}
