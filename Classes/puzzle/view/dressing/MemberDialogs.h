#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "engine/node/Node.h"
#include "puzzle/view/PuzzleView.h"

class DialogObj;

// What a finger on a member opens over the board: a tap asks whether to use its skill, a long press shows its status.
class MemberDialogs : private DialogObjDelegate {
public:
    explicit MemberDialogs(engine::Node* field);
    ~MemberDialogs() override;

    void openSkillUseCheckDialog(const PuzzleMyChr& member, bool mayRefuse);
    PuzzleView::Answer answer() const { return m_answer; }

    void openMyMonsStateDialog(const PuzzleMyChr& member);
    void closeMyMonsStateDialog();

private:
    void pressedDialogButtonName(std::string name) override;

    engine::Ref<engine::Node> m_field;
    engine::Ref<DialogObj> m_skill, m_status;
    PuzzleView::Answer m_answer = PuzzleView::Answer::pending;
};
