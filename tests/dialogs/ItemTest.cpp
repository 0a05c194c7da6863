/*
 * Tests the items a dialog can hold: their measured sizes, where their children lie, and what they
 * report when touched. A test takes a dialog from the fixture's add(), puts items into it, and
 * either reads the layout at once or opens the dialog and sends touches through Fingers. Reports
 * arrive in the fixture's journal as short texts such as "button off", and heard() hands over what
 * has come in since it was last asked. Touch tests call openFully() first, except where touching
 * during the opening is the point.
 */
#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/CCBDialogCheckBoxObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemCheckBox.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "ccb/dialog/item/DialogItemLineObj.h"
#include "ccb/dialog/item/DialogItemOptionButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemOptionSliderGroupObj.h"
#include "ccb/dialog/item/DialogItemScrollViewObj.h"
#include "ccb/dialog/item/DialogItemSortGroupObj.h"
#include "ccb/dialog/item/DialogItemTableObj.h"
#include "ccb/dialog/item/DialogItemThumbnailImgGroupObj.h"
#include "ccb/dialog/item/DialogItemVoiceChangeObj.h"
#include "engine/java/Java.h"
#include "tests/dialogs/Dialogs.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(Dialogs, RowsMeasureTheirButtons)
{
    // A row is as wide as its buttons of 82, the gaps between them and 12 more. Two buttons stand
    // 20 apart, so the first centre lies (82 + 20) / 2 = 51 left of the middle. Three stand 15
    // apart, which puts it 82 + 15 = 97 to the left.
    const struct {
        int count;
        float width, firstX;
    } cases[] = {{1, 82 + 12, 0}, {2, 2 * 82 + 20 + 12, -51}, {3, 3 * 82 + 30 + 12, -97}};
    DialogObj* dialog = add();
    for (const auto& c : cases) {
        auto* row = dialog->addItemButtonGroupSetings(std::vector<DialogBtnSeting>(c.count), "button");
        EXPECT_EQ((Size{c.width, 40}), row->getItemContentSize()) << c.count;
        EXPECT_EQ(c.firstX, row->children().front()->x()) << c.count;
    }

    auto* spread = dialog->addItemButtonGroupSetingsWithSize({{}, {}}, "button", {100, 40});
    // The room left in 320 is split into three equal gaps: (320 - 227) / 3 = 31. The row is then
    // 293 wide and the first button stands at -65.5.
    const float gap = (320 - (2 * 100 + 15 + 12)) / 3;
    EXPECT_EQ((Size{200 + 3 * gap, 48}), spread->getItemContentSize());
    EXPECT_EQ(-(gap + 100) / 2, spread->children().front()->x());
}

TEST_F(Dialogs, TheSortGridMarksTheOrderInForce)
{
    DialogObj* dialog = add();
    auto* grid = dialog->addItemSortButtonGroupSetings(std::vector<DialogBtnSeting>(7, {"HP", "hp"}), 2, "sort");
    EXPECT_EQ((Size{268, 27 + 74 + 8}), grid->getItemContentSize());
    // The seventh button shares the first one's column, so a new row has begun by then.
    EXPECT_EQ(grid->children()[0]->x(), grid->children()[6]->x());
    for (int index = 0; index < 7; index++) {
        // All seven buttons have the same settings, so the colour can depend on nothing but the
        // index 2 given above.
        const Colour colour = as<CCBDialogBtnObj>(grid->children()[index])->getCcbLabelObj()->getColor();
        EXPECT_EQ(index == 2 ? (Colour{255, 255, 0}) : WHITE, colour) << index;
    }
}

TEST_F(Dialogs, ABoxTogglesEvenBeforeItsOwnerListens)
{
    DialogObj* dialog = add();
    auto* row = dialog->addItemCheckBoxSetings("端末名", "device", "box", true);
    auto* box = as<CCBDialogCheckBoxObj>(row->children().front());
    ASSERT_TRUE(box->getChack());
    dialog->open();
    // The event goes straight to the button while the dialog is still opening. The box changes its
    // state, but the owner gets no report of it: after 0.3 seconds the journal holds just the
    // opening.
    box->getButtonObj()->sendEvents(TOUCH_UP_INSIDE);
    EXPECT_FALSE(box->getChack());
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), ElementsAre("open"));

    Fingers(screen.stage()).tap(box->getButtonObj());
    EXPECT_TRUE(box->getChack());
    EXPECT_THAT(heard(), ElementsAre("box device on"));
}

TEST_F(Dialogs, TheChoiceInForceCannotBePressed)
{
    DialogObj* dialog = add();
    auto* row = dialog->addItemOptionButtonGroupSetings({"SE", "ON", "on", "OFF", "off"}, "se");
    row->setEnableButtonName("on", false);
    row->setEnableButtonName("off", true);
    openFully(dialog);
    Fingers fingers(screen.stage());
    // Both buttons are tapped, and the disabled one stays silent. A child of another type gives
    // null here and is passed over.
    for (const Ref<Node>& child : row->children()) {
        if (auto* button = as<CCBDialogBtnObj>(child))
            fingers.tap(button->getButtonObj());
    }
    EXPECT_THAT(heard(), ElementsAre("button off"));
}

TEST_F(Dialogs, ASliderTellsItsValue)
{
    DialogObj* dialog = add();
    Slider* slider = dialog->addItemOptionSliderGroupSetings({"BGM", 40}, "bgm")->getSlider();
    EXPECT_EQ(40, slider->value());
    openFully(dialog);
    const Point middle = Fingers::middle(slider);
    // The drag goes far enough to the right to reach 100. Moves on the way may report values too,
    // so the last entry is the one that counts.
    Fingers(screen.stage()).drag(middle, middle + Point{200, 0}, 0.1);
    ASSERT_FALSE(journal.empty());
    EXPECT_EQ("slider 100", journal.back());
}

TEST_F(Dialogs, AnEntryIsCutByCharacterWhenItEnds)
{
    // Characters are counted, not bytes. The leading byte order mark counts for nothing, a range
    // that goes past the end stops there, and a lead byte without its continuation counts as one
    // character.
    EXPECT_EQ(3, DialogItemEditBoxObj::count("\xEF\xBB\xBF名a前"));
    EXPECT_EQ("a前", DialogItemEditBoxObj::subst("\xEF\xBB\xBF名a前", 1, 5));
    EXPECT_EQ(2, DialogItemEditBoxObj::count("a\xE5"));

    DialogObj* dialog = add();
    auto* item = dialog->addItemDefaultEditBox({200, 24}, 4, "初めの名", "name", true);
    EXPECT_EQ("初めの名", item->getText());
    openFully(dialog);

    // Drops the calls made so far, so that calls[0] below comes from the taps on this edit box and
    // its first argument names the field.
    java::takeCalls();
    Fingers(screen.stage()).tap(item->getEditBox());
    // One tap lets the item take one back press. The second press is not taken, so the box has to
    // be tapped again before text is entered.
    EXPECT_TRUE(item->takesBackPress());
    EXPECT_FALSE(item->takesBackPress());
    Fingers(screen.stage()).tap(item->getEditBox());
    const std::vector<java::Call> calls = java::takeCalls();
    ASSERT_FALSE(calls.empty());
    const int field = java::answerAs<int>(calls[0].arguments[0]);
    EditBox::textChanged(field, "とても長い名前");
    EXPECT_FALSE(item->takesBackPress());
    // The limit of 4 is applied when the entry is done: seven characters shrink to the first four,
    // and the owner hears the cut text once.
    EditBox::textDone(field, "とても長い名前");
    EXPECT_EQ("とても長", item->getEditBox()->text());
    EXPECT_THAT(heard(), ElementsAre("text name とても長"));
}

TEST_F(Dialogs, IconsFillTheirRows)
{
    DialogObj* dialog = add();
    const std::vector<DialogThumbnailImgSeting> icons(7, {0, ""});
    EXPECT_EQ((Size{286, 110}), dialog->addItemThumbnailImgGroupSetings(icons, "a", false, "")->getItemContentSize());
    // The flag adds 14 in both directions: 286 + 14 = 300 and 110 + 14 = 124.
    EXPECT_EQ((Size{300, 124}), dialog->addItemThumbnailImgGroupSetings(icons, "b", true, "")->getItemContentSize());
    auto* none = dialog->addItemThumbnailImgGroupSetings({}, "c", false, "");
    // A width count of zero must not end up as a divisor; without icons the size stays empty.
    none->setWidthCount(0);
    EXPECT_EQ(Size(), none->getItemContentSize());
}

TEST_F(Dialogs, AFreePlaceHasNoVoice)
{
    DialogObj* dialog = add();
    auto* item = dialog->addItemVoiceChangeSetings({{"ch000001"}, {""}, {"ch000003"}}, "voice", false, "");
    openFully(dialog);
    Fingers fingers(screen.stage());
    // The icons are the children of the last node but one. The last child is the mark, which must
    // end up on the icon tapped last.
    const std::vector<Ref<Node>> icons = item->children()[item->childCount() - 2]->children();
    for (const Ref<Node>& icon : icons)
        fingers.tap(icon);
    // The place with the empty name sends nothing but still has an index, so the third icon
    // reports 2.
    EXPECT_THAT(heard(), ElementsAre("voice voice 0", "voice voice 2"));
    EXPECT_EQ(icons[2]->position(), item->children().back()->position());
}

TEST_F(Dialogs, ATableCentresItsEntriesAndALineFollowsTheFrame)
{
    DialogObj* dialog = add();
    auto* table = create<DialogItemTableObj>();
    table->initWithNode(dialog, "table");
    dialog->addContent(table);
    for (const Size size : {Size{55, 55}, Size{30, 20}}) {
        Node* entry = Node::create();
        entry->setContentSize(size);
        table->addHorizontal(entry);
    }
    // Widths add up to 55 + 30 = 85, while the height is that of the tallest entry. The lower
    // entry is centred: (55 - 20) / 2 = 17.5.
    EXPECT_EQ((Size{85, 55}), table->getItemContentSize());
    EXPECT_EQ((Point{55, 17.5f}), table->children()[1]->position());

    DialogItemLineObj* line = dialog->addItemSectionLine("line");
    dialog->formationUpdate();
    EXPECT_EQ(dialog->getFrameSize().width - 24, line->children().front()->scaleX());
}

TEST_F(Dialogs, LongTextsAreSplitForOldTexturesAndNothingIsCut)
{
    std::string text;
    for (int line = 0; line < 200; line++)
        text += "この行は窓の幅よりも長いので、途中で折り返して続きを次の行に書きます。\n\n";
    DialogObj* dialog = add();
    DialogItemScrollViewObj* item = dialog->addItemScrollView({240, 200}, text, "text");
    auto* view = as<ScrollView>(item->children()[1]);
    float height = 0;
    // Each part has to fit into 1024 by 240. The heights must add up to exactly that of the
    // container, or there would be gaps or overlaps between the parts.
    for (const Ref<Node>& part : view->container()->children()) {
        EXPECT_LE(part->contentSize().height, 1024);
        EXPECT_LE(part->contentSize().width, 240);
        height += part->contentSize().height;
    }
    EXPECT_GT(view->container()->childCount(), 1);
    EXPECT_EQ(height, view->container()->contentSize().height);
    // With y pointing up, an offset of 200 - height puts the container's top at the top of the
    // view, which is 200 high, so reading starts at the first line.
    EXPECT_EQ(200 - height, view->offset().y);
}
