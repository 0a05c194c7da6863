#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"

// A member has a word to say on the way to the next wave.
class CCBPuzzleWave : public PuzzleWidgetOf<CCBPuzzleWave> {
public:
    void setWords(std::string words);

    engine::Ref<engine::TextLabel> labelMessageInfo, labelMessageInfoName;
    engine::Ref<engine::Sprite> spriteChr;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
