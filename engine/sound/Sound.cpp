#include "engine/sound/Sound.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <mutex>
#include <utility>

namespace engine::sound {

static constexpr int VOICES = 32;
static constexpr size_t KEPT_LINES = 1000;

namespace {

    // Never destroyed: shutdown() ends it.
    struct Mixer {
        std::mutex mutex;
        bool open = false;
        std::map<std::string, Mix_Chunk*> buffers; // by full path
        Mix_Music* music = nullptr;
        std::array<int, VOICES> ids{}; // what each voice played last
        int lastId = 0;
        float musicVolume = 1, effectVolume = 1;
        std::deque<std::string> played;

        static Mixer& get()
        {
            static Mixer& mixer = *new Mixer;
            return mixer;
        }

        bool openDevice();
        void freeMusic();
        void applyVolumes();
        void note(const char* kind, std::string_view name);
    };

}

static bool openMixer()
{
    if (Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, MIX_DEFAULT_FORMAT, 2, 1024) == 0)
        return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

bool Mixer::openDevice()
{
    if (open)
        return true;
    open = openMixer();
    if (!open) {
        log(LogLevel::info, "sound", "no sound device: %s", SDL_GetError());
        // This one takes the sound in time and lets nobody hear it.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        open = openMixer();
    }
    if (open) {
        Mix_AllocateChannels(VOICES);
        applyVolumes();
    }
    return open;
}

void Mixer::freeMusic()
{
    Mix_FreeMusic(std::exchange(music, nullptr)); // also stops it
}

void Mixer::applyVolumes()
{
    if (!open)
        return;
    Mix_VolumeMusic(static_cast<int>(musicVolume * MIX_MAX_VOLUME));
    Mix_Volume(-1, static_cast<int>(effectVolume * MIX_MAX_VOLUME));
}

void Mixer::note(const char* kind, std::string_view name)
{
    played.push_back(std::string(kind) + " " + std::string(name));
    if (played.size() > KEPT_LINES)
        played.pop_front();
}

void playMusic(std::string_view name, bool loop)
{
    const std::string path = files::fullPath(name);
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    mixer.freeMusic();
    if (!mixer.openDevice() || !files::exists(path))
        return;
    mixer.music = Mix_LoadMUS(path.c_str());
    if (!mixer.music || Mix_PlayMusic(mixer.music, loop ? -1 : 1) != 0)
        log(LogLevel::warning, "sound", "%s cannot be played: %s", path.c_str(), Mix_GetError());
    else
        mixer.note("music", name);
}

void stopMusic()
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    mixer.freeMusic();
}

void pauseMusic()
{
    Mix_PauseMusic();
}

void resumeMusic()
{
    Mix_ResumeMusic();
}

bool isMusicPlaying()
{
    return Mix_PlayingMusic() && !Mix_PausedMusic();
}

float musicVolume()
{
    return Mixer::get().musicVolume;
}

static void setVolume(float Mixer::*which, float volume)
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    mixer.*which = std::clamp(volume, 0.0f, 1.0f);
    mixer.applyVolumes();
}

void setMusicVolume(float volume)
{
    setVolume(&Mixer::musicVolume, volume);
}

// Decoding takes long, so it holds no lock that a thread which plays could wait for.
static bool load(const std::string& path)
{
    Mixer& mixer = Mixer::get();
    {
        const std::lock_guard lock(mixer.mutex);
        if (mixer.buffers.contains(path))
            return true;
        if (!mixer.openDevice() || !files::exists(path))
            return false;
    }
    const Bytes file = files::read(path).value_or(Bytes());
    Mix_Chunk* buffer = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_TRUE);
    if (!buffer || buffer->alen == 0) {
        log(LogLevel::warning, "sound", "%s cannot be played: %s", path.c_str(), buffer ? "empty" : Mix_GetError());
        Mix_FreeChunk(buffer);
        return false;
    }
    const std::lock_guard lock(mixer.mutex);
    if (!mixer.buffers.emplace(path, buffer).second)
        Mix_FreeChunk(buffer); // Another thread was faster.
    return true;
}

// What SDL keeps for each thread that calls it; it frees that only for threads of its own making.
struct ThreadMemory {
    ~ThreadMemory() { SDL_TLSCleanup(); }
};

int preload(std::string_view name)
{
    static thread_local ThreadMemory memory;
    return load(files::fullPath(name)) ? 0 : -1;
}

void unload(std::string_view name)
{
    const std::string path = files::fullPath(name);
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    const auto found = mixer.buffers.find(path);
    if (found == mixer.buffers.end())
        return;
    Mix_FreeChunk(found->second); // also stops it
    mixer.buffers.erase(found);
}

int play(std::string_view name, bool loop)
{
    const std::string path = files::fullPath(name);
    if (!load(path))
        return -1;
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    const auto found = mixer.buffers.find(path);
    if (found == mixer.buffers.end())
        return -1;

    const int loops = loop ? -1 : 0;
    int voice = Mix_PlayChannel(-1, found->second, loops);
    if (voice < 0) {
        const auto oldest = std::min_element(mixer.ids.begin(), mixer.ids.end());
        voice = Mix_PlayChannel(static_cast<int>(oldest - mixer.ids.begin()), found->second, loops);
    }
    if (voice < 0)
        return -1;
    mixer.note("effect", name);
    return mixer.ids[voice] = ++mixer.lastId;
}

void stop(int id)
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    const auto found = std::find(mixer.ids.begin(), mixer.ids.end(), id);
    if (id > 0 && found != mixer.ids.end())
        Mix_HaltChannel(static_cast<int>(found - mixer.ids.begin()));
}

void stopAll()
{
    Mix_HaltChannel(-1);
}

void pauseAll()
{
    Mix_Pause(-1);
}

void resumeAll()
{
    Mix_Resume(-1);
}

float volume()
{
    return Mixer::get().effectVolume;
}

void setVolume(float volume)
{
    setVolume(&Mixer::effectVolume, volume);
}

void shutdown()
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    if (!std::exchange(mixer.open, false))
        return;
    mixer.freeMusic();
    Mix_HaltChannel(-1);
    for (const auto& [path, buffer] : mixer.buffers)
        Mix_FreeChunk(buffer);
    mixer.buffers.clear();
    Mix_CloseAudio();
}

std::vector<std::string> takePlayed()
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    std::vector<std::string> played(mixer.played.begin(), mixer.played.end());
    mixer.played.clear();
    return played;
}

}
