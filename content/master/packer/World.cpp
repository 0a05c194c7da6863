/*
 * Gathers the world from a folder of YAML files: the sources add their rows to one `Tables`, whose
 * `finish` gives the JSON, and `packed` compresses a text.
 */
#include "content/master/packer/World.h"

#include "content/master/packer/Sources.h"
#include "engine/io/Archive.h"

namespace content {

static void fillWorld(const std::filesystem::path& folder, picojson::object& world, std::vector<SourceError>& errors)
{
    const auto read = [&](const char* name) { return readSource(folder / name, folder.parent_path().parent_path()); };
    Tables tables(read("tables.yaml"));
    addSkills(tables, read("skill-kinds.yaml"), read("skills.yaml"), read("quests.yaml"));
    const Source growth = read("growth.yaml");
    addCards(tables, growth, read("cards.yaml"));
    addRanks(tables, need(growth, "ranks"));
    addQuests(tables, read("enemies.yaml"), read("quests.yaml"));
    for (const char* rows : {"items.yaml", "effects.yaml", "shop.yaml", "unlocks.yaml", "residents.yaml",
             "friends.yaml", "service.yaml", "gacha.yaml", "events.yaml", "codes.yaml", "luck.yaml"})
        addRows(tables, read(rows));
    // Has to wait until all rows are added, for references to be found. It replaces the whole
    // object, so `metadata` must be put in afterwards.
    world = tables.finish(errors);

    const Source about = read("world.yaml");
    picojson::object metadata;
    for (const Source::Field& field : need(about, "metadata").fields)
        metadata[field.name] = picojson::value(field.value.text);
    world["metadata"] = picojson::value(std::move(metadata));
}

picojson::object readWorld(const std::filesystem::path& folder, std::vector<SourceError>& errors)
{
    picojson::object world;
    try {
        fillWorld(folder, world, errors);
    } catch (const SourceError& error) {
        // A throw ends the reading and joins the errors already found; the world returned may then
        // be empty or incomplete, so look at `errors` first.
        errors.push_back(error);
    }
    return world;
}

std::string packed(const std::string& text)
{
    std::string file;
    // The length before compression, lowest byte first: 300 becomes 2C 01 00 00.
    for (int byte = 0; byte < 4; byte++)
        file += static_cast<char>(text.size() >> 8 * byte);
    return file + engine::deflate(text);
}

}
