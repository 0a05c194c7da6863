/*
 * Puts the marks of a list style on a thumbnail: picture, team label, sorted value, stock count
 * and so on. A stateless builder stands for each mark or group of marks, and
 * createThumbnailSprite() runs them in the order in which the constructor lined them up. A builder
 * answers true when its mark is to show. On false the factory calls its disableSprite(), so a mark
 * left over from an earlier style goes away, and the same thumbnail can be dressed again whenever
 * its list changes.
 */
#include "ccb/obj/card/ThumbnailSpriteFactory.h"

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "engine/core/Text.h"

using namespace engine;

namespace {

// Also one that is not revealed yet.
bool isCard(const ThumbnailSprite* thumbnail)
{
    return !thumbnail->isSlot() && thumbnail->m_kind != THUMBNAIL_KIND_ITEM;
}

// Draws a single mark.
template <ThumbnailMark MARK>
class DecorateMarkBuilder : public IDecorateSpriteBuilder {
    // Hides what the derived builder shows, so a builder with one mark has to write only
    // decorateSprite().
    void disableSprite(ThumbnailSprite* thumbnail) override { thumbnail->hideMark(MARK); }
};

// Answers true for any kind and style, slots included, so the loop of the factory does not come to
// hide a picture.
class DecorateCharacterThumbnailBuilder : public IDecorateSpriteBuilder {
    bool decorateSprite(ThumbnailSprite* thumbnail, int) override
    {
        thumbnail->loadPicture();
        thumbnail->setVisible(true);
        return true;
    }
    void disableSprite(ThumbnailSprite* thumbnail) override { thumbnail->setVisible(false); }
};

// Which team the card is in, when it is not free.
class DecorateUsingFontBuilder : public DecorateMarkBuilder<ThumbnailMark::formation> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        if (!isCard(thumbnail) || !ThumbnailSprite::hasRoomFor(ThumbnailMark::formation, style))
            return false;
        // The first match wins, as the four labels share one mark: a card in the current team and
        // in a matchless team shows only the plain label.
        if (thumbnail->getUsing())
            return thumbnail->showLabel(ThumbnailMark::formation, "編成中");
        if (thumbnail->getIsUsingByMatchlessTeam0())
            return thumbnail->showLabel(ThumbnailMark::formation, "１番手\n編成中", {255, 242, 151});
        if (thumbnail->getIsUsingByMatchlessTeam1())
            return thumbnail->showLabel(ThumbnailMark::formation, "２番手\n編成中", {188, 255, 139});
        if (thumbnail->getIsUsingByMatchlessTeam2())
            return thumbnail->showLabel(ThumbnailMark::formation, "３番手\n編成中", {255, 198, 180});
        return false;
    }
};

// The status values use this mark, the other values the unit and number of
// DecorateNoLabelFontBuilder. The two accept different styles, so a change from THUMBNAIL_STYLE_HP
// to THUMBNAIL_STYLE_LV hides this mark and shows those.
class DecorateParameterFontBuilder : public DecorateMarkBuilder<ThumbnailMark::value> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        if (!isCard(thumbnail) || !isStatusStyle(style))
            return false;
        thumbnail->showValue(style);
        return true;
    }
};

class DecorateOverCostFontBuilder : public DecorateMarkBuilder<ThumbnailMark::overCost> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int) override
    {
        // The node from showMark() doubles as the answer: null counts as nothing to show.
        return isCard(thumbnail) && thumbnail->getOverCost() && thumbnail->showMark(ThumbnailMark::overCost);
    }
};

class DecorateBaseSelectFontBuilder : public DecorateMarkBuilder<ThumbnailMark::baseSelect> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int) override
    {
        return isCard(thumbnail) && thumbnail->getBaseSelect() && thumbnail->showMark(ThumbnailMark::baseSelect);
    }
};

// A number with its unit.
class DecorateNoLabelFontBuilder : public IDecorateSpriteBuilder {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        const bool isForItemsToo =
            style == THUMBNAIL_STYLE_NO || style == THUMBNAIL_STYLE_DEAL_EXP || style == THUMBNAIL_STYLE_SELL;
        // The range covers the values 3 to 7, among them THUMBNAIL_STYLE_FAVORITE and
        // THUMBNAIL_STYLE_REGION, so renumbering the enum would change what passes.
        const bool isForCards = (style >= THUMBNAIL_STYLE_LV && style <= THUMBNAIL_STYLE_LV_DEFAULT)
                                || style == THUMBNAIL_STYLE_CHARATYPE || style == THUMBNAIL_STYLE_LIST
                                || style == THUMBNAIL_STYLE_LIMIT_BREAK;
        if (thumbnail->isSlot() || !(isForItemsToo || (isForCards && isCard(thumbnail))))
            return false;
        thumbnail->showValue(style);
        return true;
    }
    void disableSprite(ThumbnailSprite* thumbnail) override
    {
        thumbnail->hideMark(ThumbnailMark::unit);
        thumbnail->hideMark(ThumbnailMark::number);
    }
};

class DecorateNewSpriteBuilder : public DecorateMarkBuilder<ThumbnailMark::newlyGot> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int) override
    {
        // m_isNewEnabled can keep the mark off although the card or item is new.
        return !thumbnail->isSlot() && thumbnail->getGetNew() && thumbnail->m_isNewEnabled
               && thumbnail->showMark(ThumbnailMark::newlyGot);
    }
};

class DecorateSkillUpSpriteBuilder : public DecorateMarkBuilder<ThumbnailMark::skillUp> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int) override
    {
        if (thumbnail->isSlot() || !thumbnail->getSkillUp())
            return false;
        // The mark has to exist before it can flash. When either step yields nothing, the factory
        // hides it again.
        Node* mark = thumbnail->showMark(ThumbnailMark::skillUp);
        return mark && thumbnail->setAndRunFlashingAnimationForSkill(mark);
    }
};

class DecoratePartsEvolutionMaterialBuilder : public IDecorateSpriteBuilder {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        if (!isCard(thumbnail) || style != THUMBNAIL_STYLE_LIST)
            return false;
        // The row may already be there without its thumbnails, because lists sort by its data
        // alone. That is why data and thumbnails have a flag each.
        if (!thumbnail->getEvolitionParts())
            thumbnail->setEvolitionParts(ThumbnailSpritePartsEvolutionMaterial::create());
        ThumbnailSpritePartsEvolutionMaterial* row = thumbnail->getEvolitionParts();
        if (!row->getIsDataInitializeFinished())
            row->initializeWithInventoryId(thumbnail->getInventoryId());
        // addChild() stands in this branch so that the row enters the thumbnail once, however
        // often the list is dressed anew.
        if (!row->getIsThumbnailInitializeFinished()) {
            row->initalizeThumbnail();
            thumbnail->addChild(row);
        }
        row->setVisible(true);
        // Needed each time, as disableSprite() turns the taps off. It comes after
        // initalizeThumbnail() because it reaches only thumbnails that exist.
        row->setTapEnable(true);
        return true;
    }
    void disableSprite(ThumbnailSprite* thumbnail) override
    {
        if (ThumbnailSpritePartsEvolutionMaterial* row = thumbnail->getEvolitionParts()) {
            row->setVisible(false);
            row->setTapEnable(false);
        }
    }
};

class DecorateLimitBreakIconBuilder : public DecorateMarkBuilder<ThumbnailMark::limitBreak> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        // Asks for this one kind, where isCard() would let several through.
        return thumbnail->m_kind == THUMBNAIL_KIND_CARD && ThumbnailSprite::hasRoomFor(ThumbnailMark::limitBreak, style)
               && thumbnail->showMark(ThumbnailMark::limitBreak);
    }
};

// How many items the stack has, or how many of them are to be sold.
class DecorateItemStockNumberBuilder : public DecorateMarkBuilder<ThumbnailMark::stock> {
    bool decorateSprite(ThumbnailSprite* thumbnail, int style) override
    {
        if (thumbnail->m_kind != THUMBNAIL_KIND_ITEM || !ThumbnailSprite::hasRoomFor(ThumbnailMark::stock, style))
            return false;
        const bool isSold = thumbnail->getIsSelectedSellItem();
        const std::string text = isSold ? format("%d体売却", thumbnail->getItemSellCount())
                                        : format("%d体所持", thumbnail->getHavingNumber());
        Node* stock = thumbnail->showLabel(ThumbnailMark::stock, text, isSold ? ccLimitBreakLv : WHITE);
        if (style == THUMBNAIL_STYLE_SELL) { // The price stands in the same place: they take turns.
            thumbnail->setAndRunFlashingAnimationForSkill(stock);
            // Both marks come from DecorateNoLabelFontBuilder, which has already run for this
            // style.
            thumbnail->flashInTurn(ThumbnailMark::unit);
            thumbnail->flashInTurn(ThumbnailMark::number);
        }
        return true;
    }
};

}

// The builders keep nothing about a thumbnail, so one set serves them all.
// DecorateItemStockNumberBuilder must stay behind DecorateNoLabelFontBuilder, whose unit and
// number it sets flashing in THUMBNAIL_STYLE_SELL.
ThumbnailSpriteFactory::ThumbnailSpriteFactory()
{
    m_builders.push_back(std::make_unique<DecorateCharacterThumbnailBuilder>());
    m_builders.push_back(std::make_unique<DecorateUsingFontBuilder>());
    m_builders.push_back(std::make_unique<DecorateParameterFontBuilder>());
    m_builders.push_back(std::make_unique<DecorateOverCostFontBuilder>());
    m_builders.push_back(std::make_unique<DecorateBaseSelectFontBuilder>());
    m_builders.push_back(std::make_unique<DecorateNoLabelFontBuilder>());
    m_builders.push_back(std::make_unique<DecorateNewSpriteBuilder>());
    m_builders.push_back(std::make_unique<DecorateSkillUpSpriteBuilder>());
    m_builders.push_back(std::make_unique<DecoratePartsEvolutionMaterialBuilder>());
    m_builders.push_back(std::make_unique<DecorateLimitBreakIconBuilder>());
    m_builders.push_back(std::make_unique<DecorateItemStockNumberBuilder>());
}

ThumbnailSpriteFactory::~ThumbnailSpriteFactory() = default;

// inventoryId counts only when no thumbnail is given; otherwise the one passed in is dressed and
// returned. An item in THUMBNAIL_STYLE_SELL, for example, gets its picture and price, while the
// team, value, over-cost and base marks are hidden.
ThumbnailSprite* ThumbnailSpriteFactory::createThumbnailSprite(int style, int inventoryId, ThumbnailSprite* thumbnail)
{
    if (!thumbnail)
        thumbnail = ThumbnailSprite::createWithCharacterWithInventoryId(inventoryId);
    // Creation can fail, and the builders need a real thumbnail.
    if (!thumbnail)
        return nullptr;
    for (const auto& builder : m_builders) {
        if (!builder->decorateSprite(thumbnail, style))
            builder->disableSprite(thumbnail);
    }
    return thumbnail;
}
