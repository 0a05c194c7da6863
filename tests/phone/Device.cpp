#include "tests/phone/Device.h"

#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpClient.h"
#include "tests/phone/Platform.h"

#include <SDL.h>
#include <SDL_mixer.h>

using namespace engine;

// Stays open for all tests of a program: whenever a device is closed, it takes longer to fall silent than a test runs.
struct SilentSound {
    SilentSound()
    {
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, MIX_DEFAULT_FORMAT, 2, 1024);
    }
    ~SilentSound() { Mix_CloseAudio(); }
};

Device::Device()
{
    static const SilentSound sound;
    replacePlatform();
    QNCommon::clearUserId();
    QNCommon::loadAssetsVersion();
    java::takeCalls();
}

Device::~Device()
{
    QNCommon::removeThreadData();
    QNHttpClient::purgeSharedQNHttpClient();
    HttpClient::shared().setSender(nullptr);
    HttpClient::shared().shutdown();
    dropPosted();
    java::clearReplacements();
}
