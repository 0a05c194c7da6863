#pragma once

#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/obj/base/CCBCountNumObj.h"
#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/obj/debug/Dungeon.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/battle/CCBScenePartsPopPuzzleMenu.h"
#include "ccb/parts/debug/CCBScenePartsListDialTest.h"
#include "ccb/scene/debug/DebugLayer.h"
#include "puzzle/view/PlacedLayout.h"
#include "puzzle/view/popup/PuzzleNumObjs.h"

#include <optional>

// Screens on which a developer tries widgets outside their real screens.

// What the two galleries share: a number that counts up, a list, and the way out to the map.
class WidgetGallery : public DebugLayer {
protected:
    static constexpr float COUNT_SECONDS = 3;

    void bindLayout(engine::LayoutBindings& layout) override;
    void countUp();

    engine::Ref<CCBCountNumObj> m_ccbCountNumObj;
    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;

private:
    void pressedReturn(engine::Object* sender, unsigned event);
};

// The battle's numbers and chest, a gauge, dialogs, the navigator, the mail form, the browser, a soldier and the dial.
class CCBSceneTestView : public WidgetGallery,
                         public DialogObjDelegate,
                         engine::ScrollViewListener,
                         CCBScenePartsPopPuzzleMenuDelegate {
public:
    static CCBSceneTestView* create();

    void enter() override;
    void update(float) override { m_dial->myUpdate(); }
    void scrollViewDidStop(engine::ScrollView*) override { m_dial->fitScrollView(); }
    void pressedDialogButtonName(std::string name) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    template <void (CCBSceneTestView::*show)()>
    void pressedTest(engine::Object*, unsigned)
    {
        (this->*show)();
    }
    template <int number>
    void pressedMenu(engine::Object*, unsigned);
    template <int phase>
    void moveSoldier();

    void showDialog();
    void showCheckBoxes();
    void replaceDialog(DialogObj* dialog);
    void showNextMessage();
    void fillGauge();
    void showAttack();
    void showHpNumbers();
    void sendNumbersOff();
    void toggleChest();
    void showDial() { m_dial->callMenuSceneIn(CCBScenePartsListDialTest::STAGGERED); }
    void openBrowser();
    void openMailForm();
    void closePopUp(CCBScenePartsPopPuzzleMenu*, bool) override {} // There is no battle to go on with.

    engine::Ref<engine::Node> m_ccbPuzzleNumNode, m_ccbAttacker, m_ccbTarget, m_ccbUnit;
    engine::Ref<engine::Node> m_ccbHpNumNode, m_ccbRecoveryNumPos, m_ccbRecoverySkillNumPos, m_ccbDamageNumPos;
    engine::Ref<engine::Node> m_ccbTresureNode, m_ccbTresureObjPos;
    engine::Ref<CCBGaugeBarObj> m_ccbGaugeBarObj;
    engine::Ref<CCBScenePartsListDialTest> m_dial;
    engine::Ref<CCBScenePartsPopPuzzleMenu> m_ccbPuzzleMenu; // no button opens it

    // Made when they are first shown
    engine::Ref<DialogObj> m_dialog;
    engine::Ref<CCBNaviCharaControler> m_navigator;
    engine::Ref<PuzzleDamageNumObj> m_gathered;
    engine::Ref<PuzzleHpNumObj> m_recovery, m_skillRecovery, m_damage;
    std::optional<PlacedLayout> m_chest;
    bool m_isChestShown = false;
    int m_message = 0; // the navigator's next
};

// A number that counts up with its sound, and a list of friends' rows with a scroll bar.
class CCBSceneTestView2 : public WidgetGallery {
public:
    static CCBSceneTestView2* create();

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedCoinCount(engine::Object* sender, unsigned event);

    engine::Ref<CCBScrollbarObj> m_scrollBar;
};

// A walk down the corridor of content/models/, which no battle shows.
class CCBSceneTestDungeon : public DebugLayer {
public:
    static CCBSceneTestDungeon* create();

    void enter() override;
    void update(float seconds) override;

private:
    void contextRestored(engine::Object*) { m_dungeon->reinit(); }

    engine::Ref<Dungeon> m_dungeon;
};
