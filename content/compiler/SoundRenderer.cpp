/*
 * Makes Ogg files from scores and noises with the help of abc2midi, fluidsynth and sox.
 * renderSounds() asks the cache first, makes the missing sounds in parallel, and afterwards stores
 * or reports them in the order given. A Recording plays the score, mixes in the noises, sets the
 * length, then the level, and encodes the result, passing files between the tools in its own
 * folder. Sounds that loop are treated as music in stereo, the others as effects in mono.
 */
#include "content/compiler/SoundRenderer.h"

#include "content/compiler/Output.h"
#include "content/compiler/Tools.h"
#include "content/compiler/Wave.h"
#include "engine/core/Text.h"

#include <cmath>
#include <sstream>

namespace content {

namespace fs = std::filesystem;

namespace {
    // Decibels below full scale. Music counts by its loudest seconds, an effect by its loudest moment. The ceiling
    // leaves room for what the encoding adds.
    constexpr double MUSIC_LEVEL = -16, EFFECT_LEVEL = -16, CEILING = -2;
    constexpr double MUSIC_STRETCH = 3, EFFECT_STRETCH = 0.05; // seconds
    constexpr float PHRASE_PEAK = 0.6f;                        // beside the noises of the same sound
    constexpr int RECIPE = 2;                                  // counts up when the same source is to sound otherwise
    // A ten-thousandth of full scale, or -80 decibels. What lies below counts as silence and is
    // not used as a divisor.
    constexpr float NOISE_FLOOR = 1e-4f;
    constexpr char SELECT_DRUMS[] = "select 9 1 128 0\n"; // channel, font, bank, program

    // Decibels of amplitude: 0 gives 1, -20 gives 0.1 and -16 about 0.158.
    double factorOf(double decibels)
    {
        return std::pow(10, decibels / 20);
    }

    // A new field of Sound that changes what is heard has to be added here, or the cache would go
    // on giving the old file. The name is left out, so a renamed sound is not made again.
    std::string keyOf(const Sound& sound)
    {
        std::string all =
            engine::format("%d %f %d %f\n", RECIPE, sound.seconds, sound.loops, sound.level) + sound.score;
        for (const std::string& noise : sound.noises)
            all += "\n" + noise;
        return Cache::key(all);
    }

    // The making of one sound, in a folder of its own. Throws SourceError.
    class Recording {
    public:
        Recording(const Sound& sound, fs::path folder)
            : m_sound(sound),
              m_folder(std::move(folder)),
              m_channels(sound.loops ? 2 : 1)
        {
            fs::create_directories(m_folder);
        }
        // Runs after a throw in make() too, so a failed sound leaves no folder behind.
        ~Recording() { fs::remove_all(m_folder); }

        std::string make(const fs::path& instruments) const
        {
            Wave wave = m_sound.score.empty() ? Wave{m_channels, {}} : play(instruments);
            for (const std::string& noise : m_sound.noises)
                wave.mix(synthesise(noise));
            if (m_sound.loops) {
                wave.wrapAt(m_sound.seconds);
            } else {
                wave.dropLeadingSilence();
                wave.fadeOutAt(m_sound.seconds);
            }
            // Comes after mixing and cutting, so that it measures what is really encoded.
            level(wave);
            return encode(wave);
        }

    private:
        std::string file(const char* name) const { return m_folder / name; }

        // abc2midi tells of a wrong note and still ends well. Its warnings of uneven bars and voices matter in music
        // only.
        void call(const std::string& words, const std::vector<std::string>& more, const std::string& last = "") const
        {
            // `words` and `last` are split at spaces, so paths go into `more`, which is taken as
            // it is. `last` exists because sox wants its effects after the file names.
            std::vector<std::string> command;
            const auto add = [&](const std::string& text) {
                std::istringstream stream(text);
                for (std::string word; stream >> word;)
                    command.push_back(word);
            };
            add(words);
            command.insert(command.end(), more.begin(), more.end());
            add(last);
            const bool ended = run(command, file("log"));
            const std::string log = fs::exists(file("log")) ? readFile(file("log")) : "";
            // For music a mere warning that names a line is enough to fail; for an effect it must
            // be an error.
            if (!ended || log.find(m_sound.loops ? " in line" : "Error in line") != log.npos)
                throw SourceError(m_sound.place, command[0] + " cannot make '" + m_sound.name + "'\n" + log);
        }

        // Floats of 32 bits without a header, as Wave reads and writes them. The space in front
        // keeps the options apart from the words they are joined to.
        static std::string rawFormat(int channels)
        {
            return engine::format(" -t f32 -r %d -c %d ", Wave::RATE, channels);
        }

        Wave play(const fs::path& instruments) const
        {
            writeFile(file("score.abc"), m_sound.score);
            call("abc2midi", {file("score.abc"), "-o", file("score.mid")});
            // Loaded this way, only the instruments that play are unpacked.
            const bool drums = m_sound.score.find("drum") != std::string::npos;
            // The quotes keep a path with spaces in one piece when fluidsynth reads this file.
            writeFile(file("setup"), "load \"" + instruments.string() + "\" 0\n" + (drums ? SELECT_DRUMS : ""));
            call(engine::format("fluidsynth -niq -r %d -T raw -O float -o synth.default-soundfont= "
                                "-o synth.dynamic-sample-loading=1 -o player.reset-synth=0 -o synth.chorus.active=0 "
                                "-o synth.reverb.room-size=0.55 -o synth.reverb.level=0.7",
                     Wave::RATE),
                {"-f", file("setup"), "-F", file("played"), file("score.mid")});
            // Two channels are read here whatever the sound itself wants; an effect is brought
            // down to one below.
            Wave stereo = Wave::fromBytes(readFile(file("played")), 2);
            if (m_sound.loops)
                return stereo;

            Wave mono;
            const size_t end = std::min(stereo.samples.size(), stereo.samplesIn(m_sound.seconds + 0.1));
            // Left and right lie side by side and are added up. The sum may pass full scale, which
            // the scaling below mends: a peak of 1.2 is multiplied by 0.5 and ends at 0.6.
            for (size_t at = 0; at + 1 < end; at += 2)
                mono.samples.push_back(stereo.samples[at] + stereo.samples[at + 1]);
            if (const float peak = mono.peak(); peak > NOISE_FLOOR)
                mono.amplify(PHRASE_PEAK / peak);
            return mono;
        }

        // With -n sox has no input file, so the effects must generate the sound. -R makes its
        // random numbers repeatable, so the same source gives the same noise.
        Wave synthesise(const std::string& effects) const
        {
            call(engine::format("sox -R -r %d -n", Wave::RATE) + rawFormat(m_channels), {file("noise")}, effects);
            return Wave::fromBytes(readFile(file("noise")), m_channels);
        }

        void level(Wave& wave) const
        {
            const float loudest = wave.loudest(m_sound.loops ? MUSIC_STRETCH : EFFECT_STRETCH);
            if (loudest < NOISE_FLOOR)
                throw SourceError(m_sound.place, "'" + m_sound.name + "' is silent");
            const double wanted = factorOf((m_sound.loops ? MUSIC_LEVEL : EFFECT_LEVEL) + m_sound.level);
            // The smaller factor wins, so the peak stays under the ceiling even if the sound
            // remains quieter than wanted. For an effect with level 0, loudness 0.1 and peak 0.9,
            // the loudness asks for 1.58 but the ceiling allows 0.88.
            wave.amplify(static_cast<float>(std::min(wanted / loudest, factorOf(CEILING) / wave.peak())));
        }

        std::string encode(const Wave& wave) const
        {
            writeFile(file("whole"), wave.bytes());
            call("sox -R" + rawFormat(m_channels), {file("whole"), "-C", "2", file("whole.ogg")});
            return readFile(file("whole.ogg"));
        }

        // Held by reference, so the sound must outlive the recording.
        const Sound& m_sound;
        fs::path m_folder;
        int m_channels;
    };
}

std::vector<std::string> renderSounds(
    const std::vector<Sound>& sounds, const fs::path& instruments, Cache& cache, Problems& problems)
{
    std::vector<std::string> files;
    for (const Sound& sound : sounds)
        files.push_back(cache.find(keyOf(sound)).value_or(""));

    std::vector<std::optional<SourceError>> errors(sounds.size());
    // A copy from before the work, to tell new files from those that the cache already had.
    const std::vector<std::string> known = files;
    inParallel(sounds.size(), [&](size_t at) {
        try {
            if (files[at].empty())
                files[at] = Recording(sounds[at], cache.file("making-" + std::to_string(at))).make(instruments);
        } catch (const SourceError& error) {
            // Kept by index and reported after the parallel part, so that problems come in the
            // order of the sounds.
            errors[at] = error;
        }
    });
    for (size_t at = 0; at < sounds.size(); at++) {
        if (errors[at])
            problems.error(*errors[at]);
        else if (known[at].empty())
            cache.store(keyOf(sounds[at]), files[at]);
    }
    // A failed sound stays as an empty string, so that indexes still match those of the sounds.
    return files;
}

}
