/*
 * Measures the samples of the packed sounds, and tries the renderer and the check of sound names
 * on small tables. In the fixture, decode() has sox turn a packed file back into samples, while
 * render() writes a table into the temporary assets and renders it through a cache kept there.
 * Loudness, onset, pitch and loop seams are then compared as numbers. Problems gather in one
 * member of the fixture, which the tests read after the calls.
 */
#include "content/compiler/SoundRenderer.h"
#include "content/compiler/Tools.h"
#include "content/compiler/Wave.h"
#include "engine/core/Text.h"
#include "tests/support/Content.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

#include <cmath>
#include <complex>
#include <numbers>
#include <numeric>

using namespace content;
using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

// The factor is an amplitude, hence 20 and not 10: 0.5 gives about -6. Silence gives minus
// infinity, which fails the nearness checks below.
double decibels(double factor)
{
    return 20 * std::log10(factor);
}

struct Sounds : testing::Test {
    TemporaryRoots roots;
    const std::vector<Sound> shipped = readSounds("content/sounds", ".");
    Problems problems;

    // As the player hears it: from the packed file.
    Wave decode(const std::string& name, int channels = 1)
    {
        // The raw floats have no header, so the number of channels must come from the caller.
        const std::string raw = roots.assets + "decoded";
        fs::create_directories(roots.assets);
        EXPECT_TRUE(run({"sox", inContent("Published-Android/" + name + ".ogg"), "-t", "f32", raw}));
        return Wave::fromBytes(readFile(raw), channels);
    }

    std::vector<std::string> render(const std::string& table)
    {
        // The harp is the only instrument that these tables can name.
        roots.put(roots.assets + "sounds.yaml", table);
        roots.put(roots.assets + "instruments.yaml", "harp: 46");
        // The folder outlives the Cache object, so a second call in the same test finds what the
        // first one stored.
        Cache cache(roots.assets + "cache");
        return renderSounds(readSounds(roots.assets, roots.assets), "none.sf3", cache, problems);
    }
};

// Of the samples themselves, for the loudest that many seconds. A wave that only pushes the speaker out is not heard.
double offset(const Wave& wave, double seconds)
{
    const size_t count = wave.samplesIn(seconds);
    double most = 0;
    // Windows overlap by half, so a push that begins inside one is still caught by the next. A
    // tone that swings evenly about zero cancels out in the mean, a constant push does not. A
    // window must span at least two samples for the loop to advance, and a wave shorter than one
    // window gives 0.
    for (size_t first = 0; first + count <= wave.samples.size(); first += count / 2) {
        const auto begin = wave.samples.begin() + static_cast<ptrdiff_t>(first);
        most = std::max(most, std::abs(std::accumulate(begin, begin + static_cast<ptrdiff_t>(count), 0.0)) / count);
    }
    return most;
}

// In semitones above middle C.
int strongestNote(const Wave& wave)
{
    std::vector<double> strengths;
    for (int note = 0; note < 40; note++) {
        // The turn of phase in one sample at this note's frequency, which doubles every 12 notes:
        // note 12 is 523.26 Hz.
        const auto turn = std::polar(1.0, 2 * std::numbers::pi * 261.63 * std::exp2(note / 12.0) / Wave::RATE);
        std::complex<double> sum;
        // Turning the sum once per sample gives the Fourier sum at this one frequency, and its
        // absolute value does not depend on the phase. A tenth of a second separates tones about
        // 10 Hz apart, and the closest notes here differ by 15 Hz. The wave must last that long.
        for (size_t at = 0; at < wave.samplesIn(0.1); at++)
            sum = sum * turn + double{wave.samples[at]};
        strengths.push_back(std::abs(sum));
    }
    return static_cast<int>(std::ranges::max_element(strengths) - strengths.begin());
}

}

TEST_F(Sounds, EffectsStartAtOnceAreEvenlyLoudAndEndInSilence)
{
    for (const Sound& sound : shipped) {
        if (sound.loops)
            continue;
        SCOPED_TRACE(sound.name);
        const Wave wave = decode(sound.name);
        EXPECT_LT(wave.onset(), wave.samplesIn(0.01));
        EXPECT_LT(wave.peak(), 0.95);
        // The level shifts the common target of -16 dB: a sound with level -6 is expected near
        // -22.
        EXPECT_NEAR(-16 + sound.level, decibels(wave.loudest(0.05)), 2);
        // Ending far from zero would be heard as a click.
        EXPECT_LT(std::abs(wave.samples.back()), 0.01);
        EXPECT_LT(offset(wave, 0.05), 0.1);
    }
}

TEST_F(Sounds, CountingIsNoLouderThanATap)
{
    constexpr double INTERVAL = 1.0 / 60;

    const Wave tick = decode("se/se_01003");
    // A tick no longer than the interval is over before the next one, if they follow at that pace.
    EXPECT_LE(tick.samples.size(), tick.samplesIn(INTERVAL));
    EXPECT_LE(tick.strength(0, tick.samplesIn(INTERVAL)), decode("se/se_00001").loudest(0.05));
}

TEST_F(Sounds, MusicIsEvenlyLoudAndLoopsWithoutGapOrClick)
{
    for (const Sound& sound : shipped) {
        if (!sound.loops)
            continue;
        SCOPED_TRACE(sound.name);
        const Wave wave = decode(sound.name, 2);
        const size_t length = wave.samples.size(), moment = wave.samplesIn(0.1);
        EXPECT_GE(sound.seconds, 30);
        EXPECT_EQ(wave.samplesIn(sound.seconds), length);
        EXPECT_LT(wave.peak(), 0.95);
        const double whole = decibels(wave.strength(0, length));
        EXPECT_NEAR(-18, whole, 2);
        // A fade at either end would be heard as a gap in the loop, so both ends may lie at most
        // 10 dB below the whole.
        EXPECT_GT(decibels(wave.strength(0, moment)), whole - 10);
        EXPECT_GT(decibels(wave.strength(length - moment, moment)), whole - 10);

        // The step over the seam is no larger than those just before it.
        float usual = 0;
        // The two channels alternate, so the sample before in the same channel is two places back.
        for (size_t at = length - moment; at < length; at++)
            usual = std::max(usual, std::abs(wave.samples[at] - wave.samples[at - 2]));
        // Each channel's first sample is held against its own last one: 0 against length - 2, and
        // 1 against length - 1.
        for (const size_t channel : {0, 1})
            EXPECT_LE(std::abs(wave.samples[channel] - wave.samples[length - 2 + channel]), usual);
    }
}

TEST_F(Sounds, EachComboIsHigherThanTheLast)
{
    int last = -1;
    for (int combo = 0; combo < 20; combo++) {
        const int note = strongestNote(decode(engine::format("se/se_100%02d", combo)));
        // Twenty strictly rising notes have to fit into the 40 that strongestNote() tries.
        EXPECT_GT(note, last) << combo;
        last = note;
    }
}

TEST_F(Sounds, ANameWithoutASourceIsAnError)
{
    // The include is no sound, and the format passes because shipped names fit it. The number in
    // playEffect<9998> is filled up to five digits, giving se/se_09998.
    roots.put(roots.assets + "a.cpp", "#include \"base/Card.h\"\nplay(\"se/se_00001\", \"se/se_09999\");\n"
                                      "play(format(\"se/se_100%02d\", 1));\ncall(&Stage::playEffect<9998>);\n");
    roots.put(roots.assets + "b.story", "music bgm/bg_00001\nsound jingle/none\n");
    roots.put(roots.assets + "c.yaml", "a: {area_bgm: \"null\", boss_bgm: bg_00009}\nb: {sound: {0: se/bell}}\n");
    checkNamedSounds(shipped, {roots.assets}, problems);
    EXPECT_THAT(problems.lines(),
        testing::UnorderedElementsAre(HasSubstr("a.cpp:2: the sound 'se/se_09999'"), HasSubstr("'se/se_09998'"),
            HasSubstr("'jingle/none'"), HasSubstr("'bgm/bg_00009'"), HasSubstr("'se/bell'")));
}

TEST_F(Sounds, WhatCannotBeRenderedIsNamedWithItsLine)
{
    // Each row fails in its own way, and the later rows are still tried after a failure.
    render("a: {seconds: 1, sox: [hum 3]}\nb: {seconds: 1, play: {harp: 'c?e'}}\nc: {seconds: 1, sox: [trim 0 1]}");
    EXPECT_THAT(problems.lines(),
        ElementsAre(HasSubstr(":1: sox cannot"), HasSubstr(":2: abc2midi cannot"), HasSubstr(":3: 'c' is silent")));
    // An unknown instrument is a mistake in the table itself, so it throws and does not become a
    // line in problems.
    EXPECT_THROW(render("a: {seconds: 1, play: {kazoo: c}}"), SourceError);
}

TEST_F(Sounds, OnlyWhatChangedIsRenderedAgain)
{
    render("a: {seconds: 0.1, sox: [synth 0.1 sine 440]}");
    // The one cached file is overwritten with a marker. Getting the marker back proves that a was
    // not rendered again, while b is new and starts with OggS, as Ogg files do.
    roots.put(fs::directory_iterator(roots.assets + "cache")->path(), "kept");
    EXPECT_THAT(render("a: {seconds: 0.1, sox: [synth 0.1 sine 440]}\nb: {seconds: 0.1, sox: [synth 0.1 sine 441]}"),
        ElementsAre("kept", testing::StartsWith("OggS")));
}
