#pragma once

#include "server/World.h"

namespace server {

inline constexpr char FIRST_CARD[] = "0000"; // the player's own hero is not sold, fed or awakened

// A card of the box with what the world says of its kind, and the curves on which it grows. The game draws the same.
class GrowingCard {
public:
    GrowingCard(JsonObject& card, const World& world);

    const JsonObject& record() const { return *m_card; }
    int64_t get(const char* value) const;    // of the card: "lv"
    int64_t ofKind(const char* value) const; // "rarity"

    bool isMaterial() const;
    bool raisesSkills() const; // any skill, by a level
    bool breaksLimits() const; // of any card
    bool isOfGroup(const GrowingCard& other) const;
    bool sharesSkill(const GrowingCard& other) const;

    bool isAtTopLevel() const { return get("lv") >= topLevel(); }
    int64_t topSkillLevel() const; // 0 without a skill
    bool isAtTopSkillLevel() const { return get("skill_lv") >= topSkillLevel(); }
    int64_t breaksLeft() const;
    int64_t skillExpAt(int64_t level) const;

    // What goes beyond the top is lost.
    void gainExp(int64_t amount);
    void gainSkillExp(int64_t amount);
    void breakLimit();
    void awaken(const std::string& serialId);

private:
    const JsonObject& kind() const;
    const JsonObject& skill() const;
    int64_t topLevel() const;
    int64_t expAt(int64_t level) const;
    void climb(
        const char* level, const char* exp, int64_t amount, int64_t top, int64_t (GrowingCard::*at)(int64_t) const);

    JsonObject* m_card;
    const World* m_world;
};

}
