#pragma once

#include "SaveData.h"
#include "ccb/scene/CCBSceneLayer.h"

// Every road into the game passes here: the player's state and the tables of the game come anew from the server.
class CCBSceneLoading : public CCBSceneLayer {
public:
    // The card that the tutorial's power-up lesson raises, at the level from which the lesson completes it. Needs the
    // master data.
    static const SaveCharacterData* getTutorialPowerupCharacterSaveData();
};
