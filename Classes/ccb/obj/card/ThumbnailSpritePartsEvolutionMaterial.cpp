#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"

#include "ccb/CCBFontNames.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/card/ThumbnailSpriteFactory.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "records/BadgeData.h"
#include "save/CharacterParameter.h"

#include <algorithm>

using namespace engine;

static constexpr char NO_MATERIAL[] = "null";

static const EvolveMaterialDataMapClass::Material& ownedUnits(const std::string& serialId)
{
    static const EvolveMaterialDataMapClass::Material NONE;
    const auto& owned = EvolveMaterialDataMapClass::m_evolutionMaterialDataMap;
    const auto found = owned.find(serialId);
    return found == owned.end() ? NONE : found->second;
}

ThumbnailSpritePartsEvolutionMaterial* ThumbnailSpritePartsEvolutionMaterial::create()
{
    return engine::create<ThumbnailSpritePartsEvolutionMaterial>();
}

void ThumbnailSpritePartsEvolutionMaterial::initializeWithInventoryId(int cardInventoryId)
{
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    m_result = {};
    save->getCharacterDataFromInventoryId(cardInventoryId, &m_result.card);
    MasterCompositionData recipe;
    if (QNMasterDataManager::sharedMasterDataManager()->getCompositionData(m_result.card.serialid, &recipe))
        m_recipe = recipe.material;
    else
        m_recipe.fill(NO_MATERIAL);
    takeMaterials();

    CharacterParameter card;
    card.getCharacterParameterFromInventoryId(cardInventoryId);
    m_result.isUnderMaxLevel = card.getLv() < card.getLvMax();
    const auto materials =
        std::count_if(m_recipe.begin(), m_recipe.end(), [](const auto& id) { return id != NO_MATERIAL; });
    m_result.hasMaterials = materials > 0;
    m_result.coin = QNCommon::calcNeedEvolveCoin(static_cast<int>(materials), card.getLvMax());

    SavePlayerData player;
    save->getPlayerData(&player);
    m_result.isCoinShort = player.coin < m_result.coin;
    m_hasData = true;
}

// A recipe may name the same material several times; each place takes a unit of its own.
void ThumbnailSpritePartsEvolutionMaterial::takeMaterials()
{
    for (size_t place = 0; place < m_recipe.size(); place++) {
        const std::string& id = m_recipe[place];
        int& taken = m_result.materials[place];
        if (id == NO_MATERIAL)
            continue;
        const auto before = std::count(m_recipe.begin(), m_recipe.begin() + place, id);
        const auto& owned = ownedUnits(id);
        if (before >= owned.units)
            taken = EvolutionResultData::MISSING;
        else if (before < static_cast<int>(owned.inventoryIds.size()))
            taken = owned.inventoryIds[before];
        else
            taken = EvolutionResultData::FAVOURITE;

        m_result.isMissing |= taken == EvolutionResultData::MISSING;
        m_result.isFavouriteOnly |= taken == EvolutionResultData::FAVOURITE;
        m_result.usableCount += taken != EvolutionResultData::MISSING;
    }
}

void ThumbnailSpritePartsEvolutionMaterial::initalizeThumbnail()
{
    static constexpr int MATERIAL_TAG = 2;

    for (size_t place = 0; place < m_thumbnails.size(); place++) {
        m_thumbnails[place] = createMaterial(place);
        m_thumbnails[place]->setDelegate(m_delegate);
        addChild(m_thumbnails[place], 0, MATERIAL_TAG);
    }
    m_caption = BitmapLabel::create("必要なG：", FONT_WORDS_S);
    m_cost = BitmapLabel::create(std::to_string(m_result.coin), FONT_NUMBERS_S);
    if (m_result.isCoinShort)
        m_cost->setColor({255, 0, 0});
    addChild(m_caption);
    addChild(m_cost);
    initializePosition();
    m_cost->setY(m_cost->y() - 2); // digits stand higher in their font
    m_hasThumbnails = true;
}

ThumbnailSprite* ThumbnailSpritePartsEvolutionMaterial::createMaterial(size_t place)
{
    static ThumbnailSpriteFactory factory;

    const std::string& id = m_recipe[place];
    if (id == NO_MATERIAL)
        return ThumbnailSprite::createWithEmptyFile();
    auto* material = ThumbnailSprite::createNoSpriteInstanceWithSerialId(THUMBNAIL_KIND_ITEM, id);
    factory.createThumbnailSprite(THUMBNAIL_STYLE_NONE, material->getInventoryId(), material);
    const int taken = m_result.materials[place];
    setDecorationItemThumbnail(
        material, ownedUnits(id).units, taken == EvolutionResultData::MISSING, taken == EvolutionResultData::FAVOURITE);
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
}

// Beside the thumbnail of the card.
void ThumbnailSpritePartsEvolutionMaterial::initializePosition()
{
    static constexpr float DISTANCE = 74;
    static constexpr Point FIRST{121, 32}, CAPTION{89, 74};

    for (size_t place = 0; place < m_thumbnails.size(); place++)
        m_thumbnails[place]->setPosition(FIRST + Point{DISTANCE * place, 0});
    for (BitmapLabel* label : {m_caption.get(), m_cost.get()})
        label->setAnchor({0, 0.5f});
    m_caption->setPosition(CAPTION);
    m_cost->setPosition(CAPTION + Point{m_caption->contentSize().width, 0});
    setScale(0.8f);
}

void ThumbnailSpritePartsEvolutionMaterial::setTapEnable(bool on)
{
    for (ThumbnailSprite* thumbnail : m_thumbnails) {
        if (thumbnail)
            thumbnail->m_isTapEnabled = thumbnail->m_isLongTapEnabled = on;
    }
}
