/*
 * Works out what evolving an owned card would take and give: the card afterwards, a unit for each
 * place of the recipe, and the coins. The stock comes from the map of EvolveMaterialDataMapClass,
 * which is read here but not rebuilt, so calcMaterialList() must have run since the last change of
 * the items.
 */
#include "records/EvolutionResultData.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "records/BadgeData.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

#include <algorithm>

static const EvolveMaterialDataMapClass::Material& owned(const std::string& serialId)
{
    // It is static because the function returns a reference to it. The lookup uses find(), so
    // asking for an unowned material adds no entry to the map.
    static const EvolveMaterialDataMapClass::Material NOTHING;
    const auto& materials = EvolveMaterialDataMapClass::m_evolutionMaterialDataMap;
    const auto found = materials.find(serialId);
    return found == materials.end() ? NOTHING : found->second;
}

int EvolutionResultData::ownedUnits(const std::string& serialId)
{
    return owned(serialId).units;
}

// A recipe may name the same material several times; each place takes a unit of its own.
static void takeMaterials(EvolutionResultData& result)
{
    for (size_t place = 0; place < result.recipe.size(); place++) {
        const std::string& id = result.recipe[place];
        int& taken = result.materials[place];
        if (id == NO_ID)
            continue;
        // Earlier places with the same id have already used that many units. With three places,
        // three units and the ids 12 and 12, the places get 12, 12 and FAVOURITE; with only two
        // units the third is MISSING.
        const auto before = std::count(result.recipe.begin(), result.recipe.begin() + place, id);
        if (before >= owned(id).units)
            taken = EvolutionResultData::MISSING;
        else if (before < std::ssize(owned(id).inventoryIds))
            taken = owned(id).inventoryIds[before];
        else
            taken = EvolutionResultData::FAVOURITE;

        // The flags stay set once any place has raised them. A favourite still counts as usable.
        result.isMissing |= taken == EvolutionResultData::MISSING;
        result.isFavouriteOnly |= taken == EvolutionResultData::FAVOURITE;
        result.usableCount += taken != EvolutionResultData::MISSING;
    }
}

// It begins at level 1 again, and so does a skill of another kind.
static SaveCharacterData evolved(SaveCharacterData card, int skillKind, const std::string& serialId)
{
    CharacterParameter fresh;
    fresh.getCharacterParameterFromSerialId(serialId);
    card.serialid = serialId;
    card.lv = 1;
    card.exp = 0;
    // A skill of the same kind keeps its level and experience. The card is a copy, so the caller's
    // stays as it was.
    if (fresh.getSkillCompositionKind() != skillKind) {
        card.skill_lv = 1;
        card.skill_exp = 0;
    }
    return card;
}

EvolutionResultData EvolutionResultData::of(int cardInventoryId)
{
    EvolutionResultData result;
    saveStore().getCharacterDataFromInventoryId(cardInventoryId, &result.card);
    CharacterParameter card = cardOf(result.card);

    MasterCompositionData composition;
    // Without a recipe in the master data there are no materials to take, and the card afterwards
    // keeps its default values.
    if (master().getCompositionData(result.card.serialid, &composition)) {
        result.recipe = composition.material;
        result.after = evolved(result.card, card.getSkillCompositionKind(), composition.evo_character_id);
    }
    // This needs the recipe from above, since it goes through its places.
    takeMaterials(result);

    // Places with NO_ID are empty and don't raise the price: a recipe with three ids and two empty
    // places counts as 3.
    const auto materials = std::ranges::count_if(result.recipe, [](const auto& id) { return id != NO_ID; });
    result.hasMaterials = materials > 0;
    result.isUnderMaxLevel = card.getLv() < card.getLvMax();
    result.coin = QNCommon::calcNeedEvolveCoin(static_cast<int>(materials), card.getLvMax());

    // Having exactly the price is enough.
    result.isCoinShort = storedPlayer().coin < result.coin;
    return result;
}
