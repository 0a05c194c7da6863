#pragma once

#include "ccb/dialog/OptionNode.h"
#include "ccb/parts/battle/BattleDialogItems.h"
#include "ccb/parts/battle/CCBScenePartsPopMission.h"
#include "util/Delegating.h"

#include <vector>

class CCBScenePartsPopPuzzleMenu;
class PuzzleOptionNode;

class CCBScenePartsPopPuzzleMenuDelegate {
public:
    virtual ~CCBScenePartsPopPuzzleMenuDelegate() = default;
    virtual void closePopUp(CCBScenePartsPopPuzzleMenu* menu, bool retire) = 0; // retire: the player gives up
};

// The battle's pause menu: where the player stands, and pages for the options, his gains and giving up. It covers the
// screen; the battle screen shows it before it opens and hides it when it has reported.
class CCBScenePartsPopPuzzleMenu : public ScenePart,
                                   public Delegating<CCBScenePartsPopPuzzleMenuDelegate>,
                                   public DialogObjDelegate,
                                   public OptionNodeDelegate,
                                   public CCBScenePartsPopMissionDelegate {
public:
    static CCBScenePartsPopPuzzleMenu* create();
    ~CCBScenePartsPopPuzzleMenu() override;

    // Battles count from 1. Giving up is refused unless `giveupLocked` is 0.
    void openMainMenu(int battleNo, int battleCount, int getCoin, int getExp,
        const std::vector<engine::Ref<PuzzleAddCharacter>>& characters,
        const std::vector<engine::Ref<PuzzleAddItem>>& items, const std::string& areaId, engine::Sprite* advSprite,
        bool showBattleCount, int giveupLocked);
    void close();
    bool isOpenPopMainMenu() const { return m_state == State::mainPage; }
    bool isOpenDialog() const { return m_openDialog != Page::none; }
    void openOptionDialog() {}
    void pressedButtonBack(engine::Object* sender, unsigned event); // the back key: one page back

    void enter() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedDialogButtonName(std::string name) override;
    void completeDialogClose(engine::Object* dialog) override;
    void closeOption(OptionNode* node) override;
    bool isTouchOptionButton(OptionNode*) override { return true; }
    void completePopClose(CCBScenePartsPopMission*) override {}

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    enum class State { closed, poppingIn, mainPage, pageComing, page, pageGoing, givenUp };
    enum class Page { none, options, gains, giveUp };

    void pressedButtonOption(engine::Object* sender, unsigned event);
    void pressedButtonGetItem(engine::Object* sender, unsigned event);
    void pressedButtonGiveup(engine::Object* sender, unsigned event);
    void pressedButtonBack2(engine::Object* sender, unsigned event);

    bool turnTo(Page page, const char* title); // false while the main page does not stand
    void turnBack();
    void closeDialogs();
    DialogObj* addDialog(float height); // as a part of the screen's
    DialogObj* addGainsDialog(float height);

    State m_state = State::closed;
    Page m_openDialog = Page::none;

    engine::Ref<engine::Button> m_ccbButtonOption, m_ccbButtonGetItem, m_ccbButtonMIssion, m_ccbButtonGiveup;
    engine::Ref<engine::Button> m_ccbButtonBack, m_ccbButtonBack2;
    engine::Ref<engine::TextLabel> m_ccbDungeonName, m_ccbAreaName;
    engine::Ref<engine::BitmapLabel> m_ccbBattleCount, m_ccbLabelMenu2;
    engine::Ref<engine::Node> m_ccbNodeBattleCnt;

    engine::Ref<DialogObj> m_infoDialog, m_backInfoWindow; // of the open page
    engine::Ref<PuzzleOptionNode> m_optionNode;

    BattleGains m_gains;
    engine::Sprite* m_advSprite = nullptr; // kept alive by the battle screen
    bool m_giveupLocked = false;
};
