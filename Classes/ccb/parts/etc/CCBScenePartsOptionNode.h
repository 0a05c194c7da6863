#pragma once

#include "ccb/dialog/OptionNode.h"

// The options in the other menu.
class CCBScenePartsOptionNode : public OptionNode {
public:
    static CCBScenePartsOptionNode* create() { return engine::create<CCBScenePartsOptionNode>(); }
};
