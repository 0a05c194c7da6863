#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"

#include <array>

class CharacterParameter;
struct SaveCharacterData;
struct SaveTeamData;

// A team with the sums of its cards. Fill a fresh one for each team: sums add up, and places keep their cards.
class TeamParameter : public engine::Object {
public:
    TeamParameter();
    ~TeamParameter() override;

    void calcTeamParameter(const SaveTeamData* team);
    void calcTeamParameterWithGuest(const SaveTeamData* team, const SaveCharacterData& guest);
    int calcTeamCost(const SaveTeamData* team); // leaves the sums alone
    void addParameter(const CharacterParameter* card);
    int getTotalAtk() const;
    CharacterParameter* getParameter(int place) const; // 0 the leader, 1 to 4 the members

    virtual CharacterParameter* getLeaderParameter() const { return m_cards[0]; }
    virtual CharacterParameter* getMemberParameter1() const { return m_cards[1]; }
    virtual CharacterParameter* getMemberParameter2() const { return m_cards[2]; }
    virtual CharacterParameter* getMemberParameter3() const { return m_cards[3]; }
    virtual CharacterParameter* getMemberParameter4() const { return m_cards[4]; }
    virtual CharacterParameter* getGuestParameter() const { return m_cards[5]; }

    PROPERTY(int, TotalUserCost); // the player's limit
    PROPERTY(int, TotalCost);
    PROPERTY(int, TotalHp);
    PROPERTY(int, Heal);
    PROPERTY(int, AtkGi); // attack, by attribute
    PROPERTY(int, AtkGo);
    PROPERTY(int, AtkSyoku);
    PROPERTY(int, AtkKan);
    PROPERTY(int, AtkGun);

private:
    void buildCards(const SaveTeamData* team);

    std::array<engine::Ref<CharacterParameter>, 6> m_cards; // leader, members, guest
};
