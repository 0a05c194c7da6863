#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "ccb/dialog/DialogSettings.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/navi/CCBNaviCharaTipsOBJ.h"
#include "puzzle/PuzzleContinue.h"

struct PuzzleStage;

// Asks the player of a lost battle how to go on, and leaves the answer in the battle's continue flag.
class ContinueDialogs : private DialogObjDelegate, private CCBNaviCharaTipsOBJDelegate {
public:
    ContinueDialogs(PuzzleManager& battle, const PuzzleStage& stage);
    ~ContinueDialogs() override;

    void openContinueCheckDialog();
    void openTutorialContinueDialog(); // only goes on
    void openTipsDialog();             // only gives up

private:
    void pressedDialogButtonName(std::string name) override;
    void completeNaviCharaTipsObjClose(CCBNaviCharaTipsOBJ* tips) override;
    void wantToContinue();
    void answer(PuzzleContinue::Answer answer);

    DialogObj* newQuestion(DialogAnimeType animation = DialogAnimeType::scale);
    void openByNavigator(int face, bool showBackground);
    void openOnField(DialogObj* dialog, engine::Point place);
    void openGains();
    void openContinueBDialog();
    void openNoneStoneWarningDialog();

    PuzzleManager& m_battle; // the screen keeps both
    const PuzzleStage& m_stage;
    engine::Ref<DialogObj> m_question, m_gains;
    engine::Ref<CCBNaviCharaControler> m_navigator;
    engine::Ref<CCBNaviCharaTipsOBJ> m_tips;
};
