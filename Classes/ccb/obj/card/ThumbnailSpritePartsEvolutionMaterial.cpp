/*
 * Builds and lays out the evolution materials and the coin cost beside a card. The result for the
 * card is fetched first; initalizeThumbnail() then turns it into four thumbnails and two labels,
 * places them and sets the flag that ThumbnailSpriteFactory asks for. Each material is dressed by
 * such a factory too, so the two classes call each other.
 */
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"

#include "ccb/CCBFontNames.h"
#include "ccb/obj/card/LabelPlate.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpriteFactory.h"
#include "engine/core/Text.h"

using namespace engine;

ThumbnailSpritePartsEvolutionMaterial* ThumbnailSpritePartsEvolutionMaterial::create()
{
    return engine::create<ThumbnailSpritePartsEvolutionMaterial>();
}

// Changes only the stored result: thumbnails that are already made keep showing the earlier one.
void ThumbnailSpritePartsEvolutionMaterial::initializeWithInventoryId(int cardInventoryId)
{
    m_result = EvolutionResultData::of(cardInventoryId);
    m_hasData = true;
}

void ThumbnailSpritePartsEvolutionMaterial::initalizeThumbnail()
{
    static constexpr int MATERIAL_TAG = 2;

    for (size_t place = 0; place < m_thumbnails.size(); place++) {
        m_thumbnails[place] = createMaterial(place);
        // The materials take the delegate that the row has at this moment.
        m_thumbnails[place]->setDelegate(m_delegate);
        addChild(m_thumbnails[place], 0, MATERIAL_TAG);
    }
    m_caption = BitmapLabel::create("必要なG：", FONT_INK_S);
    m_cost = BitmapLabel::create(std::to_string(m_result.coin), FONT_INK_S);
    if (m_result.isCoinShort)
        m_cost->setColor({255, 0, 0});
    addChild(m_caption);
    addChild(m_cost);
    // Works on the thumbnails and both labels, which all have to exist by now.
    initializePosition();
    m_hasThumbnails = true;
}

ThumbnailSprite* ThumbnailSpritePartsEvolutionMaterial::createMaterial(size_t place)
{
    static ThumbnailSpriteFactory factory;

    const std::string& id = m_result.recipe[place];
    // A place without material still gets a thumbnail, so that none of the four is null when they
    // are positioned.
    if (m_result.materials[place] == EvolutionResultData::NO_MATERIAL)
        return ThumbnailSprite::createWithEmptyFile();
    auto* material = ThumbnailSprite::createNoSpriteInstanceWithSerialId(THUMBNAIL_KIND_ITEM, id);
    // An item in THUMBNAIL_STYLE_NONE gets no row of its own, so the calls between factory and row
    // come to an end.
    factory.createThumbnailSprite(THUMBNAIL_STYLE_NONE, material->getInventoryId(), material);
    const int taken = m_result.materials[place];
    setDecorationItemThumbnail(material, EvolutionResultData::ownedUnits(id), taken == EvolutionResultData::MISSING,
        taken == EvolutionResultData::FAVOURITE);
    return material;
}

void ThumbnailSpritePartsEvolutionMaterial::setDecorationItemThumbnail(
    ThumbnailSprite* thumbnail, int count, bool greyed, bool favourite)
{
    if (favourite)
        thumbnail->setFavoriteEnabled(true);
    if (greyed)
        thumbnail->setColor({64, 64, 64});
    BitmapLabel* label = BitmapLabel::create(format("%d 体所持", count), FONT_WORDS_S);
    label->setPosition(thumbnail->contentSize().width / 2, 4);
    thumbnail->addChild(label);
    LabelPlate::layUnder(*label);
}

// Beside the thumbnail of the card.
void ThumbnailSpritePartsEvolutionMaterial::initializePosition()
{
    static constexpr float DISTANCE = 74;
    static constexpr Point FIRST{121, 32}, CAPTION{89, 74};

    // The x positions are 121, 195, 269 and 343, before the scale below.
    for (size_t place = 0; place < m_thumbnails.size(); place++)
        m_thumbnails[place]->setPosition(FIRST + Point{DISTANCE * place, 0});
    // Anchored at the left edge, the cost begins where the caption ends.
    for (BitmapLabel* label : {m_caption.get(), m_cost.get()})
        label->setAnchor({0, 0.5f});
    m_caption->setPosition(CAPTION);
    m_cost->setPosition(CAPTION + Point{m_caption->contentSize().width, 0});
    setScale(0.8f);
}

void ThumbnailSpritePartsEvolutionMaterial::setTapEnable(bool on)
{
    for (ThumbnailSprite* thumbnail : m_thumbnails) {
        // Places are null until initalizeThumbnail() has run, as in a row that only serves for
        // sorting.
        if (thumbnail)
            thumbnail->m_isTapEnabled = thumbnail->m_isLongTapEnabled = on;
    }
}
