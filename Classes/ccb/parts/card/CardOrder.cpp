/*
 * Turns thumbnails into sort keys and puts them in order. calcSortOrder() fills the keys for all
 * targets at once, so that sortByTarget() can change the order without asking the thumbnails
 * again. nextSortTarget() and offeredSortTarget() settle which targets a screen has, and both ask
 * ownSortTarget() for the one that is special to it.
 */
#include "ccb/parts/card/CardOrder.h"

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "common/QNCommon.h"

#include <algorithm>

using Sort = SortTarget;
using Mode = SortTargetMode;

// ---- Keys

static int getRegionValue(const ThumbnailSprite& card)
{
    // The lowest bit that is set decides: a region of 6 has bits 1 and 2 and gets 500. The bits
    // sort as 1, 0, 2, 4, 3.
    static constexpr int WEIGHTS[] = {400, 500, 300, 100, 200}; // by the bits of the main attribute

    for (size_t bit = 0; bit < std::size(WEIGHTS); ++bit) {
        if (card.getRegion() & (1 << bit))
            return WEIGHTS[bit];
    }
    return 0;
}

int weaponWeight(int type)
{
    // Types sort as 1, 2, 0, 3, 6, 4, 5. A type outside the table gets 0 and goes last.
    static constexpr int WEIGHTS[] = {500, 700, 600, 400, 200, 100, 300};

    return type >= 0 && type < std::ssize(WEIGHTS) ? WEIGHTS[type] : 0;
}

static int getCharacterValue(const ThumbnailSprite& card)
{
    return weaponWeight(card.getCharType1());
}

// Having the materials counts for more than having the level.
static int getAwakeningValue(const ThumbnailSprite& card)
{
    if (!card.getEvolitionParts())
        return 0;
    const EvolutionResultData awakening = card.getEvolitionParts()->getEvolutionResultData();
    // Four steps: 100 with materials and level, 10 with the materials only, 1 with the level only,
    // 0 with neither. Cards without awakening parts share the 0.
    if (awakening.isMissing)
        return awakening.isUnderMaxLevel ? 0 : 1;
    return awakening.isUnderMaxLevel ? 10 : 100;
}

SortOrderValue calcSortOrder(const ThumbnailSprite& thumbnail, SortPin pin)
{
    SortOrderValue value{thumbnail.tag(), pin};
    value[Sort::favourite] = thumbnail.getFavorite();
    // Negated because greater keys come first: the smaller get time leads.
    value[Sort::acquisition] = -thumbnail.getGetTime();
    value[Sort::sellPrice] = thumbnail.getSellCoin();
    if (thumbnail.getIsItem()) {
        value[Sort::heal] = INT32_MIN; // some cards heal less than nothing
        // Negated, so that with positive numbers items follow the cards, and item 1 comes before
        // item 2, while cards run from the highest number down.
        value[Sort::libraryNumber] = -thumbnail.getNo();
        value[Sort::itemsFirst] = 1;
        return value;
    }
    value[Sort::attribute] = getRegionValue(thumbnail);
    value[Sort::hp] = thumbnail.getHp();
    value[Sort::attack] = thumbnail.getAtk();
    value[Sort::heal] = thumbnail.getHeal();
    value[Sort::rarity] = thumbnail.getRarity();
    value[Sort::libraryNumber] = thumbnail.getNo();
    value[Sort::type] = getCharacterValue(thumbnail);
    value[Sort::level] = thumbnail.getLv();
    value[Sort::experience] = thumbnail.getDealExp();
    value[Sort::awakeningMaterial] = getAwakeningValue(thumbnail);
    value[Sort::limitBreaks] = thumbnail.getLimitBreak();
    return value;
}

void sortByTarget(std::vector<SortOrderValue>& values, SortTarget target)
{
    std::vector<SortTarget> chain;
    // The chain is read once, not at each comparison. It has to end in none, or this loop
    // wouldn't.
    for (int rank = 0; QNCommon::getSortTargetPriority(target, rank) != Sort::none; ++rank)
        chain.push_back(QNCommon::getSortTargetPriority(target, rank));
    std::ranges::sort(values, [&](const SortOrderValue& a, const SortOrderValue& b) {
        if (a.pin != b.pin)
            return a.pin > b.pin;
        for (const SortTarget key : chain) {
            if (a[key] != b[key])
                return a[key] > b[key];
        }
        // Tags differ within a grid, so no two values tie and the unstable sort still gives one
        // fixed order.
        return a.tag > b.tag;
    });
}

// ---- Targets

ThumbnailStyle getStyleFromTarget(SortTarget target)
{
    // Indexed by the target's number, so the entries must follow the order of SortTarget. A
    // negative target turns into a huge index and gets no style.
    static constexpr ThumbnailStyle STYLES[] = {THUMBNAIL_STYLE_FAVORITE, THUMBNAIL_STYLE_GET, THUMBNAIL_STYLE_REGION,
        THUMBNAIL_STYLE_HP, THUMBNAIL_STYLE_ATK, THUMBNAIL_STYLE_HEAL, THUMBNAIL_STYLE_RARITY, THUMBNAIL_STYLE_NONE,
        THUMBNAIL_STYLE_CHARATYPE, THUMBNAIL_STYLE_NONE, THUMBNAIL_STYLE_ITEM, THUMBNAIL_STYLE_DEAL_EXP,
        THUMBNAIL_STYLE_CHARATYPE, THUMBNAIL_STYLE_LIMIT_BREAK, THUMBNAIL_STYLE_SELL};

    const size_t index = static_cast<size_t>(target);
    return index < std::size(STYLES) ? STYLES[index] : THUMBNAIL_STYLE_NONE;
}

// The order that only this kind of screen has, behind those that all have.
static SortTarget ownSortTarget(SortTargetMode mode)
{
    switch (mode) {
    case Mode::box:
    case Mode::selling:
        return Sort::itemsFirst;
    case Mode::powerUpMaterial:
        return Sort::experience;
    case Mode::awakeningBase:
        return Sort::awakeningMaterial;
    case Mode::limitBreakMaterial:
    case Mode::limitBreakBase:
        return Sort::limitBreaks;
    default:
        // Screens without an order of their own close the round here, from type back to favourite.
        return Sort::favourite;
    }
}

SortTarget nextSortTarget(SortTarget target, SortTargetMode mode)
{
    if (mode == Mode::none)
        return target;
    // The rounds differ by screen. An awakening base goes favourite, acquisition, attribute, type,
    // awakeningMaterial and back; selling goes from itemsFirst to sellPrice to acquisition and
    // leaves favourite out.
    switch (target) {
    case Sort::favourite:
    case Sort::sellPrice:
        return Sort::acquisition;
    case Sort::acquisition:
        return mode == Mode::limitBreakMaterial ? Sort::hp : Sort::attribute;
    case Sort::attribute:
        return mode == Mode::awakeningBase ? Sort::type : Sort::hp;
    case Sort::hp:
        return Sort::attack;
    case Sort::attack:
        return Sort::heal;
    case Sort::heal:
        return mode == Mode::limitBreakMaterial ? Sort::limitBreaks : Sort::rarity;
    case Sort::rarity:
        return Sort::type;
    case Sort::type:
        return ownSortTarget(mode);
    case Sort::itemsFirst:
        return mode == Mode::selling ? Sort::sellPrice : Sort::favourite;
    case Sort::experience:
    case Sort::awakeningMaterial:
    case Sort::limitBreaks:
        return Sort::favourite;
    default:
        return target;
    }
}

SortTarget offeredSortTarget(SortTarget target, SortTargetMode mode)
{
    // These ranges rely on the order of SortTarget's members: moving one changes what counts as
    // own or as a figure.
    const bool isOwn = target >= Sort::itemsFirst && target <= Sort::limitBreaks;
    const bool isFigure = (target >= Sort::hp && target <= Sort::rarity) || target == Sort::level;
    if ((isOwn && target != ownSortTarget(mode)) || (isFigure && mode == Mode::awakeningBase)
        || (target == Sort::sellPrice && mode != Mode::selling))
        target = Sort::favourite;
    // Runs after the fallback above: experience, stored by the power-up screen, becomes favourite
    // in the box but acquisition when selling.
    return target == Sort::favourite && mode == Mode::selling ? Sort::acquisition : target;
}
