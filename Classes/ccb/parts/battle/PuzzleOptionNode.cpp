/*
 * Lets the base handle an option button first, then shows or hides the Adv sprite by the value now
 * stored.
 */
#include "ccb/parts/battle/PuzzleOptionNode.h"

#include "ccb/parts/base/Labels.h"
#include "engine/node/Sprite.h"
#include "save/StoredPlayer.h"

PuzzleOptionNode* PuzzleOptionNode::create()
{
    return engine::create<PuzzleOptionNode>();
}

void PuzzleOptionNode::pressedDialogButtonName(std::string name)
{
    OptionNode::pressedDialogButtonName(std::move(name));
    showNode(m_advSprite, saveStore().getSaveOptionData()->advSpriteVisible);
}
