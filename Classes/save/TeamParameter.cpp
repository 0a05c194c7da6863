/*
 * Adds up cost, hit points, healing and attack by attribute over a team's cards. The team's
 * inventory ids become card objects in m_cards, and addParameter() then adds each card to the
 * running sums. A guest comes from a record instead of the inventory and is added last.
 */
#include "save/TeamParameter.h"

#include "common/QNCommon.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "save/StoredPlayer.h"

#include <bit>

// Index just past the five team places, so loops up to TEAM_SIZE leave the guest out.
static constexpr int GUEST = 5;

TeamParameter::TeamParameter() = default;
TeamParameter::~TeamParameter() = default;

void TeamParameter::buildCards(const SaveTeamData* team)
{
    for (int place = 0; place < TEAM_SIZE; ++place) {
        const int inventoryId = team->*TEAM_PLACES[place];
        if (inventoryId == -1)
            continue;
        m_cards[place] = engine::create<CharacterParameter>();
        m_cards[place]->getCharacterParameterFromInventoryId(inventoryId);
    }
}

void TeamParameter::calcTeamParameter(const SaveTeamData* team)
{
    m_TotalUserCost = storedPlayer().totalCost;

    buildCards(team);
    for (int place = 0; place < TEAM_SIZE; ++place)
        addParameter(m_cards[place]);
}

void TeamParameter::calcTeamParameterWithGuest(const SaveTeamData* team, const SaveCharacterData& guest)
{
    calcTeamParameter(team);
    m_cards[GUEST] = engine::create<CharacterParameter>();
    m_cards[GUEST]->getCharacterParameterFromSaveData(guest);
    addParameter(m_cards[GUEST]);
}

int TeamParameter::calcTeamCost(const SaveTeamData* team)
{
    buildCards(team);
    int cost = 0;
    for (int place = 0; place < TEAM_SIZE; ++place) {
        if (team->*TEAM_PLACES[place] != -1)
            cost += m_cards[place]->getCost();
    }
    return cost;
}

void TeamParameter::addParameter(const CharacterParameter* card)
{
    if (!card)
        return;
    m_TotalCost += card->getCost();
    m_TotalHp += card->getHp();
    m_Heal += card->getHeal();

    // The order follows the attribute bits: the index of the lowest set bit picks the sum, so
    // reordering these pointers would credit the wrong attribute.
    int* const attacks[] = {&m_AtkGi, &m_AtkGo, &m_AtkSyoku, &m_AtkKan, &m_AtkGun};
    const unsigned main = QNCommon::getMainAttribute(card->getRegion());
    // Sub attributes sit five bits higher; the shift brings them down to the same indices.
    const unsigned sub = QNCommon::getSubAttribute(card->getRegion()) >> 5;
    if (main)
        *attacks[std::countr_zero(main)] += card->getAtk();
    // With 1000 attack, a sub attribute adds 300 beside a main one but 100 on its own.
    if (sub)
        *attacks[std::countr_zero(sub)] += static_cast<int>(card->getAtk() * (main ? 0.3f : 0.1f));
}

int TeamParameter::getTotalAtk() const
{
    return m_AtkGi + m_AtkGo + m_AtkSyoku + m_AtkKan + m_AtkGun;
}

CharacterParameter* TeamParameter::getParameter(int place) const
{
    return place >= 0 && place < TEAM_SIZE ? m_cards[place].get() : nullptr;
}
