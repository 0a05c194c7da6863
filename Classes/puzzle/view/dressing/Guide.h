#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "puzzle/view/PuzzleView.h"
#include "puzzle/view/dressing/Shade.h"

class CCBNaviCharaControler;
class DialogObj;
struct PuzzleStage;

// How the tutorial shows things: the navigator's messages, arrows, the tiles that are off the way, and one thing lifted
// out of the dark.
class Guide : private DialogObjDelegate {
public:
    Guide(PuzzleManager& battle, const PuzzleStage& stage);
    ~Guide() override;

    void update(float seconds) { m_greyOut.update(seconds / 3); } // as slow as the navigator's shade, which may follow

    void say(const std::string& text, int face); // below 0: nobody's, in a plain dialog
    bool isRead() const { return m_isRead; }
    void fallSilent();

    void addTutorialPuzzleArrow(int number, UnitTile from);
    void addTutorialArrow(engine::Point place, float rotation);
    void removeArrows();
    void maskBoard(const UnitManager* board);
    void pointOut(PuzzleView::Mark mark);

private:
    void openTutorialDialog(const std::string& text);
    void pressedDialogButtonName(std::string name) override;
    void lift(bool up); // what is marked
    void addNavigationMarker(const char* timeline, engine::Point place = {});
    void replace(engine::Ref<engine::Node>& slot, engine::Node* node, int z);

    PuzzleManager& m_battle; // these two outlive the view's parts
    const PuzzleStage& m_stage;
    Shade m_greyOut;
    engine::Ref<CCBNaviCharaControler> m_navigator;
    engine::Ref<DialogObj> m_dialog;
    engine::Ref<engine::Node> m_moveArrow, m_finger, m_mask, m_marker;
    PuzzleView::Mark m_mark = PuzzleView::Mark::none;
    bool m_isRead = false;
};
