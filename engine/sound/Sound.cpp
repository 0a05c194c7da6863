#include "engine/sound/Sound.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <map>
#include <mutex>
#include <utility>

namespace engine::sound {

static constexpr int VOICES = 32;
static constexpr size_t KEPT_LINES = 1000;

// Equal waves add up, so a sound that starts again at once, such as the fall of three enemies, is this much quieter
// each time. The moment is a little shorter than a frame: what sounds in every frame keeps its loudness.
static constexpr double SAME_MOMENT = 0.015; // seconds
static constexpr float SHARE_OF_NEXT = 0.25f;

namespace {

    // Keeps the sum of all that sounds below full scale, where it would crackle: a peak turns everything down, which
    // then recovers.
    class Limiter {
    public:
        void limit(float* samples, size_t count)
        {
            for (float* sample = samples; sample != samples + count; ++sample) {
                m_factor = std::min(m_factor + RECOVERY, 1.0f);
                if (std::abs(*sample) * m_factor > MOST)
                    m_factor = MOST / std::abs(*sample);
                *sample *= m_factor;
            }
        }

    private:
        static constexpr float MOST = 0.97f;
        static constexpr float RECOVERY = 1 / (0.3f * MIX_DEFAULT_FREQUENCY * 2); // in 0.3 s, for each sample

        float m_factor = 1;
    };

    struct Effect {
        Mix_Chunk* buffer;
        double began = -SAME_MOMENT; // of the clock's seconds
        float share = 1;             // of its loudness, which its last start got
    };

    struct Voice {
        int id = 0; // of what it played last
        float share = 1;
    };

    // Never destroyed: shutdown() ends it.
    struct Mixer {
        std::mutex mutex;
        bool open = false;
        std::map<std::string, Effect> effects; // by full path
        Mix_Music* music = nullptr;
        std::array<Voice, VOICES> voices;
        int lastId = 0;
        float musicVolume = 1, effectVolume = 1;
        std::deque<std::string> played;
        Limiter limiter; // The mixer's own thread uses it.

        static Mixer& get()
        {
            static Mixer& mixer = *new Mixer;
            return mixer;
        }

        bool openDevice();
        void freeMusic();
        void applyVolumes();
        void applyVolume(int voice);
        void note(const char* kind, std::string_view name);
    };

}

static void limit(void* limiter, uint8_t* stream, int bytes)
{
    static_cast<Limiter*>(limiter)->limit(reinterpret_cast<float*>(stream), bytes / sizeof(float));
}

// In floating point, so that a sum beyond full scale reaches the limiter whole.
static bool openMixer()
{
    if (Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, AUDIO_F32SYS, 2, 1024) == 0)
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
        Mix_SetPostMix(limit, &limiter);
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
    for (int voice = 0; voice < VOICES; ++voice)
        applyVolume(voice);
}

void Mixer::applyVolume(int voice)
{
    Mix_Volume(voice, static_cast<int>(effectVolume * voices[voice].share * MIX_MAX_VOLUME));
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
        if (mixer.effects.contains(path))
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
    if (!mixer.effects.emplace(path, Effect{buffer}).second)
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
    const auto found = mixer.effects.find(path);
    if (found == mixer.effects.end())
        return;
    Mix_FreeChunk(found->second.buffer); // also stops it
    mixer.effects.erase(found);
}

int play(std::string_view name, bool loop)
{
    const std::string path = files::fullPath(name);
    if (!load(path))
        return -1;
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    const auto found = mixer.effects.find(path);
    if (found == mixer.effects.end())
        return -1;

    Effect& effect = found->second;
    const double now = clock().now();
    if (now - effect.began < SAME_MOMENT)
        effect.share *= SHARE_OF_NEXT;
    else
        effect = {effect.buffer, now};

    int voice = Mix_GroupAvailable(-1);
    if (voice < 0)
        voice = static_cast<int>(std::ranges::min_element(mixer.voices, {}, &Voice::id) - mixer.voices.begin());
    mixer.voices[voice] = {++mixer.lastId, effect.share};
    mixer.applyVolume(voice);
    if (Mix_PlayChannel(voice, effect.buffer, loop ? -1 : 0) < 0)
        return -1;
    mixer.note("effect", name);
    return mixer.lastId;
}

void stop(int id)
{
    Mixer& mixer = Mixer::get();
    const std::lock_guard lock(mixer.mutex);
    const auto found = std::ranges::find(mixer.voices, id, &Voice::id);
    if (id > 0 && found != mixer.voices.end())
        Mix_HaltChannel(static_cast<int>(found - mixer.voices.begin()));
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
    for (const auto& [path, effect] : mixer.effects)
        Mix_FreeChunk(effect.buffer);
    mixer.effects.clear();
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
