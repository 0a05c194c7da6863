#pragma once

#include "ccb/dialog/OptionNode.h"

namespace engine {
class Sprite;
}

// The options in the pause menu. The battle's Adv sprite follows them while they are open.
class PuzzleOptionNode : public OptionNode {
public:
    static PuzzleOptionNode* create();

    void setAdvSprite(engine::Sprite* sprite) { m_advSprite = sprite; } // kept alive by the battle screen
    void pressedDialogButtonName(std::string name) override;

private:
    engine::Sprite* m_advSprite = nullptr;
};
