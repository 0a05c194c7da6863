/*
 * Filters and marks the grids of owned cards on the growth screens. A grid's setThumbnailParts
 * marks the cards in use and then, by an erase call or a predicate, drops those the screen can't
 * take; the evolution grid also tints what stays. The material grids read their base from static
 * data of their scene, so that must be set before the grid is built. The limit break base grid
 * instead tallies the whole box once and asks that tally about each card.
 */
#include "ccb/parts/card/growth/GrowthLists.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Ids.h"
#include "records/BadgeData.h"
#include "save/StoredPlayer.h"

using namespace engine;
using Master = QNMasterDataManager;

LAYOUT_CLASS(CCBScenePartsPowerUpBaseSelectList);
LAYOUT_CLASS(CCBScenePartsPowerUpMatSelectList);
LAYOUT_CLASS(CCBScenePartsEvolutionBaseSelectList);
LAYOUT_CLASS(CCBScenePartsLimitBreakBaseSelectList);
LAYOUT_CLASS(CCBScenePartsLimitBreakMatSelectList);

// Goes from the inventory id to the stored card's serial id and from there to the master row. The
// result may be null, so callers test it before use.
static const MasterCharacterData* kindOf(int inventoryId)
{
    return findMasterCard(storedCard(inventoryId).serialid);
}

// The base counts as in use just like a team member. That is how keepOnlySpareCards also takes the
// base out of its own materials.
void GrowthList::setThumbnailParts()
{
    for (ThumbnailSprite* const card : getThumbnailList())
        card->setUsing(isInSavedTeam(*card) || card->getInventoryId() == getBaseCard());
}

void GrowthList::keepOnlySpareCards()
{
    // The class name is needed here: a plain virtual call would run the override of a material
    // grid, which calls this method again, without end.
    GrowthList::setThumbnailParts();
    eraseFavoritThumbnailSortOrderValue();
    eraseUsingThumbnailSortOrderValue();
}

// ---- Power-up

void CCBScenePartsPowerUpBaseSelectList::setThumbnailParts()
{
    GrowthList::setThumbnailParts();
    eraseCanNotPowerUpThumbnailSortOrderValue();
}

int CCBScenePartsPowerUpMatSelectList::getBaseCard() const
{
    return CCBScenePowerUp::m_compositeData.base;
}

void CCBScenePartsPowerUpMatSelectList::setThumbnailParts()
{
    const CharacterParameter base = ownedCard(getBaseCard());
    // Only a base whose skill can still rise gives its materials the skill mark. Either a special
    // skill material or a card with the same skill earns it.
    if (base.getSkillLv() < base.getSkillLvMax()) {
        for (ThumbnailSprite* const card : getThumbnailList()) {
            const CharacterParameter material = ownedCard(card->getInventoryId());
            card->setSkillUp(isSkillUpMaterial(material) || sharesSkill(base, material));
        }
    }
    // The marks have to be set by now, because the filter below reads them. At the top level a
    // material without the mark would bring the base nothing.
    keepOnlySpareCards();
    if (GrowthScale::levelOf(base).isAtTop())
        eraseThumbnails([](const ThumbnailSprite& card) { return !card.getSkillUp(); });
}

// ---- Awakening

void CCBScenePartsEvolutionBaseSelectList::createList(ThumbnailSpriteDelegate* delegate, bool removeList, int context)
{
    // The materials are worked out anew on each build, before the base class makes the grid.
    EvolveMaterialDataMapClass::calcMaterialList();
    GrowthList::createList(delegate, removeList, context);
}

void CCBScenePartsEvolutionBaseSelectList::setThumbnailParts()
{
    static constexpr Colour LACKING{64, 64, 64}, LEADS_NOWHERE{255, 0, 0};

    GrowthList::setThumbnailParts();
    eraseHaveNextEvolutionThumbnailSortOrderValue();
    for (ThumbnailSprite* const card : getThumbnailList()) {
        // A card without a result turns red, whatever isMissing says. One with a result but too
        // few materials turns dark, and one that has both keeps its colour.
        const EvolutionResultData evolution = card->getEvolitionParts()->getEvolutionResultData();
        if (evolution.after.serialid == NO_ID)
            card->setColor(LEADS_NOWHERE);
        else if (evolution.isMissing)
            card->setColor(LACKING);
    }
}

// ---- Limit break

namespace {
// What the box holds to break limits with.
class Breakers {
public:
    Breakers()
    {
        // One pass over the box serves any number of canBreak calls. A charm fits every group, so
        // a flag is enough for it. The first card is not counted, as it can't be used up, and
        // cards without a master row or a group are passed over.
        for (const auto& [key, record] : saveStore().getCharacterDatas()) {
            const MasterCharacterData* const kind = findMasterCard(json::text(json::object(record), "serialid"));
            if (kind && Master::isLimitBreakMaterialCharacter(kind))
                m_hasCharm = true;
            else if (kind && !kind->group.empty() && std::atoi(key.c_str()) != FIRST_CARD)
                m_groups.insert(kind->group);
        }
    }

    bool canBreak(int inventoryId) const
    {
        const MasterCharacterData* const kind = kindOf(inventoryId);
        // The card itself is in the tally unless it is the first card, so it must not count as its
        // own material. Two ordinary cards of a group give 2 > 1 and can break; a lone one gives 1
        // > 1 and can't. For the first card one other is enough, 1 > 0.
        const size_t itself = inventoryId == FIRST_CARD ? 0 : 1;
        return kind && !Master::isLimitBreakMaterialCharacter(kind)
               && (m_hasCharm || m_groups.count(kind->group) > itself);
    }

private:
    // A multiset, because the number of cards in a group matters and not just its presence.
    std::multiset<std::string> m_groups;
    bool m_hasCharm = false;
};
}

bool CCBScenePartsLimitBreakBaseSelectList::isAbleLimitBreak(int inventoryId)
{
    return Breakers().canBreak(inventoryId);
}

void CCBScenePartsLimitBreakBaseSelectList::setThumbnailParts()
{
    GrowthList::setThumbnailParts();
    // The tally is made once, in the capture, and shared by all the calls of the predicate.
    // Calling isAbleLimitBreak here would read the whole box again for each card.
    eraseThumbnails([breakers = Breakers()](const ThumbnailSprite& card) {
        return !card.getIsLimitBreakAbleFlag() || card.getLimitBreak() >= card.getLimitBreakMax()
               || !breakers.canBreak(card.getInventoryId());
    });
}

bool CCBScenePartsLimitBreakMatSelectList::isListed(const ThumbnailSprite& card) const
{
    const int baseId = CCBSceneLimitBreak::m_limitbreakData.base;
    const MasterCharacterData *base = kindOf(baseId), *kind = findMasterCard(card.getSerialId());
    // The base is excluded by its id here, as this class doesn't override getBaseCard. Both master
    // rows are tested before they are compared.
    return GrowthList::isListed(card) && base && kind && card.getInventoryId() != baseId
           && (Master::isLimitBreakMaterialCharacter(kind) || Master::isSameGroupCharacterData(base, kind));
}

void CCBScenePartsLimitBreakMatSelectList::setThumbnailParts()
{
    const CharacterParameter base = ownedCard(CCBSceneLimitBreak::m_limitbreakData.base);
    // Unlike in the power-up grid, only a shared skill earns the mark here, and cards that don't
    // earn it have it cleared.
    for (ThumbnailSprite* const card : getThumbnailList())
        card->setSkillUp(
            base.getSkillLv() < base.getSkillLvMax() && sharesSkill(base, ownedCard(card->getInventoryId())));
    keepOnlySpareCards();
}
