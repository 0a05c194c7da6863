/*
 * Checks thumbnails of cards and items: what a touch does, which values they carry, what their
 * marks say and how they use the save data. There are two roads to the same look: a thumbnail
 * built with its picture gets its style from setStyle, and one without a picture is dressed by the
 * factory; several tests hold both against each other. The cards, items and numbers expected here
 * come from the data that the fixture loads, so a change there shows up in these tests. Touch
 * events reach the fixture as delegate and land in its journal.
 */
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "records/BadgeData.h"
#include "tests/support/Content.h"
#include "tests/support/Find.h"
#include "tests/thumbs/Thumbnails.h"

#include <cstdlib>
#include <fstream>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// What the labels of a thumbnail say now, in drawing order.
static std::vector<std::string> texts(const Node* thumbnail)
{
    // Looks at direct children only and skips hidden labels, since a thumbnail may keep labels
    // from an earlier style and merely hide them.
    std::vector<std::string> shown;
    for (const Ref<Node>& child : thumbnail->children()) {
        if (const auto* label = as<BitmapLabel>(child); label && label->isVisible())
            shown.push_back(label->text());
    }
    return shown;
}

TEST_F(Thumbnails, TellTapsAndLongTapsApart)
{
    ThumbnailSprite* thumbnail = ThumbnailSprite::createWithCharacterWithInventoryId(NEW);
    thumbnail->setPosition(160, 240);
    thumbnail->setDelegate(this);
    screen.stage().add(thumbnail);
    Fingers fingers(screen.stage());
    // Held for half a second, a finger makes a long tap if it stays near; 3 units off is near, 160
    // is not and gives a tap. A touch that begins beside the thumbnail counts for nothing, even if
    // it ends on it. With long taps off, the same half second is a tap. The three switches are on
    // unless a case says otherwise.
    const struct {
        const char* what;
        Point from, to;
        double seconds;
        std::vector<std::string> expected;
        bool taps = true, longTaps = true, touches = true;
    } cases[] = {
        {"a tap", {160, 240}, {160, 240}, 0.1, {"tap"}},
        {"held", {160, 240}, {163, 240}, 0.5, {"long tap"}},
        {"a long way", {160, 240}, {160, 400}, 0.5, {"tap"}},
        {"beside it", {200, 240}, {160, 240}, 0.1, {}},
        {"long taps only", {160, 240}, {160, 240}, 0.1, {}, false},
        {"taps only", {160, 240}, {160, 240}, 0.5, {"tap"}, true, false},
        {"switched off", {160, 240}, {160, 240}, 0.5, {}, true, true, false},
    };
    for (const auto& c : cases) {
        // One thumbnail goes through the cases, so each of them sets the three switches anew.
        thumbnail->m_isTapEnabled = c.taps;
        thumbnail->m_isLongTapEnabled = c.longTaps;
        thumbnail->setTouchEnabled(c.touches);
        fingers.drag(c.from, c.to, c.seconds);
        EXPECT_EQ(c.expected, std::exchange(heard, {})) << c.what;
    }
}

// A long tap of a thumbnail that went and came back would open a screen that nobody asked for.
TEST_F(Thumbnails, ForgetTheFingerWhenTheyLeave)
{
    // The reference keeps the thumbnail alive between leaving the stage and coming back.
    const Ref<ThumbnailSprite> thumbnail = ThumbnailSprite::createWithCharacterWithInventoryId(NEW);
    thumbnail->setPosition(160, 240);
    thumbnail->setDelegate(this);
    screen.stage().add(thumbnail);
    Fingers(screen.stage()).down({160, 240});
    // Long enough for the touch to arrive, but short of a long tap. The second that follows on the
    // stage would be enough for one if the thumbnail still remembered the finger.
    screen.stage().frames(5);
    thumbnail->removeFromParent(false);
    screen.stage().add(thumbnail);
    screen.stage().seconds(1);
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(Thumbnails, CarryTheValuesOfTheirCardOrItem)
{
    const auto* card = ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_CARD, FULL);
    EXPECT_EQ("CH22200002", card->getSerialId());
    EXPECT_EQ(FULL, card->getInventoryId());
    // The card has 1234 in the master data and one plus in the save data, which adds 10. Its
    // pluses of 1, 2 and 3 make the total of 6.
    EXPECT_EQ(1244, card->getHp());
    EXPECT_EQ(6, card->getTotalPlus());
    // The card is at level 50 with a maximum of 50, so reaching the maximum already counts.
    EXPECT_TRUE(card->getIsOverBaseLvMax());
    // Made without a sprite instance, the thumbnail has its values but no picture.
    EXPECT_FALSE(card->texture());

    const auto* item = ThumbnailSprite::createItemWithInventoryId(STACK);
    EXPECT_TRUE(item->getIsItem());
    EXPECT_EQ(2, item->getHavingNumber());
    EXPECT_EQ(300, item->getPrice());

    const auto* unknown = ThumbnailSprite::createWithSerialId("");
    EXPECT_EQ(TextureCache::shared().find("images/layout/ch_dummy_s.png"), unknown->texture());
    EXPECT_EQ(THUMBNAIL_KIND_QUESTION_SHINE, ThumbnailSprite::createWithQuestionFile(99)->m_kind);
}

TEST_F(Thumbnails, DropTheirPicturesFromTheCacheAtOnce)
{
    static constexpr char PICTURE[] = "character/icon/ch_22200002_icon.png";
    ThumbnailSprite::createWithSerialId("CH22200002");
    ThumbnailSprite::createWithSerialId("CH22200002");
    EXPECT_TRUE(TextureCache::shared().find(PICTURE));
    // No frame runs between making the thumbnails and this call, so the picture has to go without
    // the stage moving on.
    ThumbnailSprite::removeUnusedTexture();
    EXPECT_FALSE(TextureCache::shared().find(PICTURE));
}

TEST_F(Thumbnails, AreNewUntilThePlayerSawThem)
{
    const QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    // Card and item both have the number 0 and both are new in the save data. Each must be looked
    // up in its own list, or the wrong one would lose its mark.
    ThumbnailSprite::saveNewThumbnailShow(ThumbnailSprite::createWithCharacterWithInventoryId(NEW));
    SaveCharacterData card;
    // Reads the card from the save data again instead of asking the thumbnail. The level shows
    // that the rest of the record was kept.
    save->getCharacterDataFromInventoryId(NEW, &card);
    EXPECT_FALSE(card.getnew);
    EXPECT_EQ(9, card.lv);

    ThumbnailSprite::saveNewThumbnailShow(ThumbnailSprite::createItemWithInventoryId(STACK));
    SaveItemData item;
    save->getItemDataFromInventoryId(STACK, &item);
    EXPECT_FALSE(item.getnew);
}

TEST_F(Thumbnails, ShowTheSameOnBothRoads)
{
    // The values include the pluses: attack is 567 and 10 for two of them, healing is 89 and 9 for
    // three. The styles without text also check that labels of the style before are gone.
    const struct {
        int style;
        std::vector<std::string> expected;
    } cases[] = {
        {THUMBNAIL_STYLE_NONE, {}},
        {THUMBNAIL_STYLE_ATK, {"577"}},
        {THUMBNAIL_STYLE_HP, {"1244"}},
        {THUMBNAIL_STYLE_HEAL, {"98"}},
        {THUMBNAIL_STYLE_LV, {"Lv.", "50"}},
        {THUMBNAIL_STYLE_RARITY, {}},
        {THUMBNAIL_STYLE_NO, {"No.", "22"}},
        {THUMBNAIL_STYLE_DEAL_EXP, {"99999"}},
        {THUMBNAIL_STYLE_LIMIT_BREAK, {"回", "0"}},
    };
    // The same two thumbnails go through all styles, as in a list that is sorted anew.
    ThumbnailSprite* built = ThumbnailSprite::createWithCharacterWithInventoryId(FULL);
    ThumbnailSprite* dressed = ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_CARD, FULL);
    built->setDealExp(99999);
    dressed->setDealExp(99999);
    for (const auto& c : cases) {
        built->setStyle(static_cast<ThumbnailStyle>(c.style));
        factory.createThumbnailSprite(c.style, FULL, dressed);
        EXPECT_EQ(c.expected, texts(built)) << c.style;
        EXPECT_EQ(c.expected, texts(dressed)) << c.style;
        for (const ThumbnailMark mark : {ThumbnailMark::limitBreak, ThumbnailMark::unit, ThumbnailMark::number}) {
            const Node *a = built->mark(mark), *b = dressed->mark(mark);
            // The built thumbnail is expected to have these three marks, so it is asked directly.
            // The dressed one may lack a mark, and a missing mark counts as a hidden one.
            const bool isShown = a->isVisible();
            // Stops the test on a difference. The next line then reads the place of the second
            // mark only if both are shown, so never through a null pointer.
            ASSERT_EQ(isShown, b && b->isVisible()) << c.style << " " << static_cast<int>(mark);
            EXPECT_TRUE(!isShown || a->position() == b->position()) << c.style << " " << static_cast<int>(mark);
        }
    }
}

TEST_F(Thumbnails, LeavePlacesBare)
{
    // Places stand for no card, hence the inventory number -1. Even with a state set and both
    // roads taken they must get no children, and they must stay visible.
    for (ThumbnailSprite* place : {ThumbnailSprite::createWithEmptyFile(), ThumbnailSprite::createWithRemoveFile(),
             ThumbnailSprite::createWithRemoveAllFile()}) {
        place->setUsing(true);
        factory.createThumbnailSprite(THUMBNAIL_STYLE_LV, -1, place);
        place->setStyle(THUMBNAIL_STYLE_LV);
        EXPECT_EQ(0, place->childCount());
        EXPECT_TRUE(place->isVisible());
    }
}

TEST_F(Thumbnails, HideTheLimitBreaksOfWhatIsNotRevealed)
{
    // Both thumbnails have the same serial id, and only the kind differs. For the question mark
    // the limit break mark must not even exist, as it would tell something about the card.
    for (const int kind : {THUMBNAIL_KIND_CARD, THUMBNAIL_KIND_QUESTION_RED}) {
        auto* thumbnail = ThumbnailSprite::createNoSpriteInstanceWithSerialId(kind, "CH22200002");
        factory.createThumbnailSprite(THUMBNAIL_STYLE_LV, -1, thumbnail);
        EXPECT_EQ(kind == THUMBNAIL_KIND_CARD, thumbnail->mark(ThumbnailMark::limitBreak) != nullptr) << kind;
    }
}

TEST_F(Thumbnails, ItemsShowTheirStockOrWhatIsSold)
{
    ThumbnailSprite* item = ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_ITEM, STACK);
    // Dresses the same item again on each call, so the texts of one style must replace those of
    // the style before.
    const auto textsIn = [&](int style) { return texts(factory.createThumbnailSprite(style, STACK, item)); };
    EXPECT_THAT(textsIn(THUMBNAIL_STYLE_LIMIT_BREAK), ElementsAre("2体所持"));
    item->setIsSelectedSellItem(true);
    // The number for sale is shown as it was set; here it is larger than the stock of 2.
    item->setItemSellCount(3);
    EXPECT_THAT(textsIn(THUMBNAIL_STYLE_ITEM), ElementsAre("3体売却"));
    EXPECT_EQ(ccLimitBreakLv, item->getFontItemStockNumber()->getColor());
    EXPECT_THAT(textsIn(THUMBNAIL_STYLE_NONE), IsEmpty());
}

TEST_F(Thumbnails, SparkleOnlyAsFavourites)
{
    ThumbnailSprite* card = ThumbnailSprite::createWithCharacterWithInventoryId(NEW);
    screen.stage().add(card);
    card->setFavoriteEnabled(true);
    EXPECT_TRUE(card->getFavorite());
    const auto* sparkle = as<Sprite>(card->mark(ThumbnailMark::sparkle));
    // The sparkle is out at 0.9 seconds and full at 1.1 seconds. The two seconds after the switch
    // cover both moments, so a sparkle still at work would be caught.
    screen.stage().seconds(0.9);
    EXPECT_EQ(0, sparkle->getOpacity());
    screen.stage().seconds(0.2);
    EXPECT_EQ(255, sparkle->getOpacity());
    card->setFavoriteEnabled(false);
    screen.stage().seconds(2);
    EXPECT_FALSE(sparkle->isVisible());
    EXPECT_FALSE(card->mark(ThumbnailMark::favourite)->isVisible());
}

TEST_F(Thumbnails, TellWhatAnEvolutionTakes)
{
    using Result = EvolutionResultData;
    EvolveMaterialDataMapClass::calcMaterialList();
    auto* row = ThumbnailSpritePartsEvolutionMaterial::create();

    row->initializeWithInventoryId(FULL);
    const Result full = row->getEvolutionResultData();
    // A place holds the inventory number of the item to use, or a marker. The two pieces in the
    // stack serve the first two places, the third needs an item owned only as a favourite, and
    // "null" in the recipe means no material. The favourite is counted as usable, which makes 3.
    EXPECT_THAT(full.materials, ElementsAre(STACK, STACK, Result::FAVOURITE, Result::NO_MATERIAL));
    EXPECT_EQ(3, full.usableCount);
    EXPECT_EQ(15000, full.coin);
    // The player has 14999 coins, one less than the 15000 needed.
    EXPECT_TRUE(full.isCoinShort && full.isFavouriteOnly && full.hasMaterials);
    EXPECT_FALSE(full.isMissing || full.isUnderMaxLevel);

    row->initializeWithInventoryId(NEW);
    const Result fresh = row->getEvolutionResultData();
    // The recipe asks for the favourite item twice, but there is one piece, so the second place is
    // missing. The fourth item isn't owned at all.
    EXPECT_THAT(fresh.materials, ElementsAre(STACK, Result::FAVOURITE, Result::MISSING, Result::MISSING));
    EXPECT_TRUE(fresh.isMissing && fresh.isUnderMaxLevel);

    row->initializeWithInventoryId(BROKEN);
    // This card has no recipe. The row was used twice before, so it also has to drop the coins and
    // materials of those cards.
    EXPECT_FALSE(row->getEvolutionResultData().hasMaterials);
    EXPECT_EQ(0, row->getEvolutionResultData().coin);
}

// Their pictures are listed by hand, unlike those of cards.
TEST_F(Thumbnails, HaveAPictureForEveryItemOfTheWorld)
{
    std::ifstream file(inContent("world.json"));
    picojson::value world;
    picojson::parse(world, file);
    for (const auto& [id, row] : json::object(json::object(world.get("character")), "item_data"))
        EXPECT_TRUE(files::exists(QNCommon::getItemFileNameFormSerialId(id.substr(2)))) << id;
}
