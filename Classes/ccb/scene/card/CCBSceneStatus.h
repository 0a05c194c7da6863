#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Values.h"

struct SaveCharacterData;

// Shows one card in full. Every screen that shows a card opens it with one of the parameters made here.
class CCBSceneStatus : public CCBSceneLayer {
public:
    enum InitType { OWNED_CARD = 0, CARD_KIND = 1, CARD_RECORD = 2, EVENT_REWARD = 3 };

    // The way back opens `backScene` with `timeline`, which may be null.
    static engine::Dictionary* createParameterFromInventoryId(
        int inventoryId, const std::string& backScene, const char* timeline, bool stopSe = false);
    static engine::Dictionary* createParameterFromSerialId(
        const std::string& serialId, const std::string& backScene, const char* timeline);
    // A kind that the player has never had keeps its profile and stories to itself.
    static engine::Dictionary* createParameterFromSerialId(
        const std::string& serialId, const std::string& backScene, bool isAlreadyGet, const char* timeline);
    static engine::Dictionary* createParameterFromCharaData(
        const SaveCharacterData* data, const std::string& backScene, const char* timeline);
    static engine::Dictionary* createParameterEventRewardFromSerialId(
        const std::string& serialId, const std::string& backScene, const char* timeline);
    // For a screen that pushes this one over itself: the way back uncovers it. Answers the parameter.
    static engine::Dictionary* poppingBack(engine::Dictionary* parameter);
};
