#include "ccb/parts/battle/PuzzleOptionNode.h"

#include "engine/node/Sprite.h"
#include "framework/QNSaveDataManager.h"

PuzzleOptionNode* PuzzleOptionNode::create()
{
    return engine::create<PuzzleOptionNode>();
}

void PuzzleOptionNode::pressedDialogButtonName(std::string name)
{
    OptionNode::pressedDialogButtonName(std::move(name));
    if (m_advSprite)
        m_advSprite->setVisible(QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->advSpriteVisible);
}
