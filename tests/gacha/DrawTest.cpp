/*
 * Drives the draw screens by short scripts of taps and waits, from the dialog that offers a draw
 * to the presentation of what was drawn. A test first sets the funds and the static data of the
 * offer, then opens the screen and plays its script, and at the end compares what is shown, what
 * was sent or what the player now owns. Where a special reply is needed, the test replaces the
 * server's answer to gacha/exec, so the screens run on a reply of its own making.
 */
#include "ccb/obj/gacha/CCBGachaObj.h"
#include "ccb/scene/gacha/CCBSceneGachaFriendResult.h"
#include "ccb/scene/gacha/GachaScreens.h"
#include "engine/draw/View.h"
#include "engine/sound/Sound.h"
#include "records/GachaCounterData.h"
#include "records/GachaResultData.h"
#include "server/Player.h"
#include "tests/gacha/Drawing.h"
#include "tests/support/Find.h"

using Draw = Drawing;

// These draws ask once more before gems are spent; the scripts for friend points and tickets tap
// only the first button.
static constexpr char CONFIRM_ONE[] = "tap gacha_button_ok\n tap caution_key_yes\n";

// Each button found adds a space and its name, always in this order, so a dialog with both draws
// gives " ok plural_ok" and one without buttons an empty string.
static std::string drawButtons()
{
    std::string names;
    for (const char* name : {"ok", "plural_ok", "buy"})
        names += finder::named(std::string("gacha_button_") + name) ? std::string(" ") + name : "";
    return names;
}

TEST_F(Draw, EachDialogOffersWhatThePlayerCanPayFor)
{
    // The order of the rows matters, because the offers are static and an empty prepare keeps what
    // an earlier row has set: the row with 5 gems still draws from rare_01. At 200 points a draw,
    // 2400 would pay for twelve, but the dialog offers ten for 2000.
    const struct {
        const char* screen;
        int funds;
        void (*prepare)();
        const char *buttons, *line;
    } cases[] = {
        {"Friend", 199, [] {}, "", "フレンドptが足りません"},
        {"Friend", 200, [] {}, " ok", "1回: 200 pt"},
        {"Friend", 2400, [] {}, " ok plural_ok", "10回連続: 2000 pt"},
        {"RareWarrior", 4, [] { GachaRareWarriorData::layout_id = "rare_01"; }, " buy", "ダイヤが足りません。"},
        {"RareWarrior", 5, [] {}, " ok", "あと 1 回引けます"},
        {"RareWarrior", 99, [] { GachaRareWarriorData::layout_id = "rare_11"; }, " plural_ok", "あと 1 回引けます"},
        {"RareWarrior", 99, [] { GachaRareWarriorData::layout_id = "rare_22"; }, " buy", "22回連続: 100 個"},
        {"RareWarrior", 99, [] { GachaRareWarriorData::layout_id = "gone"; }, " buy", "ダイヤが足りません。"},
        {"Beginners", 12345, [] {}, " ok", "ダイヤ所持数: 12,345 個"},
        {"Beginners", 0, [] { GachaBeginnerData::next_stone = 0; }, " ok", "1回:ダイヤ 0 個"},
        {"Step", 7, [] {}, " buy", "1回:ダイヤ 8 個"},
        {"Step", 0, [] { GachaStepData::next_stone = 0; }, " plural_ok", "2連続で引く"},
        {"SerialCode", 0, [] { GachaSerialData::setSerialData(3, -1, 0); }, " ok plural_ok", "3連続で引く"},
        {"SerialCode", 25, [] { GachaSerialData::setSerialData(20, 10, 0); }, " ok plural_ok", "2回連続: 20 個"},
        {"SerialCode", 25, [] { GachaSerialData::setSerialData(-1, 0, 0); }, " buy", "ダイヤが足りません。"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen + (" with " + std::to_string(c.funds)));
        haveGems(c.funds);
        havePoints(c.funds);
        c.prepare();
        ASSERT_TRUE(play(std::string("open CCBSceneGacha") + c.screen));
        EXPECT_EQ(c.buttons, drawButtons());
        EXPECT_TRUE(sees(c.line));
    }
}

TEST_F(Draw, EachKindSendsItsOwnBody)
{
    // The body carries the balance after the draw and the free places for the cards. Of 600 points
    // 400 are left after one draw, and of 10 gems 2 after a step for 8. The box holds eight cards,
    // so the first free place is 000008; two serial draws take 000008 and 000009, and their five
    // bonus cards 000010 to 000014.
    const struct {
        const char *lines, *body;
    } cases[] = {
        {"open CCBSceneGachaFriend\n tap gacha_button_ok",
            R"({"gacha": "friend", "count": 1, "player": {"friendPt": 400}, "inventryid": {"character": ["000008"], "item": ["000003"]}})"},
        {"open CCBSceneGachaStep\n tap gacha_button_plural_ok\n tap caution_key_yes",
            R"({"gacha": "step", "gacha_id": "step", "count": 2, "player": {"stone": 2}, "inventryid": {"character": ["000008", "000009"]}})"},
        {"open CCBSceneGachaSerialCode\n tap gacha_button_plural_ok\n tap caution_key_yes",
            R"({"gacha": "serial_n", "count": 2, "player": {"stone": 10}, "inventryid": {"character": ["000008", "000009"]},
                "bonusinventryid": {"character": ["000010", "000011", "000012", "000013", "000014"]}})"},
    };
    // Shared with the answer, which the server keeps beyond this block.
    const auto bodies = std::make_shared<std::vector<picojson::object>>();
    server.answer("gacha/exec", [bodies](server::User&, const server::Call& call) {
        bodies->push_back(call.body);
        // Maintenance ends each case before anything is paid, so the same gems and points serve
        // all three.
        return parsed(R"({"maintenance_flag": 1})");
    });
    haveGems(10);
    havePoints(600);
    for (const auto& c : cases) {
        GachaSerialData::setSerialData(2, -1, 0);
        ASSERT_TRUE(play(c.lines + std::string("\n tap gacha_button_maintenance\n wait screen CCBSceneGacha")));
        ASSERT_EQ(1, bodies->size());
        // These differ from run to run or player to player; they must be present, but are taken
        // out before the comparison.
        for (const char* key : {"triggertime", "usrId", "version"})
            EXPECT_EQ(1, bodies->front().erase(key)) << key;
        EXPECT_EQ(picojson::value(parsed(c.body)).serialize(), picojson::value(bodies->front()).serialize());
        bodies->clear();
    }
}

TEST_F(Draw, TheLeverSpringsBackUntilItIsPulledAllTheWay)
{
    GachaRareWarriorData::setRareWarriorData("rare_01");
    haveGems(5);
    ASSERT_TRUE(
        play("open CCBSceneGachaRareWarrior\n" + std::string(CONFIRM_ONE) + "wait screen CCBSceneGachaDirection"));
    ASSERT_TRUE(play("drag 160 260 160 160 0.3\n wait 1")) << "behind closed doors";
    // Neither drag may count: the first pulls only 45 of the 100 points used below, the second
    // goes the whole way but beside the lever.
    ASSERT_TRUE(play("drag 160 260 160 215 0.3\n wait 0.5\n drag 300 260 300 160 0.3\n wait 8"));
    EXPECT_EQ(112, finder::named("m_ccbShitaAgo")->y());

    ASSERT_TRUE(play("drag 160 260 160 160 0.3\n wait screen CCBSceneGetWarriorDirection\n wait 0.3"));
    ASSERT_TRUE(
        play("tap pressedNext:\n wait 0.1\n tap pressedNext:\n wait 1\n expect screen CCBSceneGetWarriorDirection"))
        << "the first tap skips the entrance, the second comes too soon";
    ASSERT_TRUE(play("tap pressedNext:\n wait screen CCBSceneStatus\n reach CCBSceneGachaRareWarrior\n expect synced"));
    EXPECT_EQ(0, player().stone);
}

TEST_F(Draw, TheBellCanBePulledOnATallPhone)
{
    // The size is set before the restart, so that the game starts up with it.
    engine::View::shared().setFrameSize({1080, 2340});
    restart();
    haveGems(5);
    GachaRareWarriorData::setRareWarriorData("rare_01");
    ASSERT_TRUE(play("home\n open CCBSceneGachaRareWarrior\n" + std::string(CONFIRM_ONE)));
    EXPECT_TRUE(play("wait screen CCBSceneGachaDirection\n reach CCBSceneGetWarriorDirection 20\n expect synced"));
}

TEST_F(Draw, TheGridPresentsEachNewCardThenTheGiftThenWhatWasLost)
{
    // Only the two cards with an entry in charLibrary are presented as new; CH11200001 has none
    // and stays in the grid. The bonus card and the lost item each bring a notice of their own
    // afterwards.
    answerWith("gacha/exec", R"({"info": {"stage": 99},
        "character": {"0020": {"serialid": "CH13200003"}, "0021": {"serialid": "CH11200001"}, "0022": {"serialid": "CH23200003"}},
        "charLibrary": {"CH13200003": {"state": 2}, "CH23200003": {"state": 2}},
        "gachaBonus": {"character": {"0023": {"serialid": "CH11200001"}}}, "item_lost_inventory": ["0000"]})");
    ASSERT_TRUE(play("open CCBSceneGachaFriend\n tap gacha_button_plural_ok\n reach CCBSceneGachaFriendResult"));
    for (const std::string name : {"川辺の衛士 カワセ", "かがり火の騎士 ホムラ"}) {
        ASSERT_TRUE(play("wait screen CCBSceneGetWarriorDirection\n wait text \"" + name + "\""));
        ASSERT_TRUE(play("reach CCBSceneGachaFriendResult"));
    }
    ASSERT_TRUE(
        play("wait text おまけを獲得しました！\n tap 160 97\n wait 1\n tap pressedClose:\n tap get_item_lost_ok"));
    ASSERT_TRUE(play("tap pressedNext:\n wait screen CCBSceneGachaFriend"));
    // Eight cards at the start, three drawn and one as a bonus.
    EXPECT_EQ(12, save().getCharacterDataNum());

    // A reply without anything shows the empty grid, and the old notice does not return.
    answerWith("gacha/exec", "{}");
    ASSERT_TRUE(play("tap gacha_button_ok\n wait screen CCBSceneGachaFriendResult\n wait 1"));
    EXPECT_FALSE(finder::named("get_item_lost_ok"));
    EXPECT_TRUE(play("tap pressedNext:\n wait screen CCBSceneGachaFriend"));
}

TEST_F(Draw, ItemsThatTurnOverComeBeforeTheCards)
{
    answerWith("gacha/exec", R"({"character": {"0020": {"serialid": "CH36000004"}},
        "item_index": ["0003", "0004"], "item": {"0003": {"serialid": "IT000005"}, "0004": {"serialid": "IT000006"}},
        "charLibrary": {"CH36000004": {"state": 2}}, "itemLibrary": {"IT000005": {"state": 2}}})");
    ASSERT_TRUE(play("open CCBSceneGachaFriend\n tap gacha_button_plural_ok\n reach CCBSceneGachaFriendResult"));
    auto* const grid = screenAs<CCBSceneGachaFriendResult>();
    const engine::Node* const icons = engine::findMember(grid, "m_ccbGetWarriorNode");
    ASSERT_TRUE(stage.runUntil([&] { return icons->childCount() == 3; }));

    // Discards the sounds played so far, so that the list below holds only those of the turning.
    engine::sound::takePlayed();
    // The end of the animation is reported by hand, here and for SceneBlack below, so the test
    // decides when the grid goes on.
    engine::as<CCBGetCardIconObj>(icons->children()[1])->completedAnimationSequenceNamed("CardOpen");
    ASSERT_TRUE(stage.runUntil([&] { return grid->isLeaving(); }));
    EXPECT_THAT(engine::sound::takePlayed(), testing::ElementsAre("effect se/se_05015.ogg", "effect se/se_05016.ogg"));

    grid->completedAnimationSequenceNamed("SceneBlack");
    frames(1);
    EXPECT_EQ(SCENE_GET_WARRIOR_DIRECTION, screen());
}

TEST_F(Draw, AnOfferThatHasEndedLeadsBackToTheMenu)
{
    server.refuse("gacha/exec", 80);
    EXPECT_TRUE(play("open CCBSceneGachaBeginners\n" + std::string(CONFIRM_ONE)
                     + "wait text ガチャの期間が終了しました。\n tap http_errdig_ok\n wait screen CCBSceneGacha 1"));
}

TEST_F(Draw, CardsThatNeedNewerPicturesAreNotShownButAreInTheBox)
{
    // The ordinary answer is copied into the new one, so the draw really takes place on the server
    // and only the list of archives is added to its reply.
    server.answer("gacha/exec", [usual = server::allCalls().at("gacha/exec")](auto& user, const auto& call) {
        server::JsonObject reply = usual(user, call);
        reply["assetsList"] =
            server::Json(parsed(R"({"files": [{"f": "period_001_new", "v": 1, "s": "1", "h": ""}]})"));
        return reply;
    });
    ASSERT_TRUE(
        play("open CCBSceneGachaBeginners\n" + std::string(CONFIRM_ONE) + "wait words 新しいデータがあります。"));
    // The server has already added the card, but the game still counts eight; the ninth arrives
    // after the restart.
    EXPECT_EQ(8, save().getCharacterDataNum());
    ASSERT_TRUE(play("tap OK\n wait screen CCBSceneAssetsDownload"));
    restart(); // The archive that was announced does not exist.
    ASSERT_TRUE(play("home\n expect synced"));
    EXPECT_EQ(9, save().getCharacterDataNum());
}

TEST_F(Draw, ATicketDrawsWithoutAQuestionAndOnlyOnce)
{
    const auto useTicket = [&] {
        // The ticket is put in place without the goods box, which allows a spent one to be offered
        // a second time.
        CCBSceneGachaTicket::g_nGachaTicketGoodsData = {"1", "ガチャチケット", "一|二", 1, 1, 7, 1, 0, ""};
        return play("open CCBSceneGachaTicket\n tap gacha_button_ok");
    };
    ASSERT_TRUE(useTicket());
    ASSERT_TRUE(play("reach CCBSceneGetWarriorDirection\n expect synced"));
    EXPECT_EQ(9, save().getCharacterDataNum());
    ASSERT_TRUE(useTicket());
    EXPECT_TRUE(play("tap gacha_button_goodsid_error\n wait screen CCBSceneGoodsBox\n expect synced"));
}

TEST_F(Draw, ATicketSurvivesEveryTrouble)
{
    survivesTroubles({.lines = "tap gacha_button_ok\n wait screen CCBSceneGachaDirection 90",
        .paths = {"goods/usegoods"},
        .before = "grant goods 1 1\n open CCBSceneGoodsBox\n tap pressedGet:\n wait screen CCBSceneGachaTicket"});
}

TEST_F(Draw, TheTutorialsDrawIsPaidOnceAlsoWhenItsReplyIsLost)
{
    setOnServer("tutorial", LESSON_GACHA);
    haveGems(10);
    const std::string draw = "open CCBSceneGacha\n tap レアガチャ\n tap gacha_button_ok\n";
    server.cut("gacha/exec");
    ASSERT_TRUE(play(draw + "wait text OK"));
    // The same draw is asked for again after its reply was cut off. Ten gems falling to 5 and
    // eight cards growing to 9 show that both requests together cost and gave a single draw.
    ASSERT_TRUE(play(draw + "reach CCBSceneGetWarriorDirection\n wait 3\n tap pressedNext:\n tap tutorialButton"));
    ASSERT_TRUE(play("wait screen CCBSceneStatus\n expect synced"));
    EXPECT_EQ(LESSON_DRAWN, player().tutorial);
    EXPECT_EQ(5, player().stone);
    EXPECT_EQ(9, save().getCharacterDataNum());
}

TEST_F(Draw, SurvivesEveryTroubleOfItsReplies)
{
    // The 200 points granted are the price of one draw.
    survivesTroubles({.lines = "open CCBSceneGachaFriend\n tap gacha_button_ok\n wait screen CCBSceneGachaDirection 90",
        .paths = {"tool/checkalive", "gacha/exec"},
        .before = "grant friend-points 200"});
}
