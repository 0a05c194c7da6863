/*
 * Fills the card tables from two sources: `growth` gives the column templates and the numbers for
 * each rarity, `lines` the cards with their forms. For each form, `addCards` gathers the names
 * that the templates may use, from the line, the form, its rarity and its weapon, and then adds a
 * row to each table that applies. Ids and full names are worked out from line and form alone, so
 * the helpers give the same answer wherever they are called.
 */
#include "content/master/packer/Naming.h"
#include "content/master/packer/Sources.h"
#include "engine/core/Text.h"

namespace content {

// Compared with the text of a line's weapon; cards with this one get `can_break` as false.
static constexpr char MATERIAL[] = "素材";

// By which other sources call a card.
static std::string fullName(const Source& line, const Source& form)
{
    const Source* const crown = form.find("crown");
    // The crown goes straight before the name, so a space between them has to be part of the
    // crown.
    return (crown ? crown->text : "") + need(line, "name").text;
}

static std::string idOf(const Tables& tables, const Source& line, const Source& form)
{
    // An id that is written out wins. Otherwise it is put together: attribute 1, rarity 3, weapon
    // 2 and number 45 give CH13200045. Only the last number is padded with zeros.
    if (const Source* const own = form.find("id"))
        return own->text;
    return engine::format("CH%d%d%d%05d", tables.number("attribute", need(line, "attribute")),
        wholeNumber(need(form, "rarity")), tables.number("weapon", need(line, "weapon")),
        wholeNumber(need(form, "number")));
}

// The form that an awakening leads to; null behind the last one.
static const Source* nextForm(const std::vector<Source>& forms, size_t i)
{
    // A form marked "alone" is not reached from the one before it, though both stand in one list.
    // With forms A, B and C, where C is alone, A leads to B and B to nothing.
    return i + 1 < forms.size() && !forms[i + 1].find("alone") ? &forms[i + 1] : nullptr;
}

static const Source& lastForm(const std::vector<Source>& forms, size_t i)
{
    while (nextForm(forms, i))
        i++;
    return forms[i];
}

void addCards(Tables& tables, const Source& growth, const Source& lines)
{
    const Source &templates = need(growth, "card"), &rarities = need(growth, "rarities");
    // A rarity is its position in the list, counted from 0, and that number is also the id of its
    // row.
    for (size_t rarity = 0; rarity < rarities.items.size(); rarity++) {
        const std::string id = std::to_string(rarity);
        tables.add("limit_break_cost_data", id, id, need(growth, "limit_break_cost_data"),
            with(nullptr, "breaks", wholeNumber(need(rarities.items[rarity], "breaks"))));
    }
    // Counts forms across all lines, so a form put in the middle shifts the `no` of those behind
    // it.
    int count = 0;
    for (const Source& line : lines.items) {
        const std::vector<Source>& forms = need(line, "forms").items;
        const std::string& weapon = need(line, "weapon").text;
        for (size_t i = 0; i < forms.size(); i++) {
            const Source& form = forms[i];
            // A negative rarity turns into a huge number here and fails the check below as well.
            const size_t rarity = wholeNumber(need(form, "rarity"));
            if (rarity >= rarities.items.size())
                throw SourceError(form.place, "there is no such rarity");
            // Only the presence of the key counts, not its value.
            const bool wild = line.find("wild");

            NamesRef names = with(with(nullptr, line), form);
            names = with(names, rarities.items[rarity], "rarity_");
            names = with(names, need(need(growth, "weapons"), weapon), "weapon_");
            names = with(names, "no", ++count);
            names = with(names, "last_rarity", wholeNumber(need(lastForm(forms, i), "rarity")));
            names = with(names, "wild", wild);
            names = with(names, "can_break", !wild && weapon != MATERIAL);
            const Source* const next = nextForm(forms, i);
            names = with(names, "next", next ? fullName(line, *next) : "null");
            // Comes last because it is given all the names gathered above.
            names = withUsual(names, need(templates, "usual"));

            const auto add = [&](const char* table) {
                // A copy, so that its place can be set to that of the form: an error in a column
                // then points to the card and not to the shared template.
                Source columns = need(templates, table);
                columns.place = form.place;
                tables.add(table, idOf(tables, line, form), fullName(line, form), columns, names);
            };
            add("character_data");
            add("limit_break_data");
            // The last form of a chain awakens into nothing and gets no row here.
            if (next)
                add("composition");
            if (form.find("beyond"))
                add("ultimate_composition");
        }
    }
}

}
