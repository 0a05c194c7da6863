/*
 * Builds the three reward lists from the shared RankingListData::dataObject, which must be filled
 * before they are. Two of them turn its entries into RewardListData and give each a row with a get
 * button; the third shows a section of prizes for each group of final places. Presses on rows and
 * thumbnails arrive at the list, which passes them to its own delegate. Once a reward has been
 * claimed, getReward updates both the row and the shared data.
 */
#include "ccb/parts/event/EventRewardLists.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "records/RankingListData.h"

#include <algorithm>
#include <charconv>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListEventRewardArrival);
LAYOUT_CLASS(CCBScenePartsListEventRewardEiketu);
LAYOUT_CLASS(CCBScenePartsListEventRewardRanking);

// "12" and "reward_12" are 12; 0 without digits.
static int numberOfKey(std::string_view key)
{
    static constexpr std::string_view PREFIX = "reward_";

    if (key.starts_with(PREFIX))
        key.remove_prefix(PREFIX.size());
    // from_chars leaves the number as it is when it finds no digits or the value does not fit an
    // int, so such keys count as 0 and come first.
    int number = 0;
    std::from_chars(key.data(), key.data() + key.size(), number);
    return number;
}

// Of the entries that are objects, the lowest number first.
static std::vector<std::string> sortedKeys()
{
    std::vector<std::string> keys;
    for (const auto& [key, entry] : RankingListData::dataObject) {
        // Other values may lie beside the entries in the same object; they are no rewards and are
        // passed over.
        if (entry.is<picojson::object>())
            keys.push_back(key);
    }
    // As text "reward_10" would come before "reward_2"; by number it is 2, then 10. Keys with
    // equal numbers keep their text order.
    std::ranges::stable_sort(keys, {}, numberOfKey);
    return keys;
}

// The highest key first.
static std::vector<RewardListData> claimableRewards()
{
    std::vector<RewardListData> rewards;
    for (const std::string& key : sortedKeys()) {
        const picojson::object& entry = json::object(RankingListData::dataObject, key);
        // The key is kept so that getReward can find the entry again, and the id stays a JSON
        // value because it may be a number or a text.
        rewards.push_back({key, json::find(entry, "reward_id"), EventPrize::of(entry), json::text(entry, "name"),
            json::text(entry, "text"), json::integer(entry, "reaching"), json::integer(entry, "received") != 0});
    }
    // Keys 1, 2 and 10 are thus shown as 10, 2, 1.
    std::ranges::reverse(rewards);
    return rewards;
}

bool EventRewardList::getReward(const picojson::value& rewardId)
{
    if (!m_ccbContent)
        return false;
    for (const Ref<Node>& child : m_ccbContent->children()) {
        auto* const row = as<EventRewardRow>(child);
        // Children of another class, such as the texts above and below the rows, give null and are
        // skipped. The ids are compared as JSON values, so the number 5 does not match the text
        // "5".
        if (!row || row->getRewardData().rewardId != rewardId)
            continue;
        row->setState(EventRewardRow::RECEIVED);
        // The row is gone after the next build, so the mark must also be in the shared entry from
        // which claimableRewards reads "received".
        if (picojson::value& entry = RankingListData::dataObject[row->getRewardData().key];
            entry.is<picojson::object>())
            entry.get<picojson::object>()["received"] = json::value(true);
        return true;
    }
    return false;
}

void EventRewardList::pressedListThumbnail(int kind, const std::string& id)
{
    // Without a delegate the press has no effect.
    if (m_delegate)
        m_delegate->pressedListThumbnail(kind, id);
}

void EventRewardList::pressedGet(const RewardListData& reward)
{
    if (m_delegate)
        m_delegate->pressedGet(reward);
}

// ---- For event points

void CCBScenePartsListEventRewardArrival::createRows()
{
    static constexpr float PITCH = 60;

    for (const RewardListData& reward : claimableRewards()) {
        if (auto* const row = readRow<CCBScenePartsEventRewardInfo>("CCBScenePartsEventRewardInfo")) {
            row->setDelegate(this);
            appendInRoom(row, PITCH);
            row->setInfomation(reward);
        }
    }
}

// ---- For knight ranks

void CCBScenePartsListEventRewardEiketu::createRows()
{
    const std::vector<RewardListData> rewards = claimableRewards();
    const int count = static_cast<int>(rewards.size());
    // The texts frame the rows and are added even when there are no rewards.
    append(readRow("CCBScenePartsEventRewardTopText"));
    for (int index = 0; index < count; ++index) {
        if (auto* const row = readRow<CCBScenePartsEventEiketuRewardInfo>("CCBScenePartsEventEiketuRewardInfo")) {
            row->setDelegate(this);
            append(row);
            // The index and the count let the row hide its line when it is the last.
            row->setInfomation(rewards[index], index, count);
        }
    }
    append(readRow("CCBScenePartsEventRewardUnderText"));
}

// ---- For the final places

void CCBScenePartsListEventRewardRanking::createRows()
{
    static constexpr float BELOW = 40;

    // The tags of the new buttons start again at 0, so prizes from an earlier build must go first.
    m_thumbnailList.clear();
    const std::vector<std::string> keys = sortedKeys();
    for (const std::string& key : keys) {
        const picojson::object& section = json::object(RankingListData::dataObject, key);
        createCaption(json::text(section, "rank_text"));
        createThumbnail(json::object(section, "reward"));
        createRewardText(json::text(section, "text"));
        // The keys of a JSON object are unique, so this holds for every section but the last.
        if (key != keys.back())
            append(readRow("CCBScenePartsEventRewardLine"));
    }
    leaveRoom(BELOW);
}

// Side by side, around the middle.
void CCBScenePartsListEventRewardRanking::createThumbnail(const picojson::object& prizes)
{
    static constexpr int MOST = 5;

    std::vector<EventPrize> shown;
    for (int number = 1; number <= MOST; ++number) {
        const picojson::object& entry = json::object(prizes, std::to_string(number));
        // Prizes are numbered from "1" to "5". A missing number or an unshown kind leaves no gap,
        // as the places are worked out from the prizes that remain.
        if (const EventPrize prize = EventPrize::of(entry); !entry.empty() && prize.kind != REWARD_UNSHOWN)
            shown.push_back(prize);
    }
    // Half the span between the first and the last button is taken off the middle. At a width of
    // 320, three prizes stand at 110, 160 and 210, and a single one at 160.
    float x = (contentSize().width - EventPrize::BUTTON_SIZE * static_cast<float>(std::ssize(shown) - 1)) / 2;
    for (const EventPrize& prize : shown) {
        Button* const button = prize.createButton();
        button->addTarget({this, &CCBScenePartsListEventRewardRanking::pressedThumbnail}, TOUCH_UP_INSIDE);
        // The tag is the index that the prize gets by the push_back below. It runs on through all
        // sections: after a section of three, the next begins with 3.
        button->setTag(static_cast<int>(m_thumbnailList.size()));
        button->setX(x);
        // No room is taken for a single button, so that they all stay at one height; the room for
        // the whole row is taken once after the loop.
        appendInRoom(button, 0);
        m_thumbnailList.push_back(prize);
        x += EventPrize::BUTTON_SIZE;
    }
    leaveRoom(shown.empty() ? 0 : EventPrize::BUTTON_SIZE);
}

void CCBScenePartsListEventRewardRanking::createRewardText(std::string text)
{
    // setText runs first and answers the height of the block with its text, which is the room that
    // it is then given.
    if (auto* const block = readRow<CCBScenePartsEventRewardText>("CCBScenePartsEventRewardText"))
        appendInRoom(block, block->setText(withLineBreaks(std::move(text))));
}

void CCBScenePartsListEventRewardRanking::pressedThumbnail(Object* sender, unsigned)
{
    // The sender is one of the buttons from createThumbnail, so its tag is an index into
    // m_thumbnailList.
    const EventPrize& prize = m_thumbnailList.at(static_cast<Node*>(sender)->tag());
    pressedListThumbnail(prize.kind, prize.id);
}
