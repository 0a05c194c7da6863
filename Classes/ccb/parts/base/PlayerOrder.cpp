#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/parts/card/CardOrder.h"
#include "common/QNCommon.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "util/CCTime_t.h"

#include <utility>

using namespace engine;

// Behind the targets of the sort button: they decide between equals, in the order of TIE_BREAKS. The last four are set
// by the list of rivals.
enum Key { REGISTRATION = 2, ATTRIBUTE = 3, RARITY = 9, NUMBER = 10, LEVEL = 11, FRIEND = 12 };
static constexpr Key TIE_BREAKS[] = {FRIEND, ATTRIBUTE, RARITY, NUMBER, LEVEL};

CharacterParameter CCBScenePartslListContainer::getCharacterParameterFromLeaderData(const Dictionary& leader)
{
    return cardOf(QNCommon::leaderCard(leader));
}

static int64_t time(const Dictionary& row, const char* key)
{
    const auto* const time = row.get<CCTime_t>(key);
    return time ? time->value() : 0;
}

SortOrderValueButtonList CCBScenePartslListContainer::calcSortOrder(
    const Dictionary& row, const CharacterParameter& leader, int tag)
{
    const int rarity = leader.getRarity();
    return {
        tag, {row.integer("favorite"), time(row, "friend_active"), time(row, "register_time"),
                 leader.getAttributeDueToCalcSortOrder(), leader.getHp(), leader.getAtk(), leader.getHeal(), rarity,
                 weaponWeight(leader.getCharType1()), rarity, leader.getNo(), leader.getLv(), row.integer("friend")}};
}

bool CCBScenePartslListContainer::compare(const SortOrderValueButtonList& a, const SortOrderValueButtonList& b)
{
    // The oldest registration comes first, and the attributes go from the first to the last; else more is better.
    const auto sortOderPriorityCheck = [&](int key) {
        const bool ascends = key == REGISTRATION || key == ATTRIBUTE;
        return ascends ? a.keys[key] < b.keys[key] : a.keys[key] > b.keys[key];
    };
    if (a.keys[g_SortTargetButtonList] != b.keys[g_SortTargetButtonList])
        return sortOderPriorityCheck(g_SortTargetButtonList);
    for (const Key key : TIE_BREAKS) {
        if (a.keys[key] != b.keys[key])
            return sortOderPriorityCheck(key);
    }
    return a.tag > b.tag;
}
