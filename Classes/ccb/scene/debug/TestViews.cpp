/*
 * Shows the game's widgets outside a real game: two galleries and a walk through a 3D corridor.
 * Both galleries share a counter, a scroll view and a way back through WidgetGallery, whose
 * enter() must run before they touch the bound widgets. In the first, each test button leads to a
 * small method that makes its widget when first needed or replaces the last one. The second lays
 * out a fixed list of rows. The corridor builds its model on entry and then moves it on with each
 * frame.
 */
#include "ccb/scene/debug/TestViews.h"

#include "BuildSettings.h"
#include "MailView/android/QNMailView.h"
#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSceneNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "ccb/scene/base/ScreenNotice.h"
#include "common/QNCommon.h"
#include "engine/core/NotificationCentre.h"
#include "engine/core/Text.h"
#include "engine/draw/View.h"
#include "framework/BrowserLauncher.h"

using namespace engine;
using TestView = CCBSceneTestView;

LAYOUT_CLASS(CCBSceneTestView);
LAYOUT_CLASS(CCBSceneTestView2);
LAYOUT_CLASS(CCBSceneTestDungeon);

// ---- Both galleries

void WidgetGallery::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbCountNumObj", m_ccbCountNumObj);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.control("pressedReturn:", &WidgetGallery::pressedReturn);
}

void WidgetGallery::countUp()
{
    // Starting from 0 each time makes every press show the same run up to 10000, instead of adding
    // to the last total.
    m_ccbCountNumObj->setActionNumber(0);
    m_ccbCountNumObj->setFormatType(CCBCountNumObj::FORMAT_THOUSANDS);
    m_ccbCountNumObj->setActionAddNumber(10000, COUNT_SECONDS);
}

void WidgetGallery::pressedReturn(Object*, unsigned)
{
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST);
}

// ---- The first gallery

template <int number>
void TestView::pressedMenu(Object*, unsigned)
{
    // The number is part of the handler's type, as a control passes no argument that tells the
    // menus apart. Menu 3 runs "menu3_in".
    getAnimationManager()->run(format("menu%d_in", number));
}

// The phase picks the timeline and must be 0, 1 or 2, the values that bindLayout() uses.
template <int phase>
void TestView::moveSoldier()
{
    Timelines::of(m_ccbUnit)->run(std::array{"attack_in", "attack", "attack_out"}[phase]);
}

void TestView::bindLayout(LayoutBindings& layout)
{
    WidgetGallery::bindLayout(layout);
    layout.member("m_ccbPuzzleNumNode", m_ccbPuzzleNumNode);
    layout.member("m_ccbAttacker", m_ccbAttacker);
    layout.member("m_ccbTarget", m_ccbTarget);
    layout.member("m_ccbGaugeBarObj", m_ccbGaugeBarObj);
    layout.member("m_ccbHpNumNode", m_ccbHpNumNode);
    layout.member("m_ccbRecoveryNumPos", m_ccbRecoveryNumPos);
    layout.member("m_ccbRecoverySkillNumPos", m_ccbRecoverySkillNumPos);
    layout.member("m_ccbDamageNumPos", m_ccbDamageNumPos);
    layout.member("m_ccbTresureNode", m_ccbTresureNode);
    layout.member("m_ccbTresureObjPos", m_ccbTresureObjPos);
    layout.member("m_ccbPuzzleMenu", m_ccbPuzzleMenu);
    layout.member("m_ccbUnit", m_ccbUnit);
    // pressedTest turns a method without arguments into a handler that a control can call, so the
    // tests themselves need no sender or event.
    layout.control("pressedTest_1:", &TestView::pressedTest<&TestView::showDialog>);
    layout.control("pressedTest_2:", &TestView::pressedTest<&TestView::fillGauge>);
    layout.control("pressedTest_3:", &TestView::pressedTest<&TestView::showAttack>);
    layout.control("pressedTest_4:", &TestView::pressedTest<&TestView::showHpNumbers>);
    layout.control("pressedTest_5:", &TestView::pressedTest<&TestView::sendNumbersOff>);
    layout.control("pressedTest_6:", &TestView::pressedTest<&TestView::openBrowser>);
    layout.control("pressedTest_7:", &TestView::pressedTest<&TestView::toggleChest>);
    layout.control("pressedTest_10:", &TestView::pressedTest<&TestView::showDial>);
    layout.control("pressedTest_12:", &TestView::pressedTest<&TestView::openMailForm>);
    layout.control("pressedTest_13:", &TestView::pressedTest<&TestView::showNextMessage>);
    layout.control("pressedTest_14:", &TestView::pressedTest<&TestView::showCheckBoxes>);
    layout.control("pressedTest_15:", &TestView::pressedTest<&TestView::moveSoldier<0>>);
    layout.control("pressedTest_16:", &TestView::pressedTest<&TestView::moveSoldier<1>>);
    layout.control("pressedTest_17:", &TestView::pressedTest<&TestView::moveSoldier<2>>);
    layout.control("pressedMenu_1:", &TestView::pressedMenu<1>);
    layout.control("pressedMenu_2:", &TestView::pressedMenu<2>);
    layout.control("pressedMenu_3:", &TestView::pressedMenu<3>);
    layout.control("pressedMenu_4:", &TestView::pressedMenu<4>);
    layout.control("pressedMenu_5:", &TestView::pressedMenu<5>);
    bindInert(layout, {"Test_8", "Test_11"});
}

void TestView::enter()
{
    WidgetGallery::enter();
    // The dial is the scroll view's container, so it exists only once the layout is bound. It is
    // filled before the view gets its listener.
    m_dial = as<CCBScenePartsListDialTest>(m_ccbScrollView->container());
    m_dial->reloadContainer();
    m_ccbScrollView->setListener(this);
    m_ccbPuzzleMenu->setDelegate(this);
    scheduleUpdate();
}

void TestView::showDialog()
{
    DialogObj* const dialog = DialogObj::dialogWithFrameNode(this, DialogObj::FrameType{}, DialogAnimeType{});
    dialog->addItemTitleString("title", "title");
    for (const char* id : {"info_1", "info_2"})
        dialog->addItemString("説明説明説明説明説明説明", id);
    // The caller adds its own items only. replaceDialog() adds the buttons and opens the dialog,
    // which must therefore not be open yet.
    dialog->addItemDefaultEditBox({100, 20}, 8, "", "edit_box", false);
    replaceDialog(dialog);
}

void TestView::showCheckBoxes()
{
    static constexpr std::pair<const char*, const char*> BOXES[] = {{"お客様のゲームID", "checkbox_id"},
        {"ご利用機種のOSバージョン", "checkbox_osver"}, {"アプリバージョン", "checkbox_ver"},
        {"ゲームに関する不具合", "checkbox_error"}};

    DialogObj* const dialog = DialogObj::dialogWithFrameNode(this, DialogObj::FrameType::sharp, DialogAnimeType{});
    dialog->addItemTitleString("問い合わせ", "title");
    for (const auto& [title, name] : BOXES)
        dialog->addItemCheckBoxSetings(title, name, name, true);
    replaceDialog(dialog);
}

void TestView::replaceDialog(DialogObj* dialog)
{
    // The old dialog is taken away at once, without its closing steps, so two presses in a row
    // never leave two dialogs on the screen.
    if (m_dialog)
        m_dialog->removeFromParent();
    m_dialog = dialog;
    // Added after the caller's items, so every test dialog ends with the same yes and no.
    dialog->addItemButtonGroupSetings(ScreenNotice::yesOrNo("yes", "no"), "button");
    dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    dialog->setDelegate(this);
    addChild(dialog);
    dialog->open();
}

void TestView::pressedDialogButtonName(std::string name)
{
    if (m_dialog)
        m_dialog->close();
    // The navigator's button reports here too, under its own name, and asks for the next message.
    // Any other name only closes the dialog.
    if (name == TutorialGuide::BUTTON) {
        playSe(SE_TAP);
        showNextMessage();
    }
}

// Each message is a line longer than the one before.
void TestView::showNextMessage()
{
    static constexpr int FACES[] = {0, 9, 2, 6, 7};

    // The navigator is made once and then kept, also when the round of messages ends.
    if (!m_navigator)
        m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(this, this, TutorialGuide::BUTTON);
    // After the fifth message the count is 5, the number of faces. The next press closes the
    // navigator and sets the count to 0, so the press after that starts again.
    if (m_message == std::ssize(FACES)) {
        m_message = 0;
        m_navigator->close();
        return;
    }
    std::string text;
    // Message 0 has one line and message 4 has five. The printed number is one higher than the
    // index, and is the same on all lines of a message.
    for (int line = 0; line <= m_message; ++line)
        text += format("%s%dテキスト%dテキスト", line > 0 ? "\n" : "", m_message + 1, m_message + 1);
    m_navigator->setMessage(text, FACES[m_message], m_message);
    ++m_message;
}

void TestView::fillGauge()
{
    countUp();
    m_ccbGaugeBarObj->setActionPercent(0);
    // The bar takes as long as the counter, so both arrive together.
    m_ccbGaugeBarObj->setActionToPercent(100, COUNT_SECONDS);
}

static int someAmount()
{
    // A draw of 3 gives 150; the amount is always a multiple of 50.
    return QNCommon::getRandValue(1, 10) * 50;
}

// Makes a number widget at the place of a marker node and hands it to the field. The settings go
// to the constructor ahead of an empty callback, so a class without settings gets the callback
// alone. The marker's position is copied as it is, so marker and field must count from the same
// origin.
template <class Number, class... Settings>
static Number* addNumber(Node* field, const Node* place, Settings... settings)
{
    Number* const number = engine::create<Number>(settings..., [] {});
    number->setPosition(place->position());
    field->addChild(number);
    return number;
}

void TestView::showAttack()
{
    static constexpr int REGION = 8;

    // Kept after the first press, so later amounts go to the same number instead of a new one on
    // top of it.
    if (!m_gathered)
        m_gathered = addNumber<PuzzleDamageNumObj>(m_ccbPuzzleNumNode, m_ccbAttacker);
    m_gathered->setActionAddNumber(REGION, someAmount());
    PuzzleAttackNumObj::setActionAttackDamage(
        *m_ccbPuzzleNumNode, {.base = 1200,
                                 .final = 2400,
                                 .affinity = 1,
                                 .attacker = m_ccbAttacker->position(),
                                 .target = m_ccbTarget->position(),
                                 .colour = QNCommon::getPuzzleFontColorFromRegion(1)});
}

void TestView::showHpNumbers()
{
    // One test stands for all three numbers, because they are made together here and nowhere else
    // in these methods.
    if (!m_recovery) {
        m_recovery = addNumber<PuzzleHpNumObj>(m_ccbHpNumNode, m_ccbRecoveryNumPos, PuzzleHpNumObj::RECOVERY);
        m_skillRecovery = addNumber<PuzzleHpNumObj>(m_ccbHpNumNode, m_ccbRecoverySkillNumPos, PuzzleHpNumObj::RECOVERY);
        m_damage = addNumber<PuzzleHpNumObj>(m_ccbHpNumNode, m_ccbDamageNumPos, PuzzleHpNumObj::DAMAGE);
    }
    // Drawn once, so the three numbers can be compared with the same amount.
    const int amount = someAmount();
    m_recovery->setActionAddVal(amount);
    m_skillRecovery->setActionAddSkillRecoveryVal(amount);
    m_damage->setActionAddVal(amount);
}

void TestView::sendNumbersOff()
{
    for (PuzzleHpNumObj* const number : {m_recovery.get(), m_skillRecovery.get(), m_damage.get()}) {
        // This button may be pressed before any number has been made. The numbers are sent off but
        // not forgotten, so the next test uses them again.
        if (number)
            number->setActionOut();
    }
    if (m_gathered)
        m_gathered->setActionOut();
}

void TestView::toggleChest()
{
    m_isChestShown = !m_isChestShown;
    // A new chest replaces the old one each time it is to appear, while the way out plays on the
    // chest already there. The flag has to start as false, or the first press would play on a
    // chest that was never made.
    if (m_isChestShown) {
        m_chest.emplace(*m_ccbTresureNode, "obj/CCBPuzzleTresureObj", m_ccbTresureObjPos->position(), 0);
        m_chest->widget<CCBPuzzleTresureObj>()->money->setText("+" + std::to_string(someAmount()));
    }
    m_chest->play(m_isChestShown ? "In" : "Out");
}

void TestView::openBrowser()
{
    BrowserLauncher::launchUrl(settings::WEBSITE_URL);
}

void TestView::openMailForm()
{
    // The mail view is shared, so clearing the delegate keeps an earlier user from being told
    // about this form.
    QNMailView::sharedMailView()->setDelegater(nullptr);
    QNMailView::sharedMailView()->open("userName");
}

// ---- The second gallery

void CCBSceneTestView2::bindLayout(LayoutBindings& layout)
{
    WidgetGallery::bindLayout(layout);
    layout.member("m_ccbScrollBar", m_scrollBar);
    layout.control("pressedCoinCount:", &CCBSceneTestView2::pressedCoinCount);
    bindInert(layout, {"Menu_1", "Menu_2", "Menu_3", "Menu_4"});
}

void CCBSceneTestView2::enter()
{
    static constexpr int ROWS = 10, PITCH = 60, LOWERED = 25;

    WidgetGallery::enter();
    Node* const list = m_ccbScrollView->container();
    list->setContentSize({list->contentSize().width, ROWS * PITCH});
    for (int index = 0; index < ROWS; ++index) {
        Node* const row = LayoutReader::readOrEmpty("interface/sceneparts/CCBScenePartsButtonFriend.ccbi");
        // Rows are placed from the top down, as y grows upwards. With ten rows of 60 the list is
        // 600 high, row 0 sits at 600 - 25 = 575 and row 9 at 60 - 25 = 35.
        row->setPosition(160, (ROWS - index) * PITCH - LOWERED);
        list->addChild(row);
    }
    // Needs the size set above, since it decides where the list begins.
    m_ccbScrollView->showBeginning();
    m_scrollBar->follow(m_ccbScrollView);
    getAnimationManager()->run("menu5_in");
}

void CCBSceneTestView2::pressedCoinCount(Object*, unsigned)
{
    // Set before the count starts, so that it holds for the whole run.
    m_ccbCountNumObj->setCountSeFl(true);
    countUp();
}

// ---- The corridor

void CCBSceneTestDungeon::enter()
{
    static constexpr Dungeon::Files FLOOR{"models/floor.x", "images/debug/floor.png"};
    static constexpr Dungeon::Files GATE{"models/gate.x", "images/debug/gate.png"};
    static constexpr Dungeon::Files PILLAR{"models/pillar.x", "images/debug/pillar.png"};
    static constexpr float TRUE_SHAPE = 0.71f; // the height of a view, in widths, in which squares look square

    DebugLayer::enter();
    m_dungeon = Dungeon::create(FLOOR, GATE, 12, PILLAR, PILLAR);
    const Rect area = View::shared().viewport();
    // The height follows from the width, and the view is centred upright. On a viewport of 320 by
    // 480 it is 227.2 high and begins 126.4 above the lower edge.
    const float height = area.size.width * TRUE_SHAPE;
    m_dungeon->setView(area.minX(), area.minY() + (area.size.height - height) / 2, area.size.width, height);
    addChild(m_dungeon);
    NotificationCentre::shared().add({this, &CCBSceneTestDungeon::contextRestored}, "event_come_to_foreground");
    // Comes last because update() uses m_dungeon without a test.
    scheduleUpdate();
}

void CCBSceneTestDungeon::update(float seconds)
{
    static constexpr float SPEED = 100;

    // Scaling by the time passed keeps the pace the same at any frame rate: half a second moves 50
    // units, in however many frames.
    m_dungeon->advance(SPEED * seconds);
}
