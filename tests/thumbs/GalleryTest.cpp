// Every thumbnail as a picture to look at.
#include "engine/node/NineSlice.h"
#include "records/BadgeData.h"
#include "tests/thumbs/Thumbnails.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// The gallery keeps one counter, hung, for what stands on the stage at the moment. hang() raises
// it and shot() clears the stage by it, so a test can fill several pictures one after the other on
// the same ground.
class ThumbnailGallery : public Thumbnails {
protected:
    void SetUp() override
    {
        Thumbnails::SetUp();
        // The base SetUp can leave the test without a screen. The ground is then not built,
        // because screen.stage() is what it would be added to.
        if (!screen)
            return;
        auto* ground = NineSlice::create("images/layout/panel.png", {14, 14, 14, 14});
        ground->setPreferredSize({320, 480});
        ground->setPosition(160, 240);
        screen.stage().add(ground);
    }

    // Side by side from the top left.
    template <class T>
    T* hang(T* node)
    {
        static constexpr int COLUMNS = 4;
        // The counter gives the column by its remainder and the row by whole division, before it
        // is raised. The sixth node has hung 5, so column 1 and row 1, and stands at 121, 366.
        node->setPosition(45 + 76 * (hung % COLUMNS), 440 - 74 * (hung / COLUMNS));
        hung++;
        screen.stage().add(node);
        return node;
    }
    // The picture comes first, then the check that drawing it left no errors. After that the hung
    // nodes are taken off again, so nodes that a later picture needs must be hung anew.
    void shot(const std::string& name)
    {
        screen.shot("thumbnails_" + name + ".png");
        EXPECT_THAT(takeErrors(), IsEmpty());
        // Takes the last child off as often as something was hung. This works only while the hung
        // nodes are the newest children of the scene; the ground was added before them and stays.
        for (int i = 0; i < hung; i++)
            screen.stage().scene()->children().back()->removeFromParent();
        hung = 0;
    }

    int hung = 0;
};

// The marks that show: which, what they say, and where.
std::vector<std::string> marks(const ThumbnailSprite& thumbnail)
{
    // Each entry holds the mark's number in the enum, its text and its place, so two thumbnails
    // can be compared as lists. Marks that don't exist and marks that are hidden are both left
    // out, and a mark without a label gets an empty text.
    std::vector<std::string> shown;
    for (int order = 0; order <= static_cast<int>(ThumbnailMark::sparkle); order++) {
        const auto which = static_cast<ThumbnailMark>(order);
        const Node* const mark = thumbnail.mark(which);
        if (!mark || !mark->isVisible())
            continue;
        const char* const text = thumbnail.label(which) ? thumbnail.label(which)->text().c_str() : "";
        shown.push_back(format("%d %s at %g, %g", order, text, mark->x(), mark->y()));
    }
    return shown;
}

}

TEST_F(ThumbnailGallery, EveryKindDrawsWithoutErrors)
{
    hang(ThumbnailSprite::createWithCharacterWithInventoryId(NEW));
    hang(ThumbnailSprite::createWithSerialId("CH22200002"));
    hang(ThumbnailSprite::createItemWithInventoryId(STACK));
    hang(ThumbnailSprite::createItemWithSerialId("IT000002"));
    hang(ThumbnailSprite::createWithEmptyFile());
    hang(ThumbnailSprite::createWithRemoveFile());
    hang(ThumbnailSprite::createWithRemoveAllFile());
    hang(ThumbnailSprite::createWithOfficialFile());
    hang(ThumbnailSprite::createWithUnknownFile());
    hang(ThumbnailSprite::createWithUnknownMFile());
    hang(ThumbnailSprite::createWithFriendPartyFile());
    hang(ThumbnailSprite::createWithTeamMemberPanelWakuFile());
    // hang() returns the node with its own type, so the style can still be set on it here. The
    // number shown differs with the kind, as 100 is added to it.
    for (int kind = THUMBNAIL_KIND_QUESTION_BLUE; kind <= THUMBNAIL_KIND_QUESTION_ITEM; kind++)
        hang(ThumbnailSprite::createWithQuestionFile(kind, 100 + kind))->setStyle(THUMBNAIL_STYLE_NO);
    // This serial id is not among the characters that the fixture loads.
    hang(ThumbnailSprite::createWithSerialId("CH99999999"));
    shot("kinds");
}

// Left as built with its picture, right as a list dresses it.
TEST_F(ThumbnailGallery, EveryStyleShowsTheSameMarksOnBothRoads)
{
    for (const int card : {FULL, BROKEN}) {
        for (int style = THUMBNAIL_STYLE_NONE; style <= THUMBNAIL_STYLE_SELL; style++) {
            ThumbnailSprite* built = ThumbnailSprite::createWithCharacterWithInventoryId(card);
            ThumbnailSprite* dressed =
                ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_CARD, card);
            for (ThumbnailSprite* thumbnail : {built, dressed}) {
                // FULL gets the largest number of five digits and BROKEN the smallest of six, so
                // both widths are drawn. The favourite mark is on for BROKEN alone.
                thumbnail->setDealExp(card == FULL ? 99999 : 100000);
                thumbnail->setSellCoin(card == FULL ? 99999 : 100000);
                thumbnail->setFavoriteEnabled(card == BROKEN);
            }
            // The list style draws a row of evolution materials and has a test of its own below.
            // The two thumbnails made for it are never hung.
            if (style == THUMBNAIL_STYLE_LIST)
                continue;
            hang(built)->setStyle(static_cast<ThumbnailStyle>(style));
            factory.createThumbnailSprite(style, card, hang(dressed));
            if (style != THUMBNAIL_STYLE_SELL) // only lists show a price
                EXPECT_EQ(marks(*built), marks(*dressed)) << card << " " << style;
            // Twenty-four are six full rows, the last at height 440 - 74 * 5 = 70. A seventh row
            // would have its centre at -4, below the screen. The style in the name tells these
            // pictures from the one that follows the loop.
            if (hung == 24)
                shot("styles_" + std::to_string(card) + "_" + std::to_string(style));
        }
        // Takes the pairs left over from the last full picture. Without the check a count that
        // comes out even would give a picture of the bare ground.
        if (hung > 0)
            shot("styles_" + std::to_string(card));
    }
}

// Upper rows as built, lower rows as a list dresses them.
TEST_F(ThumbnailGallery, EveryMarkDrawsWithoutErrors)
{
    // Inside this test the name hides the function marks() above. Each entry switches on one mark,
    // and the list is used twice, for built and for dressed cards.
    const std::function<void(ThumbnailSprite&)> marks[] = {
        [](ThumbnailSprite& card) { card.setUsing(true); },
        [](ThumbnailSprite& card) { card.setOverCost(true); },
        [](ThumbnailSprite& card) { card.setBaseSelect(true); },
        [](ThumbnailSprite& card) { card.setFavoriteEnabled(true); },
    };
    for (const auto& mark : marks) {
        ThumbnailSprite* card = hang(ThumbnailSprite::createWithCharacterWithInventoryId(NEW));
        mark(*card);
        card->setStyle(THUMBNAIL_STYLE_LV);
    }
    // The mark is set before the factory dresses the thumbnail, so the dressing has to respect a
    // state that is already there. It must also come after hang(), which gives the place.
    const auto dress = [&](int style, int kind, int number, const std::function<void(ThumbnailSprite&)>& mark) {
        ThumbnailSprite* thumbnail = hang(ThumbnailSprite::createNoSpriteInstanceWithInventoryId(kind, number));
        mark(*thumbnail);
        factory.createThumbnailSprite(style, number, thumbnail);
    };
    for (const auto& mark : marks)
        dress(THUMBNAIL_STYLE_LV, THUMBNAIL_KIND_CARD, NEW, mark);
    dress(THUMBNAIL_STYLE_LV, THUMBNAIL_KIND_CARD, ONCE_BROKEN,
        [](auto& card) { card.setIsUsingByMatchlessTeam0(true); });
    dress(THUMBNAIL_STYLE_HP, THUMBNAIL_KIND_CARD, UNBREAKABLE,
        [](auto& card) { card.setIsUsingByMatchlessTeam1(true); });
    dress(THUMBNAIL_STYLE_ATK, THUMBNAIL_KIND_CARD, BROKEN, [](auto& card) { card.setIsUsingByMatchlessTeam2(true); });
    dress(THUMBNAIL_STYLE_LV, THUMBNAIL_KIND_CARD, FULL, [](auto& card) { card.setSkillUp(true); });

    hang(ThumbnailSprite::createItemWithInventoryId(STACK))->setStyle(THUMBNAIL_STYLE_LV);
    dress(THUMBNAIL_STYLE_LV, THUMBNAIL_KIND_ITEM, STACK, [](auto&) {});
    dress(THUMBNAIL_STYLE_SELL, THUMBNAIL_KIND_ITEM, STACK, [](auto& item) { item.setSellCoin(300); });
    dress(THUMBNAIL_STYLE_SELL, THUMBNAIL_KIND_ITEM, LOCKED, [](auto& item) {
        item.setFavoriteEnabled(true);
        item.setIsSelectedSellItem(true);
        item.setItemSellCount(3);
        item.setSellCoin(1200);
    });
    // Goes past the gallery's own shot(), which would take the thumbnails down. The same nodes are
    // needed again a second later, to show what changes with time.
    screen.shot("thumbnails_marks.png");
    screen.stage().seconds(1);
    shot("marks_a_second_later");
}

TEST_F(ThumbnailGallery, EveryRowOfMaterialsDrawsWithoutErrors)
{
    EvolveMaterialDataMapClass::calcMaterialList();
    for (const int card : {NEW, FULL, BROKEN}) {
        ThumbnailSprite* thumbnail = ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_CARD, card);
        // The place from hang() is overwritten, since a row needs the whole width: NEW is at 420,
        // FULL at 346 and BROKEN at 272. hang() is still needed, so that shot() counts the row and
        // removes it.
        hang(factory.createThumbnailSprite(THUMBNAIL_STYLE_LIST, card, thumbnail))->setPosition(39, 420 - 74 * card);
    }
    shot("evolution");
}
