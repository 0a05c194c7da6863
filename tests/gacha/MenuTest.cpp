/*
 * Walks the gacha menu and the screens behind it with play scripts, then judges the result by the
 * shown nodes and the static records. GachaMenu::list reaches the offers through the scroll view
 * of the current screen, so a test opens CCBSceneGacha before it counts them. The last three tests
 * read a part from its .ccbi file and drive it directly.
 */
#include "ccb/obj/gacha/CCBGachaWidgets.h"
#include "ccb/parts/gacha/CCBScenePartsGachaDialog.h"
#include "ccb/parts/gacha/CCBScenePartsListGacha.h"
#include "ccb/parts/gacha/CCBScenePartsPopGachaGift.h"
#include "ccb/scene/gacha/CCBSceneGacha.h"
#include "ccb/scene/gacha/CCBSceneGachaInfo.h"
#include "engine/layout/LayoutReader.h"
#include "engine/sound/Sound.h"
#include "records/GachaCounterData.h"
#include "tests/gacha/Drawing.h"
#include "tests/support/Find.h"

using namespace engine;

class GachaMenu : public Drawing {
public:
    static GachaLayoutDataManager& layouts() { return *GachaLayoutDataManager::sharedGachaLayoutManager(); }
    static CCBScenePartsListGacha* list()
    {
        return as<CCBScenePartsListGacha>(as<ScrollView>(finder::named("m_ccbScrollView"))->container());
    }
    static int offers() { return list()->childCount(); }
};

TEST_F(GachaMenu, FetchesItsBannersAndListsTheOffersThatAreLeft)
{
    ASSERT_TRUE(layouts().checkVersion(0));
    ASSERT_TRUE(play("open CCBSceneGacha\n wait text 11連ガチャ"));
    EXPECT_TRUE(GachaLayoutElementData::getLayoutTextureFromKey("ring", "banner.png", 0));
    EXPECT_EQ(7, offers());
    EXPECT_EQ(0, list()->getGachaMenuType());

    ASSERT_TRUE(play("grant serial-draws 2"));
    reloadOffers();
    ASSERT_TRUE(play("open CCBSceneGacha\n wait text \"あと 2回 限定で引けます\""));
    EXPECT_EQ(8, offers());

    // Written straight into the records, without a visit home, which could refill them. Serial and
    // beginner at 0 take two offers away, 8 - 2 = 6, while a step count equal to step_max_count
    // keeps its offer; one more, below, leaves 5.
    GachaSerialData::count = GachaBeginnerData::count = 0;
    GachaStepData::count = GachaStepData::step_max_count;
    ASSERT_TRUE(play("open CCBSceneGacha"));
    EXPECT_EQ(6, offers());
    ++GachaStepData::count;
    ASSERT_TRUE(play("open CCBSceneGacha"));
    EXPECT_EQ(5, offers());
}

TEST_F(GachaMenu, GoesOnWithoutABannerAfterThreeRetries)
{
    // Four failures are the first attempt and three retries. The loop below answers them with OK,
    // and the list stays empty until the fourth answer; then the 7 offers come without the banner.
    for (int i = 0; i < 4; ++i)
        server.fail("dl/gacha_step.zip");
    ASSERT_TRUE(play("open CCBSceneGacha"));
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(0, offers());
        ASSERT_TRUE(play("tap http_errdig_ok\n wait 0.5"));
    }
    EXPECT_EQ(7, offers());
    ASSERT_TRUE(play("open CCBSceneGacha"));
    EXPECT_TRUE(layouts().checkVersion(0)) << "it does not try again before a main screen has opened";
    EXPECT_TRUE(play("tap 160 243\n wait screen CCBSceneGachaBeginners"));
}

TEST_F(GachaMenu, SaysSoWhenABannerCannotBeStored)
{
    const std::string folder = QNCommon::getCachePath() + "data/800";
    // The folder has to go first, or a plain file could not take its name.
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(QNCommon::writeFile("data/800", "a file where the folder should be"));
    EXPECT_TRUE(play("open CCBSceneGacha\n wait text ダウンロードエラー"));
    EXPECT_EQ(0, offers());
}

TEST_F(GachaMenu, ShowsTheServersRatesInAListOfItsOwn)
{
    ASSERT_TRUE(play("open CCBSceneGacha\n wait text 11連ガチャ"));
    screenAs<CCBSceneGacha>()->requestRates(GACHA_RARE, "rare_01");
    ASSERT_TRUE(play("wait screen CCBSceneGachaPercent\n wait 0.5"));
    const std::vector<std::string> texts = finder::texts();
    // The search goes on from the last hit, so the seven texts must appear in this order, with
    // others allowed between them. Whole strings are compared: レア is not found inside Sレア.
    auto after = texts.begin();
    for (const char* text :
        {"★6", "超Sレア", "Sレア", "レア", "出現ユニット一覧", "翠天のミドリバネ", "三日月の射手ユミハリ"})
        EXPECT_NE(texts.end(), after = std::find(after, texts.end(), text)) << text;
    EXPECT_TRUE(sees("72"));
    EXPECT_TRUE(play("back\n wait screen CCBSceneGacha"));
}

TEST_F(GachaMenu, TheFeaturedCardsTurnRoundAndBearAnEmptyOffer)
{
    // A card beside the current one can lie outside the screen, so a name counts only if its
    // middle is between 0 and 320.
    const auto shows = [](const char* name) {
        bool found = false;
        finder::forEachShown([&](Node* node) {
            const auto* const label = as<Label>(node);
            found |= label && label->text() == name && finder::middle(node).x > 0 && finder::middle(node).x < 320;
        });
        return found;
    };
    ASSERT_TRUE(play("open CCBSceneGacha\n wait text 11連ガチャ"));
    screenAs<CCBSceneGacha>()->openDownloadInfoFileDialog("rare_11");
    ASSERT_TRUE(play("tap _button_downloadInfoFile_yes\n wait screen CCBSceneGachaInfo\n wait 0.5"));
    EXPECT_FALSE(finder::named("_ccbRight") && finder::named("_ccbRight")->isShown());

    // A copy, so the three cards do not get into the shared layouts. From the first card, back
    // wraps to the third, CH11200001; two steps forward pass the first again and stop at the
    // second.
    GachaLayoutElementData offer = *layouts().findElement("rare_11");
    offer.featuredCards = {"CH13200003", "CH23200003", "CH11200001"};
    screenAs<CCBSceneGachaInfo>()->showOffer(offer);
    EXPECT_TRUE(shows("川辺の衛士カワセ"));
    ASSERT_TRUE(play("tap pressedPrevCharacter:\n wait 1"));
    EXPECT_TRUE(shows("川辺の見習いカワセ"));
    ASSERT_TRUE(play("tap pressedNextCharacter:\n wait 1\n tap pressedNextCharacter:\n wait 1"));
    EXPECT_TRUE(shows("かがり火の騎士ホムラ"));
    ASSERT_TRUE(play("tap ガチャへ\n wait screen CCBSceneGachaRareWarrior"));
    EXPECT_EQ("rare_11", GachaRareWarriorData::layout_id);
}

TEST_F(GachaMenu, AnOffersPanelStacksItsBannerAndItsPeriod)
{
    ASSERT_TRUE(play("open CCBSceneGacha\n wait text 11連ガチャ"));
    auto* const panel =
        as<CCBScenePartsGachaDialog>(LayoutReader::read("interface/sceneparts/CCBScenePartsGachaDialog.ccbi"));
    const Node* const column = findMember(panel->getScrollView()->container(), "m_ccbContent");
    panel->setLayoutData("step", "引く");
    ASSERT_EQ(2, column->childCount());
    // y grows upwards: the banner's lower edge less a gap of 3 is the upper edge of the period.
    EXPECT_FLOAT_EQ(column->children()[0]->boundingBox().minY() - 3, column->children()[1]->boundingBox().maxY());
    panel->setLayoutData("gone", "引く");
    EXPECT_EQ(0, panel->getScrollView()->container()->contentSize().height);
}

TEST_F(GachaMenu, ThePopUpOfGiftsClosesOnlyWhileItIsOpen)
{
    auto* const popUp =
        as<CCBScenePartsPopGachaGift>(LayoutReader::read("interface/sceneparts/CCBScenePartsPopGachaGift.ccbi"));
    sound::takePlayed();
    popUp->closePop();
    EXPECT_TRUE(sound::takePlayed().empty());
    popUp->setIsOpen(true);
    popUp->closePop();
    EXPECT_EQ(1, sound::takePlayed().size());
    EXPECT_FALSE(popUp->getIsOpen());
}

TEST_F(GachaMenu, AGiftsTimeIsToldInItsLargestUnit)
{
    auto* const gift = as<CCBGachaGiftObj>(LayoutReader::read("interface/obj/CCBGachaGiftObj.ccbi"));
    // Units are cut, not rounded: 86399 / 3600 gives 23 hours, and 59 seconds give 0 minutes. A
    // time already past is also told as 0 minutes.
    const std::pair<int, const char*> cases[] = {
        {-99, "あと0分"}, {59, "あと0分"}, {3600, "あと1時間"}, {86399, "あと23時間"}, {86400, "あと1日"}};
    for (const auto& [seconds, text] : cases) {
        gift->setTimeText(seconds);
        EXPECT_TRUE(findText(gift, text)) << seconds;
    }
}
