/*
 * Plays generated wave files through the sound functions and checks the result in three ways: the
 * list of what was played, the state of the mixer's channels, and the samples a disk driver writes
 * to a file. The fixture puts the files into a temporary folder and replaces the clock with one
 * that moves when a test steps it, so two starts can fall in the same moment. The sound's state is
 * shared by the whole process, so each test shuts it down at its end.
 */
#include "engine/sound/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "tests/support/TemporaryRoots.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cstring>
#include <thread>

using namespace engine;
using testing::ElementsAre;

namespace {

// Writes the number with its lowest byte first, as wave files want it: 8000 is 0x1F40, so a size
// of 2 gives 0x40 and then 0x1F. The size may be 4 at most, the bytes of the number.
void append(std::string& bytes, uint32_t number, int size)
{
    for (int i = 0; i < size; ++i)
        bytes += static_cast<char>(number >> 8 * i);
}

// One value all along, silence or not, as a file that every build of the mixer can read.
std::string wave(double seconds, char sample = '\x80')
{
    // One byte per sample, so this is also the number of bytes a second. Samples of 8 bits are
    // unsigned, which puts silence in the middle at 0x80 and not at 0.
    constexpr uint32_t RATE = 8000;
    const auto length = static_cast<uint32_t>(seconds * RATE);
    std::string bytes = "RIFF";
    // The size of what follows this field: 4 bytes for WAVE, 24 for the format chunk with its
    // head, 8 for the head of the data, and the samples.
    append(bytes, 36 + length, 4);
    bytes += "WAVEfmt ";
    append(bytes, 16, 4);
    append(bytes, 1, 2); // plain samples
    append(bytes, 1, 2); // one channel
    append(bytes, RATE, 4);
    append(bytes, RATE, 4);
    append(bytes, 1, 2);
    append(bytes, 8, 2);
    bytes += "data";
    append(bytes, length, 4);
    return bytes + std::string(length, sample);
}

struct Sound : testing::Test {
    TemporaryRoots roots;
    SteppedClock clock;

    Sound()
    {
        setClock(&clock);
        TemporaryRoots::put(roots.assets + "se/long.wav", wave(60));
        TemporaryRoots::put(roots.assets + "se/short.wav", wave(0.01));
        TemporaryRoots::put(roots.assets + "se/empty.wav", "");
        // A correct header with no samples behind it, unlike the file above, which has no bytes at
        // all.
        TemporaryRoots::put(roots.assets + "se/silent.wav", wave(0));
        TemporaryRoots::put(roots.assets + "se/damaged.wav", "no sound at all");
        // Empties the list, so a test finds in it just what it has played itself.
        sound::takePlayed();
    }
    ~Sound() override
    {
        // The body of a destructor runs before the members go, so the sound is shut down while its
        // clock and its files still exist. The clock is taken back before it is destroyed.
        sound::shutdown();
        setClock(nullptr);
    }
};

}

TEST_F(Sound, MusicPlaysOneTrackAtATime)
{
    sound::playMusic("se/long.wav", true);
    EXPECT_TRUE(sound::isMusicPlaying());
    sound::pauseMusic();
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::resumeMusic();
    EXPECT_TRUE(sound::isMusicPlaying());
    sound::playMusic("se/long.wav", false);
    EXPECT_TRUE(sound::isMusicPlaying());
    // Pausing and resuming add nothing to the list, but starting the same track again does.
    EXPECT_THAT(sound::takePlayed(), ElementsAre("music se/long.wav", "music se/long.wav"));
    // A track that can't be played still ends the one before it, and it isn't listed.
    sound::playMusic("none.wav", true);
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::playMusic("se/damaged.wav", true);
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::stopMusic();
    EXPECT_TRUE(sound::takePlayed().empty());

    sound::setMusicVolume(0.3f);
    EXPECT_FLOAT_EQ(0.3f, sound::musicVolume());
    sound::setMusicVolume(7);
    EXPECT_FLOAT_EQ(1, sound::musicVolume());
}

TEST_F(Sound, WhatCannotBePlayedIsSilent)
{
    for (const char* name : {"none.wav", "se/empty.wav", "se/silent.wav", "se/damaged.wav", ""}) {
        // -1 stands for failure in both calls. A successful preload gives 0, and a successful play
        // gives a number from 1 up, by which the sound can be stopped.
        EXPECT_EQ(-1, sound::preload(name)) << name;
        EXPECT_EQ(-1, sound::play(name)) << name;
    }
    EXPECT_TRUE(sound::takePlayed().empty());
    EXPECT_EQ(0, sound::preload("se/short.wav"));
    EXPECT_GE(sound::play("se/short.wav"), 1);
    EXPECT_THAT(sound::takePlayed(), ElementsAre("effect se/short.wav"));
}

TEST_F(Sound, ThirtyTwoEffectsSoundAndTheOldestMakesRoom)
{
    const int first = sound::play("se/long.wav");
    EXPECT_GE(first, 1);
    // With the first one this makes 33 starts for 32 channels. The last start takes the channel of
    // the oldest sound, and the numbers go on counting without being used again.
    for (int i = 1; i < 33; ++i)
        EXPECT_EQ(first + i, sound::play("se/long.wav"));
    // This sound has already made room, so its number must not stop the one that now plays on its
    // channel. Stopping the second sound does bring the count down to 31.
    sound::stop(first);
    EXPECT_EQ(32, Mix_Playing(-1));
    sound::stop(first + 1);
    EXPECT_EQ(31, Mix_Playing(-1));

    sound::pauseAll();
    EXPECT_EQ(31, Mix_Paused(-1));
    sound::resumeAll();
    EXPECT_EQ(0, Mix_Paused(-1));
    sound::stopAll();
    EXPECT_EQ(0, Mix_Playing(-1));
}

TEST_F(Sound, ABufferOfTheFullPathServesTheShortName)
{
    const std::string path = files::fullPath("se/long.wav");
    EXPECT_EQ(0, sound::preload(path));
    // The buffer is already loaded, so the play below succeeds although the file is now
    // unreadable. After the unload, which also silences the sound, the file has to be read again
    // and the play fails.
    TemporaryRoots::put(path, "nobody reads this again");
    EXPECT_GE(sound::play("se/long.wav"), 1);
    sound::unload("se/long.wav");
    EXPECT_EQ(0, Mix_Playing(-1));
    EXPECT_EQ(-1, sound::play("se/long.wav"));
}

TEST_F(Sound, ALoaderPreloadsWhileTheGamePlays)
{
    std::thread loader([] {
        for (int i = 0; i < 50; ++i) {
            EXPECT_EQ(0, sound::preload("se/short.wav"));
            sound::unload("se/short.wav");
        }
    });
    // The loader may unload the sound at any moment between these calls, so what they return isn't
    // checked. The test is about both threads getting through.
    for (int i = 0; i < 50; ++i)
        sound::play("se/short.wav");
    // Joined before the fixture goes, as its destructor shuts the sound down and removes the
    // files.
    loader.join();
}

TEST_F(Sound, AStartInTheSameMomentIsQuieterAndLeavesItsVoiceAsLoudAsBefore)
{
    TemporaryRoots::put(roots.assets + "se/other.wav", wave(1));
    for (const char* name : {"se/long.wav", "se/other.wav"})
        sound::preload(name);
    sound::play("se/long.wav");
    sound::play("se/long.wav");
    sound::setVolume(0.5f);
    // The clock hasn't moved between the two starts, so the second is played at a quarter. At half
    // volume, with a maximum of 128, the first channel has 64 and the second 16.
    EXPECT_EQ(MIX_MAX_VOLUME / 2, Mix_Volume(0, -1));
    EXPECT_EQ(MIX_MAX_VOLUME / 8, Mix_Volume(1, -1));

    sound::setVolume(1);
    sound::stopAll();
    clock.step(1.0 / 60);
    // The other sound takes channel 0, so the long one lands on channel 1, which was turned down
    // before. It has to be at full volume again, as it no longer starts together with its like.
    sound::play("se/other.wav");
    sound::play("se/long.wav");
    EXPECT_EQ(MIX_MAX_VOLUME, Mix_Volume(1, -1));
}

namespace {

// What the device gets goes into a file.
struct RecordedSound : Sound {
    // The base class is built first, so the folder already exists here.
    const std::string recording = roots.assets + "recording";

    RecordedSound()
    {
        // Set before the driver is chosen, because the disk driver looks the name up when it opens
        // the device.
        SDL_setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
        useDriver("disk");
    }
    ~RecordedSound() override
    {
        // The device has to be closed before the driver changes. Later tests in the same process
        // then run on the dummy driver again.
        sound::shutdown();
        useDriver("dummy");
    }

    static void useDriver(const char* name)
    {
        // SDL picks its driver when the audio subsystem starts, so it has to be stopped for the
        // new hint to count.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name, SDL_HINT_OVERRIDE);
    }

    float peakOfAll(const std::vector<const char*>& names)
    {
        // Loading comes first for the whole list, so the starts below follow each other without
        // files being read in between.
        for (const char* name : names)
            EXPECT_EQ(0, sound::preload(name));
        for (const char* name : names)
            EXPECT_GE(sound::play(name), 1);
        while (Mix_Playing(-1) > 0)
            SDL_Delay(1);
        // Closes the device, so the recording is complete before it is read.
        sound::shutdown();

        const Bytes bytes = files::read(recording).value();
        std::vector<float> samples(bytes.size() / sizeof(float));
        std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(float));
        // This is the highest sample, not the largest distance from zero, so it suits waves that
        // lie above the middle, as those of the test below do.
        return samples.empty() ? 0 : std::ranges::max(samples);
    }
};

}

TEST_F(RecordedSound, BlowsThatFallTogetherStayBelowFullScale)
{
    // 0xd0 is 208, and (208 - 128) / 128 is about 0.63.
    for (const char* name : {"se/sword.wav", "se/spear.wav", "se/bow.wav"})
        TemporaryRoots::put(roots.assets + name, wave(0.1, '\xd0')); // at 0.63 of full scale
    const float one = peakOfAll({"se/sword.wav"});
    EXPECT_NEAR(0.63, one, 0.1);
    EXPECT_LT(peakOfAll(std::vector<const char*>(5, "se/sword.wav")), 1.4 * one);
    // Simply added up, three different sounds would reach about 1.9, well over full scale.
    EXPECT_LT(peakOfAll({"se/sword.wav", "se/spear.wav", "se/bow.wav"}), 1);
}
