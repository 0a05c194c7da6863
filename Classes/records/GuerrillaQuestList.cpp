/*
 * Fills and queries three static lists: quest periods, periods opened by ticket, and ticket
 * counts. The parse functions replace a whole list from a reply, while the update functions change
 * single records and leave the others alone. Both kinds of update go through recordOf(), so an
 * unknown serial id becomes a new record.
 */
#include "records/GuerrillaQuestList.h"

#include "common/Json.h"

#include <algorithm>

static void parse(std::vector<GuerrillaQuestData>& list, const picojson::array& quests)
{
    // Emptied first, so a quest absent from the new reply disappears.
    list.clear();
    for (const picojson::value& entry : quests) {
        const picojson::object& quest = json::object(entry);
        list.push_back({json::integer64(quest, "commence_date"), json::integer64(quest, "complete_date"),
            json::text(quest, "serialid")});
    }
}

// The record of this serial id, or a new one at the end.
template <class Record>
static Record& recordOf(std::vector<Record>& list, const std::string& serialId)
{
    // A linear search; if an id occurs twice, the first record wins. The returned reference lasts
    // only until the list next grows, so callers write to it at once.
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const Record& record) { return record.serialId == serialId; });
    if (found != list.end())
        return *found;
    list.emplace_back().serialId = serialId;
    return list.back();
}

void GuerrillaQuestList::parseGuerrillaData(const picojson::array& quests)
{
    parse(guerrillaList, quests);
}

void GuerrillaTicketQuestList::parseGuerrillaTicketData(const picojson::array& quests)
{
    parse(guerrillaTicketList, quests);
}

void GuerrillaTicketQuestList::updateGuerrillaTicketData(const std::string& serialId, int64_t start, int64_t end)
{
    GuerrillaQuestData& quest = recordOf(guerrillaTicketList, serialId);
    quest.start = start;
    quest.end = end;
}

void QuestTicketDataList::parseQuestTicketData(const picojson::object& tickets)
{
    questTicketList.clear();
    // The keys are not kept; a ticket is identified by its "serialid" field.
    for (const auto& [key, entry] : tickets) {
        const picojson::object& ticket = json::object(entry);
        questTicketList.push_back({json::integer(ticket, "count"), json::text(ticket, "serialid")});
    }
}

void QuestTicketDataList::updateCounts(const picojson::object& tickets)
{
    // Unlike parseQuestTicketData(), no clearing here: tickets that the reply omits keep their
    // counts.
    for (const auto& [key, entry] : tickets) {
        const picojson::object& ticket = json::object(entry);
        setQuestTicketCount(json::text(ticket, "serialid"), json::integer(ticket, "count"));
    }
}

int QuestTicketDataList::getQuestTicketCount(const std::string& serialId)
{
    for (const QuestTicketData& ticket : questTicketList) {
        if (ticket.serialId == serialId)
            return ticket.count;
    }
    // An unlisted ticket counts as none held, and asking adds no record.
    return 0;
}

void QuestTicketDataList::setQuestTicketCount(const std::string& serialId, int count)
{
    recordOf(questTicketList, serialId).count = count;
}
