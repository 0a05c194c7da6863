#pragma once

#include "server/Calls.h"

#include <optional>

namespace server {

// ---- For the other calls

// Adds "gachalayout" to a reply: the gachas that this user can see.
void gachaLayout(JsonObject& reply, User& user, const Call& call);

// What a serial code brings: so many more draws of the serial-code gacha. The reply to the code needs gachaLayout()
// then.
void grantSerialDraws(User& user, int64_t draws);

// ---- A gacha as one user stands in it

class Gacha {
public:
    // What the next draw is.
    struct Terms {
        int64_t price, cards;
        std::string lastPool = {}; // empty: like the other cards
    };

    Gacha(User& user, const Call& call, std::string id);
    static std::string firstOfKind(const World& world, const std::string& kind); // its id; empty when there is none
    static std::vector<const JsonObject*> stepsOf(const World& world, const std::string& id);

    const std::string& text(const char* column) const { return member<std::string>(m_row, column); }
    const std::string& kind() const { return text("kind"); } // empty for an unknown id
    bool isOpen() const;                                     // in its period, with draws left
    std::optional<Terms> termsFor(int64_t cards) const;      // nothing when so many can't be drawn at once
    void count(int64_t cards);                               // they have been drawn

    JsonObject config() const;                  // of its layout
    void tellCounters(JsonObject& reply) const; // after a draw

private:
    const JsonObject& nextStep() const; // empty after the last
    int64_t drawsLeft() const;
    int64_t endTime() const;

    const Call& m_call;
    const std::string m_id;
    const JsonObject& m_row;
    const std::vector<const JsonObject*> m_steps;
    JsonObject& m_progress; // in the user's state
};

}
