#include "ccb/wave/CCBPuzzleWave.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/battle/CCBPuzzleObjs.h"

LAYOUT_LOADER(CCBPuzzleWave);

void CCBPuzzleWave::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbLabelMessageInfo", labelMessageInfo);
    layout.member("_ccbLabelMessageInfoName", labelMessageInfoName);
    layout.member("_ccbSpriteChr", spriteChr);
}

// What is too long for one line goes on below its first comma or full stop.
void CCBPuzzleWave::setWords(std::string words)
{
    static constexpr float ROOM = 184; // points, in the balloon
    static constexpr std::string_view COMMA = "、", FULL_STOP = "。";

    showWithin(labelMessageInfo, words, ROOM);
    const size_t pause = std::min(words.find(COMMA), words.find(FULL_STOP));
    if (labelMessageInfo && labelMessageInfo->scaleX() < 1 && pause < words.size() - COMMA.size())
        showWithin(labelMessageInfo, words.insert(pause + COMMA.size(), "\n"), ROOM);
}
