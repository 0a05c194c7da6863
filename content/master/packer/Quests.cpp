/*
 * Turns the quests source into rows: first the quests, then for each area its battle patterns, the
 * enemies they call and the area itself. `areas` links the areas in source order; `addArea` then
 * goes through an area's waves, `addPatterns` through a wave's choices and `enemy` turns each
 * enemy named into an id. Names gather on the way, from quest and area to wave and pattern, and
 * fill the column templates. `m_known` lasts for the whole run, so an enemy met twice gets one row
 * per family and level.
 */
#include "content/master/packer/Naming.h"
#include "content/master/packer/Sources.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <set>

namespace content {

namespace {
    constexpr int WHOLE = 100000; // of a chance in the tables

    // Quests of one family have their own tables: "", "advanced_" or "special_".
    struct Family {
        const char *quest, *area, *prefix; // what ids begin with, and tables
    };
    constexpr Family FAMILIES[] = {{"QS", "AR", ""}, {"AQ", "AA", "advanced_"}, {"SQ", "SA", "special_"}};

    class Quests {
    public:
        Quests(Tables& tables, const Source& enemies, const Source& quests)
            : m_tables(tables),
              m_enemies(enemies),
              m_quests(quests)
        {}
        void add();

    private:
        struct Area {
            const Source *quest, *source;
            std::string id, questId;
            const Family* family;
            bool isLast = false;
            // Stays "null" for an area that opens none; `Tables` takes that for no reference where
            // the column is optional.
            std::string opens = "null"; // the area behind it
        };

        std::vector<Area> areas() const;
        void addArea(const Area& area);
        void addPatterns(const Area& area, const Source& wave, const NamesRef& names, int group);
        std::string enemy(const Family& family, const Source& called, const NamesRef& names);

        Tables& m_tables;
        // Kept as references, and each `Area` points into `m_quests`, so the sources must outlive
        // this object.
        const Source &m_enemies, &m_quests;
        // Keyed by table prefix and id, since each family has an enemy table of its own: EN001205
        // and advanced_EN001205 are two rows.
        std::set<std::string> m_known; // enemies that have their row
    };
}

static const Family& familyOf(const Source& questId)
{
    const auto isOf = [&](const Family& family) { return questId.text.starts_with(family.quest); };
    const auto* const family = std::ranges::find_if(FAMILIES, isOf);
    if (family == std::end(FAMILIES))
        throw SourceError(questId.place, "a quest's id begins with QS, AQ or SQ");
    return *family;
}

// Each area opens the next one; the story goes on from quest to quest.
std::vector<Quests::Area> Quests::areas() const
{
    std::vector<Area> all;
    for (const Source& quest : need(m_quests, "quests").items) {
        const Source& questId = need(quest, "id");
        const Family& family = familyOf(questId);
        const std::vector<Source>& areas = need(quest, "areas").items;
        for (size_t i = 0; i < areas.size(); i++) {
            const Source* const own = areas[i].find("id");
            // Without an id of its own, the second area of a QS1010 quest gets AR, 1010, 02 and
            // 00: AR10100200. Moving areas therefore changes such ids.
            const std::string id =
                own ? own->text : engine::format("%s%s%02zu00", family.area, questId.text.substr(2, 4).c_str(), i + 1);
            // A quest's first area follows the quest before it only in the family without a
            // prefix; in the others a chain ends with its quest. `alone` on a quest cuts off just
            // its first area, on an area that area.
            const bool follows = !areas[i].find("alone") && (i > 0 || (!*family.prefix && !quest.find("alone")));
            // Only the area added last can be the one before, so a change of family in the source
            // breaks the chain.
            if (follows && !all.empty() && all.back().family == &family)
                all.back().opens = id;
            all.push_back({&quest, &areas[i], id, questId.text, &family, i + 1 == areas.size()});
        }
    }
    return all;
}

void Quests::add()
{
    for (const Source& quest : need(m_quests, "quests").items) {
        const Source& id = need(quest, "id");
        const NamesRef names = withUsual(with(nullptr, quest), need(m_quests, "usual"));
        m_tables.add(std::string(familyOf(id).prefix) + "quest_data", id.text, need(quest, "quest").text,
            need(m_quests, "quest_data"), names);
    }
    for (const Area& area : areas())
        addArea(area);
}

void Quests::addArea(const Area& area)
{
    const std::vector<Source>& waves = need(*area.source, "battles").items;
    // The area is laid over the quest, so a field that both have is the area's; `usual` comes
    // last, for what neither gives.
    NamesRef names = with(with(nullptr, *area.quest), *area.source);
    names = withUsual(names, need(m_quests, "usual"));
    // Looked up by the name it has so far, `ground` from here on stands for that entry's text in
    // `grounds`.
    names = with(names, "ground", need(need(m_quests, "grounds"), textOf(names, "ground")).text);

    // "AR10100200" has the groups 10100201, 10100202 and so on.
    const int firstGroup = std::stoi(area.id.substr(2)) + 1;
    std::vector<std::string> groups;
    for (size_t i = 0; i < waves.size(); i++) {
        const int group = firstGroup + static_cast<int>(i);
        addPatterns(area, waves[i], with(names, "wave", static_cast<int>(i) + 1), group);
        groups.push_back(std::to_string(group));
    }

    Source columns = need(m_quests, "area_data");
    const Place& place = area.source->place;
    // Gives these columns the area's place, so that an error points there and not at the shared
    // template.
    const auto set = [&](const char* column, const std::string& text) { columns.set(column, textSource(text, place)); };
    set("quest_id", area.questId);
    set("battle_count", std::to_string(waves.size()));
    set("goal_flag", area.isLast ? "1" : "0");
    set("release_area_id", area.opens);
    columns.set("group", listSource(groups, place));
    m_tables.add(area.family->prefix + std::string("area_data"), area.id, textOf(names, "name"), columns, names);
    if (area.source->find("grade") || area.source->find("rule"))
        m_tables.add("area_conditions_data", area.id, area.id, need(m_quests, "area_conditions_data"), names);
}

// In an area that names the wave of its spirit or card, nothing is left to chance.
static void fixDrops(Source& pattern, const NamesRef& names, const Place& place)
{
    const std::string spirit = textOf(names, "spirit_in"), card = textOf(names, "card_in"),
                      wave = textOf(names, "wave");
    if (spirit == "0" && card == "0")
        return;
    // With card_in 3 the character total is 100000 in wave 3 and 0 in the others; a spirit_in of 0
    // matches no wave, as they count from 1.
    pattern.set("character_drop_total", textSource(std::to_string(card == wave ? WHOLE : 0), place));
    pattern.set("item_drop_total", textSource(std::to_string(spirit == wave ? WHOLE : 0), place));
    pattern.set("treasure_drop_total", textSource("0", place));
}

// A wave is a list of enemies, or several with their chances in percent.
void Quests::addPatterns(const Area& area, const Source& wave, const NamesRef& names, int group)
{
    std::vector<Source::Field> choices = wave.fields;
    if (wave.isList())
        choices.push_back({"100", wave});
    int number = 0, chances = 0;
    for (const auto& [chance, enemies] : choices) {
        std::vector<std::string> ids;
        for (const Source& called : enemies.items)
            ids.push_back(enemy(*area.family, called, names));
        // Equal shares, rounded down: three enemies get 33333 each.
        const std::vector<std::string> shares(ids.size(), std::to_string(WHOLE / static_cast<int>(ids.size())));

        NamesRef own = with(names, "group", group);
        own = with(own, "chance", std::atoi(chance.c_str()));
        Source columns = need(m_quests, "battle_pattern");
        columns.set("enemy", listSource(ids, wave.place));
        for (const char* drop : {"character_drop", "item_drop", "treasure_drop"})
            columns.set(drop, listSource(shares, wave.place));
        fixDrops(columns, names, wave.place);
        // The number starts again in each wave, but the group keeps the ids apart: the second
        // choice of group 10100201 is BP1010020102.
        const std::string id = engine::format("BP%d%02d", group, ++number);
        m_tables.add(area.family->prefix + std::string("battle_pattern"), id, id, columns, own);
        chances += std::atoi(chance.c_str());
    }
    // Choices of 70 and 20 fail here with 90; a plain list counts as 100 and passes.
    if (chances != 100)
        throw SourceError(wave.place, "the chances make " + std::to_string(chances) + " %");
}

// "水たまり兵" of the area's level, or "水たまり兵 5" of its own. Each level has a row.
std::string Quests::enemy(const Family& family, const Source& called, const NamesRef& areaNames)
{
    const size_t space = called.text.find(' ');
    const std::string name = called.text.substr(0, space);
    const int level = std::stoi(space == std::string::npos ? textOf(areaNames, "level") : called.text.substr(space));
    const Source* const entry = need(m_enemies, "enemies").find(name);
    if (!entry)
        throw SourceError(called.place, "there is no enemy '" + name + "'");
    // Number 12 at level 5 gives EN001205.
    const std::string id = engine::format("EN%04d%02d", wholeNumber(need(*entry, "number")), level);
    // `Tables::add` throws for an id it already has, so a second call for the same row stops here
    // and just returns the id.
    if (!m_known.insert(family.prefix + id).second)
        return id;

    // The level goes in as `n` before the entry's fields, so that these can be reckoned from it.
    NamesRef names = with(with(with(nullptr, "n", level), "name", name), *entry);
    names = withUsual(names, need(m_enemies, "usual"));
    Source columns = need(m_enemies, "enemy_data");
    if (const Source* const skills = entry->find("skills")) {
        // {力こぶ: 体力以下 50}
        std::vector<std::string> skillNames, moments, rates;
        for (const auto& [skill, when] : skills->fields) {
            const size_t rate = when.text.find(' ');
            skillNames.push_back(skill);
            moments.push_back(when.text.substr(0, rate));
            // Still an expression, to be worked out when the column is read: a rate of 50 comes to
            // 50000.
            rates.push_back(rate == std::string::npos ? "0" : when.text.substr(rate) + " * 1000");
        }
        columns.set("skill_id", listSource(skillNames, skills->place));
        columns.set("skill_conditions", listSource(moments, skills->place));
        columns.set("skill_rate", listSource(rates, skills->place));
    }
    m_tables.add(family.prefix + std::string("enemy_data"), id, id, columns, names);
    return id;
}

void addQuests(Tables& tables, const Source& enemies, const Source& quests)
{
    Quests(tables, enemies, quests).add();
}

}
