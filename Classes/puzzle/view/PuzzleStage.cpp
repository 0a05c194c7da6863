/*
 * Ties the references of the stage to the names of the nodes in the battle screen's layout. They
 * are of use only after bind() and the reading of that layout; front is not among the nodes bound
 * here.
 */
#include "puzzle/view/PuzzleStage.h"

void PuzzleStage::bind(engine::LayoutBindings& layout)
{
    // A team's fifth card does not fight: the helper stands in its place.
    static constexpr const char* PLACES[] = {
        "_ccbNodeMyMonsObj1", "_ccbNodeMyMonsObj2", "_ccbNodeMyMonsObj3", "_ccbNodeMyMonsObj4", "_ccbNodeMyMonsObj6"};

    layout.member("_ccbNodePuzzlePartCenter", field);
    layout.member("_ccbNodeBackdrop", backdrop);
    // The index is the member's number, not the one in the name: places[4] gets
    // "_ccbNodeMyMonsObj6". PLACES must have a name for every place.
    for (size_t i = 0; i < places.size(); ++i)
        layout.member(PLACES[i], places[i]);
    layout.member("_ccbNodeMyHpBarObj", hpBar);
    layout.member("_ccbLabelHpValue", hpLabel);
    layout.member("_ccbTargetMarker", targetMarker);
    layout.member("_ccbPinchEffect", pinch);
    layout.member("_ccbHeaderNode", header);
    layout.member("_ccbMenuButtonNode", menu);
    layout.member("_ccbNodeTresureIconObj", treasureIcon);
    layout.member("_ccbLabelTresureCnt", treasureLabel);
    layout.member("_ccbNodeTresureIcon2Obj", coinIcon);
    layout.member("_ccbLabelTresure2Cnt", coinLabel);
    layout.member("_ccbLabelTresure3Cnt", waveLabel);
}
