#pragma once

#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/debug/DebugLayer.h"

#include <optional>

// A panel for CCBScenePuzzle::pushOver(). It can deal the board anew and leave the team one hit point; its other
// buttons do nothing.
class CCBScenePuzzleDebug : public DebugLayer, public DialogObjDelegate {
public:
    static constexpr char PATTERN_BOX[] = "_characteradddialogTagEditbox";

    static CCBScenePuzzleDebug* create();

    void createInputBattlePatternIDDialog();                                                   // no button leads here
    std::optional<std::string> getTestDialogItemEditBoxObjFromTag(std::string_view tag) const; // the typed text
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedUnitRefresh(engine::Object* sender, unsigned event); // at random, and every other time to a pattern
    void pressedMyHP1(engine::Object* sender, unsigned event);
    void pressedReturn(engine::Object* sender, unsigned event);

    engine::Ref<DialogObj> m_patternDialog;
    bool m_dealsPattern = false;
};
