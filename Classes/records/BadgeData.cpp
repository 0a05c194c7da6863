/*
 * Counts what the menu badges show, from the save document and the master data. The evolution
 * count depends on the material map, which calcMaterialList() rebuilds from the saved stacks and
 * EvolutionResultData::ownedUnits() reads.
 */
#include "records/BadgeData.h"

#include "common/Json.h"
#include "common/MasterRows.h"
#include "protocol/Ids.h"
#include "records/EvolutionResultData.h"
#include "records/FriendGacha.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <cstdlib>

int BadgeData::getFriendGachaCount()
{
    return friendGachaDraws(storedPlayer().friendPt);
}

int BadgeData::getNewCharacter()
{
    const auto isNew = [](const auto& entry) { return json::integer(json::object(entry.second), "getnew") == 1; };
    int count = 0;
    for (const picojson::object* block : {&saveStore().getCharacterDatas(), &saveStore().getItemDatas()})
        count += static_cast<int>(std::count_if(block->begin(), block->end(), isNew));
    return count;
}

static bool hasMaterials(const MasterCompositionData& recipe)
{
    // A recipe may name a material twice, and then two units of it are needed, so the places are
    // added up before the stock is compared.
    std::map<std::string, int> needed;
    for (const std::string& material : recipe.material) {
        if (isNamed(material))
            ++needed[material];
    }
    // all_of() is true for an empty map, so a recipe without any named material is ruled out
    // first.
    return !needed.empty() && std::ranges::all_of(needed, [](const auto& material) {
        return EvolutionResultData::ownedUnits(material.first) >= material.second;
    });
}

int BadgeData::getEvolutionEnableNumber()
{
    // This has to come before the count, or hasMaterials() would compare with an old stock.
    EvolveMaterialDataMapClass::calcMaterialList();

    const auto canEvolve = [&](const auto& entry) {
        const picojson::object& owned = json::object(entry.second);
        const std::string& serialId = json::text(owned, "serialid");
        const MasterCharacterData* card = master().findCharacter(serialId);
        MasterCompositionData recipe;
        // The order matters: the card is tested before its max_level is read, and the recipe is
        // filled before its materials are checked.
        return card && json::integer(owned, "lv") >= card->max_level && master().getCompositionData(serialId, &recipe)
               && hasMaterials(recipe);
    };
    const picojson::object& cards = saveStore().getCharacterDatas();
    return static_cast<int>(std::count_if(cards.begin(), cards.end(), canEvolve));
}

void EvolveMaterialDataMapClass::calcMaterialList()
{
    // The units are added up below, so entries left from an earlier call would count twice.
    m_evolutionMaterialDataMap.clear();
    for (const auto& [key, entry] : saveStore().getItemDatas()) {
        SaveItemData stack;
        saveStore().getItemData(key, &stack);
        Material& material = m_evolutionMaterialDataMap[stack.serialid];
        material.units += stack.count;
        // Favourites count as units but give no ids, so there may be more units than ids. A plain
        // stack with key "12" and count 3 adds the id 12 three times; a negative count adds none.
        if (stack.favorite)
            ++material.favouriteStacks;
        else
            material.inventoryIds.insert(material.inventoryIds.end(), std::max(stack.count, 0), std::atoi(key.c_str()));
    }
}
