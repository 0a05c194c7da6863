/*
 * Turns ids and reward kinds into picture paths, sprites and textures, with a dummy picture where
 * no proper one is known. A reward's icon is chosen in two steps: rewardIcon settles the path,
 * then getGoodIdThumbnailImg makes the sprite and tints it. The same code also puts an area's
 * level text before its name and keeps a list of instance names for counting.
 */
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "protocol/RewardKinds.h"

#include <algorithm>
#include <map>

std::string QNCommon::withoutKind(const std::string& serialId)
{
    // substr throws when it starts past the end, so the start is limited to the size: "05123"
    // gives "123", and "0" gives an empty text.
    return serialId.substr(std::min<size_t>(serialId.size(), 2));
}

std::string QNCommon::getThumbnailFileNameFormSerialId(const std::string& id)
{
    return "character/icon/ch_" + id + "_icon.png";
}

std::string QNCommon::getCharactorFileNameFormSerialId(const std::string& id)
{
    return "character/L/ch_" + id + "_l.png";
}

std::string QNCommon::getCharactorWFileNameFormSerialId(const std::string& id)
{
    return "character/W/ch_" + id + "_w.png";
}

std::string QNCommon::getItemFileNameFormSerialId(const std::string& id)
{
    return "item/icon/it_" + id + "_icon.png";
}

std::string QNCommon::getItemLFileNameFormSerialId(const std::string& id)
{
    return "character/enemy/ch_" + id + "_enemy.png";
}

std::string QNCommon::getGachaGiftFileNameFormSerialId(const std::string& id)
{
    return "images/gacha/gift/gacha_gift" + id + ".png";
}

std::string QNCommon::getVoiceFileName(const std::string& name)
{
    return "voice/" + name;
}

engine::Sprite* QNCommon::getQuestAttentionSprite(int number)
{
    return engine::Sprite::create(engine::format("images/parts/quest_attention_%02d.png", number));
}

engine::Texture* QNCommon::createAreaBgTexture(const std::string& name, bool& usedDummy)
{
    engine::TextureCache& cache = engine::TextureCache::shared();
    if (engine::Texture* texture = cache.load("map/image/" + name))
        return texture;
    // The flag is set here but not cleared when the named picture loads, so the caller must start
    // it as false.
    usedDummy = true;
    return cache.load("map/image/questbg_dummy.png");
}

static std::string rewardIcon(int kind, const std::string& serialId, const std::string& fileName)
{
    static const std::string FOLDER = "images/thumbnailicon/";
    static const std::map<int, const char*> PICTURES = {{REWARD_COINS, "thum_coin.png"},
        {REWARD_FRIEND_POINTS, "thum_friendPt.png"}, {REWARD_GEMS, "thum_stone.png"},
        {REWARD_LISTED_GEMS, "thum_stone.png"}, {REWARD_GACHA_TICKET, "thum_gachaticket.png"},
        {REWARD_QUEST_TICKET, "thum_questticket.png"}, {REWARD_EQUIPMENT_TICKET, "thum_equipticket.png"}};

    // Cards and items without an id after the kind fall through to the table below. It holds
    // neither kind, so they end at the dummy icon.
    const std::string id = QNCommon::withoutKind(serialId);
    if (kind == REWARD_CARD && !id.empty())
        return QNCommon::getThumbnailFileNameFormSerialId(id);
    if (kind == REWARD_ITEM && !id.empty())
        return QNCommon::getItemFileNameFormSerialId(id);
    // A ticket's own picture counts only if its file exists. Otherwise the common ticket picture
    // from the table is used.
    if (kind == REWARD_GACHA_TICKET && !fileName.empty() && engine::files::exists(FOLDER + fileName))
        return FOLDER + fileName;
    const auto picture = PICTURES.find(kind);
    return picture == PICTURES.end() ? DUMMY_ICON : FOLDER + picture->second;
}

engine::Sprite* QNCommon::getGoodIdThumbnailImg(
    int kind, const std::string& serialId, bool grey, const std::string& fileName)
{
    engine::Sprite* icon = createSprite(rewardIcon(kind, serialId, fileName), DUMMY_ICON);
    // The sprite can be null, so it is tested before the tint, and the null goes on to the caller.
    if (icon && grey)
        icon->setColor(engine::GREY);
    return icon;
}

std::string QNCommon::getQuestAreaName(const std::string& areaId, const std::string& name)
{
    MasterAreaConditionsData conditions;
    const bool known = master().getAreaConditionsData(areaId, &conditions);
    // Areas without conditions, or with a negative level, show the bare name.
    return known && conditions.level >= 0 ? conditions.level_text + "　" + name : name;
}

void QNCommon::cntAddInstanceClass(const std::string& name)
{
    m_countInstance.push_back(name);
}

void QNCommon::cntDelInstanceClass(const std::string& name)
{
    // Only the first equal entry goes. A name added three times and removed once still stands
    // twice in the list, and an unknown name changes nothing.
    const auto found = std::find(m_countInstance.begin(), m_countInstance.end(), name);
    if (found != m_countInstance.end())
        m_countInstance.erase(found);
}
