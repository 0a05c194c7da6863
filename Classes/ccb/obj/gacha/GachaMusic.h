#pragma once

#include "engine/sound/Sound.h"
#include "framework/QNSaveDataManager.h"

// The music steps back for a great moment, and returns to what the options say.
inline void lowerMusic(bool lower)
{
    const int percent = QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->bgmVolume;
    if (percent > 0)
        engine::sound::setMusicVolume(static_cast<float>(percent) / (lower ? 200 : 100));
}
