#pragma once

#include "ccb/parts/battle/CCBScenePartsPopPuzzleMenu.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "puzzle/PuzzleSteps.h"
#include "puzzle/view/PuzzleStage.h"

#include <memory>

class ContinueDialogs;
class PuzzleGemShop;

// The battle. The quest screens say in DungeonSelect which one it is. The screen sets it up, leads it with the steps of
// its base, and adds those that talk to the player and the server: the continue, giving up and the victory.
class CCBScenePuzzle : public CCBSceneLayer, public PuzzleSteps, private CCBScenePartsPopPuzzleMenuDelegate {
public:
    static CCBScenePuzzle* create();
    CCBScenePuzzle();
    ~CCBScenePuzzle() override;

    void pushOver(std::string_view screen); // The battle waits under it; any other push would end it.

    void enter() override;
    void exit() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void onApplicationResume() override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void pressedDialogButtonName(std::string name) override;

    void touchesBegan(const engine::Touches& touches) override;
    void touchesMoved(const engine::Touches& touches) override;
    void touchesEnded(const engine::Touches& touches) override;
    void touchesCancelled(const engine::Touches& touches) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void screenStep(float seconds) override;
    void answerButton(const std::string& name) override;

private:
    enum class Phase { setUp, settle, fight };

    explicit CCBScenePuzzle(engine::Ref<PuzzleManager> battle);

    // Set-up
    bool initStep(); // one a frame; true after the last
    static void chooseTutorialBattle();
    void beginBattle();
    void showField();
    void play_bgm(engine::Node* node);
    engine::Point onField(const engine::Touches& touches) const;

    // The pause menu and the gem shop
    void pressedReturn(engine::Object* sender, unsigned event);
    void closePopUp(CCBScenePartsPopPuzzleMenu* menu, bool retire) override;
    void openGemShop(); // for a continue

    // A defeat
    void askToContinue();
    void takeContinueAnswer();
    void continueSelectSave();
    void connectRetry();
    void recover();
    void continueGame(bool keepSeed);

    // The end
    void sendEscape();
    void sendFinish();
    void sendResetKey();
    void requestAfterQuest(ScreenRequest request);
    void openQuestClearSendErrorDialog();
    void fadeOutFadeLayer(bool won);
    void sceneOutAnimationAfter();

    engine::Ref<PuzzleManager> m_puzzleManager;
    PuzzleStage m_stage;
    engine::Ref<engine::Sprite> m_ccbSpriteAdv; // which attribute beats which
    engine::Ref<CCBScenePartsPopPuzzleMenu> m_ccbNodeMenu;
    engine::Ref<engine::ColourLayer> m_ccbLayerFaceBlack; // covers the screen at the end
    engine::Ref<PuzzleGemShop> m_gemShop;                 // null until it is needed
    std::unique_ptr<ContinueDialogs> m_continueDialogs;
    engine::Ref<DialogObj> m_dialog;

    Phase m_phase = Phase::setUp;
    int m_setupStep = 0;
    float m_settled = 0; // seconds since the set-up
    bool m_isFieldShown = false, m_isWon = false;
    bool m_pushedSceneOpen = false; // the battle waits below a web page
};
