#include "ccb/CCBSoundNames.h"

#include "framework/QNResourceManager.h"

void playSe(std::string_view name)
{
    QNResourceManager::sharedSoundManager()->playEffectSe(name);
}
