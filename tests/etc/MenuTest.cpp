/*
 * Plays the menu and the screens behind it with scripts of taps, drags and waits, then reads the
 * node tree, the saved data or the recorded platform calls to see what came of them. The fixture
 * reads a list's rows by key and scrolls to an entry by its name. Its helpers search the scene
 * that is on the stage when they are called, so a script must have opened the right screen first.
 * Scroll offsets are compared exactly, which works because the scripts wait for a list to come to
 * rest.
 */
#include "ccb/parts/etc/CCBScenePartsListEtcReference.h"
#include "ccb/parts/etc/EtcLists.h"
#include "ccb/parts/home/CCBScenePartsListGoodsBox.h"
#include "ccb/scene/etc/CCBSceneEtcAdvice.h"
#include "ccb/scene/etc/CCBSceneEtcReference.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "engine/java/Java.h"
#include "framework/QNMasterDataManager.h"
#include "records/InviteData.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class OtherMenu : public Playing {
public:
    ScrollView* list(const char* member = "m_ccbScrollView") { return findMember<ScrollView>(stage.scene(), member); }
    std::vector<std::string> rows(const char* key, const char* member = "m_ccbScrollView")
    {
        // The values come from the user info of the row buttons, not from drawn text, and stand in
        // the order of the container's children.
        std::vector<std::string> values;
        for (const Ref<Node>& row : list(member)->container()->children())
            values.push_back(as<CCBScenePartsButtonEtc>(row)->getUserInfo()->text(key));
        return values;
    }
    void scrollTo(const std::string& entry)
    {
        const std::vector<std::string> names = rows("name");
        // A missing entry gives an index equal to the size, which the assertion stops before the
        // children are indexed. It leaves only this function, so the calling test goes on.
        const auto index = std::ranges::find(names, entry) - names.begin();
        ASSERT_LT(index, std::ssize(names));
        const float below = list()->container()->children()[index]->y();
        // Aims to bring the row to a height of 150, within what the list can scroll. A row at y
        // 400 asks for -250, or gets the smallest offset if that is nearer to zero; a row at y 100
        // asks for 50 and gets 0.
        list()->setOffset({0, std::clamp(150 - below, list()->smallestOffset().y, 0.f)});
    }
};

}

TEST_F(OtherMenu, ListsWhatIsOfferedAndStaysWhereThePlayerLeftIt)
{
    // With both flags off, the rows 3 and 12 are expected to be absent, while the others keep
    // their numbers instead of closing up.
    InviteData::setIsInvite(false);
    SerialCodeData::setSerialCode(false);
    ASSERT_TRUE(play("open CCBSceneEtc"));
    EXPECT_THAT(rows("menuIndex"), ElementsAre("0", "1", "2", "4", "5", "6", "7", "8", "9", "10", "11", "13", "14"));

    const float top = list()->offset().y;
    // The expected screen shows that the drag was not taken as a tap on an entry.
    ASSERT_TRUE(play("drag 160 150 160 300 1\n wait 2\n expect screen CCBSceneEtc"));
    const float scrolled = list()->offset().y;
    EXPECT_GT(scrolled, top);
    ASSERT_TRUE(
        play("tap \"オプション\"\n wait screen CCBSceneEtcOption\n tap pressedBack:\n wait screen CCBSceneEtc"));
    EXPECT_EQ(scrolled, list()->offset().y);
    // Coming back from a sub-screen keeps the offset, but a visit that starts from home begins at
    // the top again.
    ASSERT_TRUE(play("home\n open CCBSceneEtc"));
    EXPECT_EQ(top, list()->offset().y);
}

TEST_F(OtherMenu, EveryEntryLeadsSomewhere)
{
    // An entry that stays on the menu names CCBSceneEtc as its screen, and there the platform call
    // is the proof that the tap did something. The call stays null where the change of screen is
    // proof enough.
    const struct {
        const char *entry, *screen, *platformCall = nullptr;
    } cases[] = {{"公式サイト", "CCBSceneEtc", "launchUrl"}, {"実績", "CCBSceneEtc", "showAchievements"},
        {"フレンド", "CCBSceneFriends"}, {"友達を招待する", "CCBSceneFriendsInvite"}, {"図鑑", "CCBSceneEtcReference"},
        {"オプション", "CCBSceneEtcOption"}, {"ヘルプ", "CCBSceneEtcAdvice"}, {"ダイヤの確認", "CCBSceneEtcGemConfirm"},
        {"サポート", "CCBSceneEtcSupport"}, {"データ引き継ぎ", "CCBSceneEtcChangePhone"},
        {"名前を変更する", "CCBSceneEtcNameChange"}, {"シリアルコード", "CCBSceneEtcInputCode"},
        {"利用規約", "CCBSceneWebView"}, {"クレジット", "CCBSceneWebView"}, {"タイトルに戻る", "CCBSceneTitle"}};
    for (const auto& [entry, screen, platformCall] : cases) {
        SCOPED_TRACE(entry);
        ASSERT_TRUE(play("open CCBSceneEtc"));
        scrollTo(entry);
        // Drops the calls recorded so far, so that the count below belongs to this tap alone.
        java::takeCalls();
        ASSERT_TRUE(play(format("tap \"%s\"\n wait screen %s", entry, screen)));
        if (platformCall) {
            EXPECT_EQ(1, std::ranges::count(java::takeCalls(), std::string(platformCall), &java::Call::method));
        }
    }
    EXPECT_TRUE(play("home\n expect synced"));
}

TEST_F(OtherMenu, TheSupportWritesAMailOnlyWhenThePlayerAgrees)
{
    std::vector<std::string> subjects;
    // Stands in for the mail program and keeps only the subject, the second argument.
    java::replaceMethod("CallLocal", "launchMailer", [&](const std::vector<java::Value>& arguments) -> java::Value {
        subjects.push_back(java::answerAs<std::string>(arguments[1]));
        return {};
    });
    // The first question is declined with privacy_return and must leave no subject. The two that
    // are agreed to must then arrive in the order of the taps, so a mail sent too early would show
    // up as a third element.
    ASSERT_TRUE(
        play("open CCBSceneEtcSupport\n tap \"お問い合わせ\"\n tap privacy_return\n wait 0.5\n"
             "tap \"ゲームに関する不具合\"\n tap privacy_ok\n wait 0.5\n tap \"お問い合わせ\"\n tap privacy_ok"));
    EXPECT_THAT(subjects, ElementsAre("【不具合報告】", "【お問い合わせ】"));
}

TEST_F(OtherMenu, TheHelpClimbsBackLevelByLevel)
{
    ASSERT_TRUE(play("open CCBSceneEtcAdvice"));
    // This topic belongs to the help of the event and must not be in the general one.
    EXPECT_THAT(rows("title", "_ccbScrollView"), testing::Not(testing::Contains("ランキングイベント")));
    ASSERT_TRUE(play("tap \"バトル\"\n wait 0.5\n drag 160 150 160 330 1\n wait 2"));
    const float scrolled = list("_ccbScrollView")->offset().y;
    ASSERT_TRUE(play("tap \"属性の優劣\"\n wait 0.5"));
    EXPECT_TRUE(sees("水は火に、火は森に、\n森は水に強い。\n闇と聖はお互いに強い。"));
    // The first step back leads from the topic to its chapter, which must stand where it was
    // scrolled to; the next leads to the list of chapters, and the last to the menu.
    ASSERT_TRUE(play("back\n wait 0.5\n wait text \"バトル\""));
    EXPECT_EQ(scrolled, list("_ccbScrollView")->offset().y);
    EXPECT_TRUE(play("back\n wait 0.5\n wait text \"ヘルプ\"\n back\n wait screen CCBSceneEtc"));
}

TEST_F(OtherMenu, TheLibraryShowsWhatWasMetByNumberAndAttribute)
{
    // Asked for anew at each use, because opening the screen or changing the refinement changes
    // which tiles there are.
    const auto tiles = [&] { return screenAs<CCBSceneEtcReference>()->getScrollView()->getThumbnailList(); };
    ASSERT_TRUE(play("open CCBSceneEtcReference"));
    EXPECT_TRUE(std::ranges::is_sorted(tiles(), {}, &ThumbnailSprite::getNo));
    // A tile without a delegate counts as not met yet.
    const auto unknown = std::ranges::count(tiles(), nullptr, &ThumbnailSprite::getDelegate);
    ASSERT_GT(unknown, 0);
    // Takes the first unmet character, passing over those whose enemy_only is 1.
    const std::string seen = [&] {
        for (const ThumbnailSprite* tile : tiles()) {
            if (!tile->getDelegate()
                && QNMasterDataManager::sharedMasterDataManager()->findCharacter(tile->getSerialId())->enemy_only != 1)
                return tile->getSerialId();
        }
        return std::string();
    }();
    const SaveCharacterLibraryData met{1};
    QNSaveDataManager::sharedSaveDataManager()->setCharacterLibraryData(seen, &met);
    // The screen is opened again so that it is built from the changed save.
    ASSERT_TRUE(play("open CCBSceneEtcReference"));
    EXPECT_EQ(unknown - 1, std::ranges::count(tiles(), nullptr, &ThumbnailSprite::getDelegate));
    // Checks both directions: the character just marked as met is dimmed, and no other tile is.
    for (const ThumbnailSprite* tile : tiles())
        EXPECT_EQ(tile->getSerialId() == seen, tile->getColor() == CCBScenePartsThumbnailListView::DIMMED);

    // Each tap moves on to the next refinement, so the order of these values matters. They are
    // bits of the region, tested with a mask; the 0 at the end stands for the items, which are
    // told by their own flag.
    for (const int attribute : {0x02, 0x01, 0x04, 0x10, 0x08, 0}) {
        ASSERT_TRUE(play("tap pressedRefinement:"));
        ASSERT_FALSE(tiles().empty());
        for (const ThumbnailSprite* tile : tiles())
            EXPECT_TRUE(attribute ? !tile->getIsItem() && tile->getRegion() & attribute : tile->getIsItem());
    }
    ASSERT_TRUE(play("open CCBSceneEtcReference"));
    EXPECT_TRUE(tiles().front()->getIsItem()) << "the choice is kept";

    // Rebuilds the list by hand with an explicit refinement. No frame is played between the call
    // and the checks, so the sprites must already be made when createListEx returns.
    auto* const library = as<CCBScenePartsListEtcReference>(screenAs<CCBSceneEtcReference>()->getScrollView());
    library->removeListEx();
    EXPECT_TRUE(tiles().empty());
    library->createListEx(nullptr, RefinementTarget::go);
    ASSERT_FALSE(tiles().empty());
    for (const ThumbnailSprite* tile : tiles())
        EXPECT_TRUE(tile->getRegion() & 0x02 && tile->getIsThubnailSpriteCreated());
}

TEST_F(OtherMenu, TheLibraryIsAsItWasAfterAVisitToACardAndShowsAnItemInAPopUp)
{
    const auto tiles = [&] { return screenAs<CCBSceneEtcReference>()->getScrollView()->getThumbnailList(); };
    // Taps the first owned tile whose middle lies between the heights 150 and 330, and fails if
    // there is none, so a test cannot pass without having touched anything.
    const auto touchOwned = [&] {
        for (const ThumbnailSprite* tile : tiles()) {
            const Point place = finder::middle(tile);
            if (tile->getIsAlreadyGet() && place.y > 150 && place.y < 330)
                return play(format("tap %.0f %.0f\n wait 0.5", place.x, place.y));
        }
        return testing::AssertionFailure() << "no owned tile is in sight";
    };
    ASSERT_TRUE(play("open CCBSceneEtcReference\n tap pressedRefinement:\n wait 1"));
    // These pointers are only compared later, not followed. Equal addresses in equal order show
    // that the visit to the card left the list standing.
    const std::vector<ThumbnailSprite*> before = tiles();
    const float top = list("_ccbScrollView")->offset().y;
    ASSERT_TRUE(play("drag 160 150 160 190 1\n wait 2"));
    const float scrolled = list("_ccbScrollView")->offset().y;
    EXPECT_GT(scrolled, top);
    ASSERT_TRUE(touchOwned());
    ASSERT_TRUE(play("wait screen CCBSceneStatus\n wait 0.5\n back\n wait screen CCBSceneEtcReference\n wait 0.5"));
    EXPECT_EQ(before, tiles());
    EXPECT_EQ(scrolled, list("_ccbScrollView")->offset().y);

    // Goes through the refinements until the items come up. front() needs a list with at least one
    // tile.
    while (!tiles().front()->getIsItem())
        ASSERT_TRUE(play("tap pressedRefinement:\n wait 0.6"));
    ASSERT_TRUE(touchOwned());
    EXPECT_TRUE(sees("火の子精霊"));
    ASSERT_TRUE(play("tap 閉じる\n wait 0.5\n back\n wait screen CCBSceneEtc"));
}

TEST_F(OtherMenu, TheBagLeadsToATicketsGachaAndBackAndSaysWhenItIsEmpty)
{
    ASSERT_TRUE(play("open CCBSceneGoodsBox\n tap pressedGet:\n wait screen CCBSceneGachaTicket\n wait 1\n back\n"
                     "wait screen CCBSceneGoodsBox\n wait text \"ガチャチケット\""));
    // The keys are given on the server only, so the screen has to be opened again to show them.
    changeOnServer([](server::Player& owner) { owner.gainKeys("SQ1", 2); });
    // The tap goes to a fixed place, that of the first row, so the words of the dialog also prove
    // the order.
    EXPECT_TRUE(play("open CCBSceneGoodsBox\n tap 262 338\n wait words メタルキーは\n tap _questTicketDialog_ok"))
        << "the greater key stands first";
    answerWith("goods/getall", R"({"goodslist": {"1": {"type": 19, "count": 1}}})");
    EXPECT_TRUE(play("open CCBSceneGoodsBox\n tap pressedGet:\n wait words 装備交換宝箱\n"
                     "tap _equipmentTicketDialog_ok\n wait 0.5\n back\n wait screen CCBSceneMypage"));
    // A reply without a list and one whose only entry is a number instead of an object must both
    // read as an empty bag.
    for (const char* nothing : {"{}", R"({"goodslist": {"1": 5}})"}) {
        answerWith("goods/getall", nothing);
        EXPECT_TRUE(
            play("open CCBSceneGoodsBox\n wait text \"アイテムはありません。\"\n back\n wait screen CCBSceneMypage"));
    }

    const Ref<Node> column = Node::create();
    // The caption reports a height of 34 and sits half of that below the given 100, at 83.
    EXPECT_EQ(34, CCBScenePartsListGoodsBox::createCaption(column, 100, "ガチャチケット"));
    EXPECT_TRUE(findText(column, "ガチャチケット"));
    EXPECT_EQ(83, column->children().front()->y());
}
