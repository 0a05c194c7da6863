/*
 * Plays effects through the shared sound manager and scales the music by the saved option.
 */
#include "ccb/CCBSoundNames.h"

#include "engine/sound/Sound.h"
#include "framework/QNResourceManager.h"
#include "save/StoredPlayer.h"

void playSe(std::string_view name)
{
    QNResourceManager::sharedSoundManager()->playEffectSe(name);
}

void lowerMusic(bool lower)
{
    // An option of 80 gives 0.8, or 0.4 when lowered; at 0 the volume is left untouched.
    const int percent = saveStore().getSaveOptionData()->bgmVolume;
    if (percent > 0)
        engine::sound::setMusicVolume(static_cast<float>(percent) / (lower ? 200 : 100));
}
