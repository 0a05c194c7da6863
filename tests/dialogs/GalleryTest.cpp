// Every item and button of a dialog from its real layout, as pictures to look at.
#include "ccb/CCBEdgeToEdge.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemOptionButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemSkillTextObj.h"
#include "ccb/dialog/item/DialogItemTableObj.h"
#include "ccb/dialog/item/DialogItemTextInFrameObj.h"
#include "ccb/dialog/item/DialogItemVoiceChangeObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "common/QNCommon.h"
#include "engine/layout/LayoutReader.h"
#include "save/CharacterParameter.h"
#include "tests/phone/Shipped.h"
#include "tests/support/Errors.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// A hundred numbered lines, far more than the notice page's scroll view can show at once.
const std::string LONG_TEXT = [] {
    std::string text = "【お知らせ】\n";
    for (int line = 1; line <= 100; line++)
        text +=
            format("%d. いつも遊んでいただき、ありがとうございます。次の更新では新しいクエストが開きます。\n", line);
    return text;
}();

// A page is filled through a plain function pointer, so its lambda can't capture anything and
// works only with the dialog it is given. The name ends up in the picture's file name and in
// failure messages.
struct Page {
    const char* name;
    void (*fill)(DialogObj& dialog);
    DialogObj::FrameType frame = DialogObj::FrameType::sharp;
};

// Items are stacked from top to bottom in the order they are added, so each function reads like
// its picture. In a button's braces the title comes first, then the name its owner hears, then the
// layout, either as a constant or as a path.
const Page PAGES[] = {
    {"error",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("通信エラー", "title");
            // Sets the alignments and the colour explicitly, while the next two texts leave them
            // to the defaults.
            dialog.addItemString("通信に失敗しました。\n通信環境の良いところで通信を行ってください。　", Align::left,
                DialogItemAlignment::centre, WHITE, "info_1");
            dialog.addItemString("エラーコード -1 : 2", "info_2");
            dialog.addItemString("あなたのID : 未取得", "info_3");
            dialog.addItemButtonGroupSetings({{"OK", "ok", DIALOG_BUTTON_STRONG}}, "button");
        }},
    {"connection",
        [](DialogObj& dialog) {
            // Made by hand in two steps: initWithNode() ties it to the dialog and gives it its id,
            // addContent() puts it among the dialog's items.
            auto* table = engine::create<DialogItemTableObj>();
            table->initWithNode(&dialog, "table");
            dialog.addContent(table);
            // Captures the table by reference, which is fine because it is called only within this
            // function. A new node is read for each call, as a node can have just one parent.
            const auto addSoldier = [&] {
                Node* soldier = LayoutReader::readOrEmpty("interface/obj/CCBLoadingUnit02.ccbi");
                soldier->setContentSize({55, 55});
                Timelines::of(soldier)->run("walk");
                // 27.5 is half of the 55 set as the content size above, so the two have to change
                // together.
                table->addHorizontal(soldier, 27.5f, 27.5f);
            };
            addSoldier();
            table->addHorizontalText("　通信中　", 16);
            addSoldier();
            dialog.addItemString(
                "通信環境の良いところで通信を行ってください。\nデータが破損する場合があります。", "info_1");
        }},
    {"buttons",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("ボタン", "title");
            dialog.addItemButtonGroupSetings(
                {{"はい", "yes", DIALOG_BUTTON_STRONG}, {"いいえ", "no", DIALOG_BUTTON_BLUE}}, "a");
            dialog.addItemButtonGroupSetings({{"返信", "b1"}, {"購入", "b2"}, {"キャンセル", "b3"}}, "b");
            // The calls that add a row return it, so a button can be changed right away by its
            // name, here to show a disabled one beside an enabled one.
            dialog.addItemButtonGroupSetings({{"購入", "c1", DIALOG_BUTTON_STRONG}, {"戻る", "c2"}}, "c")
                ->setEnableButtonName("c1", false);
            dialog.addItemSectionLine("line");
            dialog.addItemButtonGroupSetings(
                {{"ガチャを引く", "d1", DIALOG_BUTTON_SMALL}, {"22連続で引く", "d2", DIALOG_BUTTON_SMALL_STRONG}}, "d");
            dialog.addItemButtonGroupSetings({{"お問い合わせ", "e", DIALOG_BUTTON_LONG}}, "e");
            dialog.addItemButtonGroupSetings(
                {{"ガチャを引く", "f", "interface/dialog/CCBDialogBtnGachaBeginnersObj.ccbi"}}, "f");
            // These two have no title, so what they show comes from their layouts alone.
            dialog.addItemButtonGroupSetings({{"", "g1", "interface/dialog/CCBDialogBtnLine.ccbi"},
                                                 {"", "g2", "interface/dialog/CCBDialogBtnTwitter.ccbi"}},
                "g");
            // Gives the buttons of this row a size of their own, after they were made from their
            // layout.
            dialog.addItemButtonGroupSetings({{"公式サイトへ", "h", DIALOG_BUTTON_STRONG}}, "h")
                ->setButtonSize({123, 32});
        }},
    {"options",
        [](DialogObj& dialog) {
            dialog.addItemOptionSliderGroupSetings({"BGM", 60}, "0");
            // Each row has a label and two pairs of a button's title and name. The label also
            // serves as the item's id, so the labels must differ from one another.
            const DialogOptionBtnSeting rows[] = {{"SE", "ON", "se_on", "OFF", "se_off"},
                {"スキル確認", "ON", "skill_conf_on", "OFF", "skill_conf_off"},
                {"並び順切替", "通常", "arrange_normal", "リスト", "arrange_list"}};
            // One statement, joined by a comma operator, which finishes the left side first. So
            // the row has been added by the time it is looked up by its label, and its two buttons
            // end in opposite states.
            for (const DialogOptionBtnSeting& row : rows)
                dialog.addItemOptionButtonGroupSetings(row, row.label)->setEnableButtonName(row.name1, false),
                    as<DialogItemOptionButtonGroupObj>(dialog.getObjFromitemId(row.label))
                        ->setEnableButtonName(row.name2, true);
            dialog.addItemButtonGroupSetings({{"戻る", "option_back", DIALOG_BUTTON_STRONG}}, "button");
        }},
    {"sorting",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("並び替え", "title");
            dialog.addItemSortButtonGroupSetings({{"HP", "0"}, {"ATK", "1"}, {"回復", "2"}, {"レベル", "3"},
                                                     {"アイテム", "4"}, {"入手順", "5"}, {"レア度", "6"}},
                2, "sort");
            dialog.addItemButtonGroupSetings({{"戻る", "close", DIALOG_BUTTON_STRONG}}, "button");
        }},
    {"privacy",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("お問い合わせ", "title");
            // The three boxes have ids of their own, and both values of the last argument occur.
            dialog.addItemCheckBoxSetings("お客様のゲームID", "id", "1", true);
            dialog.addItemCheckBoxSetings("ご利用機種のOSバージョン", "os", "2", true);
            dialog.addItemCheckBoxSetings("アプリバージョン", "version", "3", false);
            dialog.addItemDefaultEditBox({240, 24}, 10, "ヴェルナー", "name", false);
            dialog.addItemButtonGroupSetings({{"はい", "yes", DIALOG_BUTTON_STRONG}, {"戻る", "no"}}, "button");
        }},
    {"texts",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("文字", "title");
            dialog.addItemInfoString("少し大きい説明", {255, 221, 0}, "info");
            dialog.addItemStringBox("決まった大きさの枠の中の文", Align::left, {200, 30}, "box");
            dialog.addItemFrameString("枠の中の手紙です。\nまた一緒に戦いましょう！", Align::left,
                DialogItemAlignment::centre, WHITE, "frame");
            // This text names its own bitmap font file.
            dialog.addItemBmpString("所持ダイヤ", "bmp", "font/BF_UIMenu_L.fnt");
            dialog.addItemTTFString("影のない文", "ttf");
            // The skill item is added without texts and gets its three parts afterwards, still
            // before the test opens the dialog.
            auto* skill = dialog.addItemSkillString("skill");
            skill->setParamString("攻撃力 1200");
            skill->setSkillString("敵全体に火属性の大ダメージ");
            skill->setSkillTrunString("発動まで 8ターン");
            dialog.addItemSectionLine("line");
            dialog.addItemStringsGroupSetings({{"所持ダイヤ", "1234"}}, "pair");
            dialog.addItemStringsGroupSetingsForAlignmentCenter({{"残り", "12/30"}}, "centred");
        }},
    {"notice",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("お知らせ", "title");
            // The view has a fixed size of 250 by 220. However long the text is, the item takes no
            // more height than that, which lets the page stay within the 480 that the test allows.
            dialog.addItemScrollView({250, 220}, LONG_TEXT, "text");
            dialog.addItemButtonGroupSetings({{"OK", "ok", DIALOG_BUTTON_STRONG}}, "button");
        }},
    {"icons",
        [](DialogObj& dialog) {
            // Only the first two of the seven entries name something; the rest have an empty id,
            // to show how the row looks with gaps.
            dialog.addItemThumbnailImgGroupSetings(
                {{0, "CH11200001"}, {1, "IT000001"}, {2, ""}, {3, ""}, {4, ""}, {5, ""}, {0, ""}}, "rewards", true,
                "友達を招待すると、次の報酬を\n受け取ることができます。");
            // The fourth entry is empty, between two that are not, so the row must cope with a gap
            // in its middle.
            dialog
                .addItemVoiceChangeSetings(
                    {{"CH11200001"}, {"CH21600001"}, {"CH31500011"}, {""}, {"CH54200004"}}, "voices", false, "")
                ->setVoiceIcon(1);
            dialog.addItemGetPresentGroupSetings({"images/thumbnailicon/thum_stone.png", 5, 1}, "present");
            dialog.addItemButtonGroupSetings({{"OK", "ok", DIALOG_BUTTON_STRONG}}, "button");
        }},
    {"player",
        [](DialogObj& dialog) {
            dialog.addItemTitleString("フレンド申請", "title");
            auto* leader = engine::create<CharacterParameter>();
            leader->setSerialId("CH11200001");
            leader->setLv(35);
            // 23 hours before the server's clock, that is 82800 seconds and just short of a day.
            // Being relative to the clock, the distance doesn't depend on when the test runs. The
            // second bar gets 0 instead.
            const int64_t lastPlay = QNCommon::getServerClock() - 23 * 3600;
            // Both bars are given the same leader, so they differ only in their own values and in
            // the friend count.
            dialog.addItemUserInfoBar(128, lastPlay, "ヴェルナーの友達です", leader, nullptr, "bar");
            dialog.addItemUserInfoBarWithFriendCount(8, 0, "ミラ", leader, nullptr, "friends", 12, 50);
            dialog.addItemButtonGroupSetings({{"はい", "yes", DIALOG_BUTTON_STRONG}, {"いいえ", "no"}}, "button");
        }},
    {"thumbnails",
        [](DialogObj& dialog) {
            std::vector<ThumbnailSprite*> thumbnails;
            // Runs through the levels 8, 19, 30, 41, 52, 63 and 74, which makes seven cards; the
            // next, 85, is past the limit.
            for (int level = 8; level < 80; level += 11) {
                auto* card = engine::create<CharacterParameter>();
                card->setSerialId("CH11200001");
                card->setLv(level);
                thumbnails.push_back(ThumbnailSprite::createWithCharacterParameter(card));
                thumbnails.back()->setStyle(THUMBNAIL_STYLE_LV_DEFAULT);
                thumbnails.back()->setScale(0.78f);
            }
            dialog.addItemTitleString("ユニット・精霊確認", "title");
            dialog.addItemThumbnailThumbnailSprites(thumbnails, "thumbnail");
            dialog.addItemString(
                "選択したユニットと精霊をまとめて資金にします。\n合計 1200 Gです。\n本当によろしいですか？", "info_1");
            dialog.addItemButtonGroupSetings(
                {{"はい", "yes", DIALOG_BUTTON_STRONG}, {"いいえ", "no", DIALOG_BUTTON_BLUE}}, "button");
        }},
    {"note",
        [](DialogObj& dialog) {
            // The only page that asks for another frame than the default.
            dialog.addItemString("ランク:\n現在のEXP:\nランクアップまで:", Align::left, DialogItemAlignment::left,
                WHITE, {4, 4, 6, 60}, "info_1");
        },
        DialogObj::FrameType::sharpScroll},
};

// The parameter is the size of the screen on which all pages are shown.
class DialogGallery : public testing::TestWithParam<Size> {};

}

TEST_P(DialogGallery, EveryItemFitsTheScreen)
{
    Screen screen(GetParam());
    // Without a screen there is nothing to draw on, so the test is reported as skipped and not as
    // failed.
    if (!screen)
        GTEST_SKIP() << "needs a GL context and the packed content";
    // Done once, before the first page reads a layout.
    prepareLayouts();

    for (const Page& page : PAGES) {
        // Each page gets a node of its own for background and dialog. The background is added
        // first and so lies beneath the dialog. Removing this node at the end takes both away, or
        // the next picture would show them too.
        auto* place = CCBEdgeToEdge::create();
        place->addChild(Sprite::create("images/layout/background001.jpg"));
        place->children().front()->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
        screen.stage().add(place);

        auto* dialog = DialogObj::dialogWithFrameNode(place, page.frame);
        // Filled before it is opened, so that the opening and the measured frame include all
        // items.
        page.fill(*dialog);
        dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
        place->addChild(dialog);
        dialog->open();
        // Longer than the 0.3 seconds that an opening needs in the other dialog tests, so the
        // picture shows the dialog at rest.
        screen.stage().seconds(0.5);
        EXPECT_TRUE(dialog->isOpen(true));
        // The limits are in the units of the layout, not in the pixels of the parameter. They are
        // the same for both screens, so a page may not use the extra height of the taller one.
        EXPECT_LE(dialog->getFrameSize().width, 320) << page.name;
        EXPECT_LE(dialog->getFrameSize().height, 480) << page.name;
        // The height is part of the name, as in dialog_960_error.png, so the runs for the two
        // screens don't overwrite each other's pictures.
        screen.shot(format("dialog_%.0f_%s.png", GetParam().height, page.name));
        place->removeFromParent();
    }
    // Checked after the loop, so one list covers the errors logged on all the pages.
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
}

// Two screens of the same width, one with sides of 2 to 3 and a taller one, so that each page is
// also placed and drawn where there is height to spare.
INSTANTIATE_TEST_SUITE_P(Screens, DialogGallery, testing::Values(Size{640, 960}, Size{640, 1136}));
