/*
 * Writes the rows of the active, leader and enemy skills. For each skill `addSkills` finds its
 * kind, lays the kind's columns over those of the section and adds the row; `addRelations` then
 * adds rows to strange_data that carry the skill's new id. The quests serve only to find the areas
 * that go with a quest's name.
 */
#include "content/master/packer/Naming.h"
#include "content/master/packer/Sources.h"
#include "engine/core/Text.h"

namespace content {

// The start check asks for a skill's replacement by the quest, the battle by the area.
static std::vector<std::string> withItsAreas(const Source& quests, const std::string& questName)
{
    std::vector<std::string> names{questName};
    // Does not stop at the first match, so quests that share the name all give their areas; a name
    // that fits none comes back alone.
    for (const Source& quest : need(quests, "quests").items) {
        if (need(quest, "quest").text != questName)
            continue;
        for (const Source& area : need(quest, "areas").items)
            names.push_back(need(area, "name").text);
    }
    return names;
}

// Whom a skill helps, what it may draw, and what takes its place in a quest: rows of one table that name its id.
static void addRelations(Tables& tables, const std::string& id, const Source& skill, const Source& quests)
{
    // Runs on through friends, draws and home, so that `no` and the key stay unique within the
    // skill: SK005002_01, SK005002_02.
    int count = 0;
    const auto add = [&](const std::string& other, const Place& place, const char* column, const Source& value) {
        Source columns;
        columns.place = place;
        columns.set("id", textSource(id, place));
        columns.set("no", textSource(std::to_string(++count), place));
        columns.set("value_1", textSource(other, place));
        columns.set(column, value);
        const std::string key = engine::format("%s_%02d", id.c_str(), count);
        tables.add("strange_data", key, key, columns, nullptr);
    };
    if (const Source* const friends = skill.find("friends")) {
        for (const Source& card : friends->items)
            add(card.text, card.place, "ratio", textSource("0", card.place));
    }
    if (const Source* const draws = skill.find("draws")) {
        for (const Source::Field& drawn : draws->fields)
            add(drawn.name, drawn.value.place, "ratio", drawn.value);
    }
    if (const Source* const home = skill.find("home")) {
        for (const Source::Field& quest : home->fields) {
            for (const std::string& name : withItsAreas(quests, quest.name))
                add(name, quest.value.place, "value_2", quest.value);
        }
    }
}

void addSkills(Tables& tables, const Source& kinds, const Source& skills, const Source& quests)
{
    static constexpr struct {
        const char *section, *prefix;
    } SECTIONS[] = {{"active", "SK"}, {"leader", "LS"}, {"enemy", "ES"}};

    for (const auto& [section, prefix] : SECTIONS) {
        const Source& rules = need(kinds, section);
        std::map<int, int> counts; // of each kind
        forEachEntry(need(skills, section), [&](const std::string& name, const Source& skill, const NamesRef& numbers) {
            const Source& does = need(skill, "does");
            const Source* const kind = need(rules, "kinds").find(does.text);
            if (!kind)
                throw SourceError(does.place, "there is no kind '" + does.text + "'");

            Source kindNumber = need(*kind, "kind");
            // Lets the kind's number depend on the numbers of the entry.
            kindNumber.names = numbers;
            const int number = wholeNumber(kindNumber);
            NamesRef names = with(with(with(numbers, "name", name), "kind", number), skill);
            names = withUsual(names, need(rules, "usual"));

            Source columns = need(rules, "columns");
            // Set after the section's columns, so the kind's value wins where both have one.
            for (const Source::Field& column : kind->fields)
                columns.set(column.name, column.value);
            // If the skill has a `name` field, that has replaced the entry's name here; other rows
            // still call the skill by the entry's name.
            columns.set("name", names->values.at("name"));
            columns.place = skill.place;
            // Counts by number, not by the kind's name, so kinds that share a number do not clash:
            // the second skill of kind 5 is SK005002. A skill put in before others of its kind
            // shifts their ids.
            const std::string id = engine::format("%s%03d%03d", prefix, number, ++counts[number]);
            tables.add(need(rules, "table").text, id, name, columns, names);
            addRelations(tables, id, skill, quests);
        });
    }
}

}
