/*
 * Reads and changes one card through a pointer to its record, and looks up in the world's tables
 * what its kind allows. Levels rise only through climb(), which adds experience and then follows a
 * curve: expAt() for the card, skillExpAt() for its skill. Copies of a GrowingCard share the same
 * record, so a change through one shows in the others, and the record and the world must outlive
 * them.
 */
#include "server/card/Growth.h"

#include "protocol/Growth.h"
#include "server/Player.h"

namespace server {

GrowingCard::GrowingCard(JsonObject& card, const World& world) : m_card(&card), m_world(&world) {}

const JsonObject& GrowingCard::kind() const
{
    return m_world->kindOf(*m_card);
}

const JsonObject& GrowingCard::skill() const
{
    return m_world->row("skill_data", member<std::string>(kind(), "skill_id"));
}

int64_t GrowingCard::get(const char* value) const
{
    return number(*m_card, value);
}

int64_t GrowingCard::ofKind(const char* value) const
{
    return number(kind(), value);
}

bool GrowingCard::isMaterial() const
{
    return ofKind("type_1") == MATERIAL_CARD;
}

bool GrowingCard::raisesSkills() const
{
    return isMaterial() && ofKind("type_2") == MATERIAL_FOR_SKILLS;
}

bool GrowingCard::breaksLimits() const
{
    return isMaterial() && ofKind("type_2") == MATERIAL_FOR_LIMITS;
}

// Two kinds without a group don't match, though their texts are equal.
bool GrowingCard::isOfGroup(const GrowingCard& other) const
{
    const std::string& group = member<std::string>(kind(), "group");
    return !group.empty() && group == member<std::string>(other.kind(), "group");
}

// Two cards without a skill count as sharing one; a card with a skill and one without never do.
bool GrowingCard::sharesSkill(const GrowingCard& other) const
{
    return skill().empty() == other.skill().empty()
           && number(skill(), "composition_kind") == number(other.skill(), "composition_kind");
}

int64_t GrowingCard::topLevel() const
{
    return ofKind("max_level") + LEVELS_A_BREAK * get("limit_break");
}

int64_t GrowingCard::topSkillLevel() const
{
    return number(skill(), "max_level");
}

// A count of 4 with one break done leaves 3. Kinds whose flag isn't set have none.
int64_t GrowingCard::breaksLeft() const
{
    const JsonObject& limits = m_world->row("limit_break_data", member<std::string>(*m_card, "serialid"));
    return number(limits, "limit_break_flag") > 0 ? number(limits, "limit_count") - get("limit_break") : 0;
}

// Above the kind's own top a table takes over from the curve.
int64_t GrowingCard::expAt(int64_t level) const
{
    const int64_t most = ofKind("max_level");
    const int64_t curve = experienceAtLevel(std::min(level, most), ofKind("grow_type"));
    if (level <= most)
        return curve;
    // The row is the number of levels above the kind's own top: level 53 of a kind that ends at 50
    // reads row 3 and adds it to the curve's value at 50.
    const JsonObject& beyond = m_world->row("limit_break_exp_data", std::to_string(level - most));
    return curve + number(beyond, "exp_table_" + std::to_string(ofKind("rarity") + 1));
}

int64_t GrowingCard::skillExpAt(int64_t level) const
{
    return level > 1 ? skillExperienceAtLevel(level, topSkillLevel(), number(skill(), "skill_grow_type")) : 0;
}

void GrowingCard::climb(
    const char* level, const char* exp, int64_t amount, int64_t top, int64_t (GrowingCard::*at)(int64_t) const)
{
    // A card at its top keeps its experience as it is, too.
    if (get(level) >= top || amount <= 0)
        return;
    // With 90 in hand, 50 gained and 120 needed for the top, the total is 120 and 20 are lost.
    const int64_t total = std::min(get(exp) + amount, (this->*at)(top));
    int64_t reached = get(level);
    // The total counts from the first level, not from the last one reached, so one gain can pass
    // several levels.
    while (reached < top && total >= (this->*at)(reached + 1))
        ++reached;
    (*m_card)[exp] = json(total);
    (*m_card)[level] = json(reached);
}

void GrowingCard::gainExp(int64_t amount)
{
    climb("lv", "exp", amount, topLevel(), &GrowingCard::expAt);
}

void GrowingCard::gainSkillExp(int64_t amount)
{
    climb("skill_lv", "skill_exp", amount, topSkillLevel(), &GrowingCard::skillExpAt);
}

void GrowingCard::breakLimit()
{
    add(*m_card, "limit_break", 1);
}

void GrowingCard::awaken(const std::string& serialId)
{
    // The copy keeps the old kind for the comparison of skills below, as the record itself already
    // bears the new one by then. The limit breaks stay with the card.
    JsonObject before = *m_card;
    (*m_card)["serialid"] = Json(serialId);
    (*m_card)["lv"] = json(1);
    (*m_card)["exp"] = json(0);
    if (sharesSkill({before, *m_world}))
        return;
    (*m_card)["skill_lv"] = json(1);
    (*m_card)["skill_exp"] = json(0);
}

}
