/*
 * Measures and reshapes sound that is held as floats with the channels interleaved. The measuring
 * methods leave the samples alone; the others change them in place, so the order of calls matters:
 * a peak taken before `mix` says nothing about the result. Times in seconds go through
 * `samplesIn`, which keeps cuts on whole frames.
 */
#include "content/compiler/Wave.h"

#include <algorithm>
#include <cmath>

namespace content {

Wave Wave::fromBytes(std::string_view floats, int channels)
{
    // Bytes at the end that do not fill a whole float are dropped by the division, and the copy is
    // limited to the same size.
    Wave wave{channels, std::vector<float>(floats.size() / sizeof(float))};
    floats.copy(reinterpret_cast<char*>(wave.samples.data()), wave.bytes().size());
    return wave;
}

std::string_view Wave::bytes() const
{
    return {reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float)};
}

size_t Wave::samplesIn(double seconds) const
{
    // Rounds to frames before multiplying by the channels, so a cut never falls between left and
    // right: half a second of stereo is 22050 frames, or 44100 samples.
    return static_cast<size_t>(std::lround(seconds * RATE)) * channels;
}

float Wave::peak() const
{
    float most = 0;
    for (const float sample : samples)
        most = std::max(most, std::abs(sample));
    return most;
}

float Wave::strength(size_t first, size_t count) const
{
    double sum = 0;
    // The stretch stops at the end of the sound, yet the sum is divided by the full `count`, so a
    // short remainder weighs as if silence filled it up.
    for (size_t at = first, end = std::min(first + count, samples.size()); at < end; at++)
        sum += samples[at] * samples[at];
    return static_cast<float>(std::sqrt(sum / static_cast<double>(count)));
}

float Wave::loudest(double seconds) const
{
    const size_t count = samplesIn(seconds);
    float most = 0;
    // Stretches overlap by half, so that a loud spot across the border of two is still caught
    // nearly whole.
    for (size_t first = 0; first < samples.size(); first += count / 2)
        most = std::max(most, strength(first, count));
    return most;
}

size_t Wave::onset() const
{
    // In pure silence nothing exceeds 0, and the result is the number of samples.
    const float heard = peak() / 30;
    return std::ranges::find_if(samples, [&](float sample) { return std::abs(sample) > heard; }) - samples.begin();
}

void Wave::amplify(float factor)
{
    for (float& sample : samples)
        sample *= factor;
}

void Wave::mix(const Wave& other)
{
    samples.resize(std::max(samples.size(), other.samples.size()));
    for (size_t at = 0; at < other.samples.size(); at++)
        samples[at] += other.samples[at];
}

void Wave::dropLeadingSilence()
{
    static constexpr double RUN_UP = 0.002; // seconds; an attack that is cut off clicks

    // Rounds down to the first channel of a frame, or left and right would swap: in stereo, onset
    // 7 becomes 6. The run-up kept before it is 88 frames at most, less when the sound starts
    // sooner.
    const size_t first = onset() / channels * channels;
    samples.erase(samples.begin(), samples.begin() + (first - std::min(first, samplesIn(RUN_UP))));
}

void Wave::fadeOutAt(double seconds)
{
    // Cuts a longer sound and fills a shorter one with silence. The last quarter then falls
    // evenly, down to 0 at the very last sample.
    samples.resize(samplesIn(seconds));
    const size_t fade = samples.size() / 4;
    for (size_t left = 0; left < fade; left++)
        samples[samples.size() - 1 - left] *= static_cast<float>(left) / static_cast<float>(fade);
}

void Wave::wrapAt(double seconds)
{
    const size_t length = samplesIn(seconds);
    // With a length of 100, sample 250 is added to sample 50. Targets lie below `length` and
    // sources do not, so nothing is added twice.
    for (size_t at = length; at < samples.size(); at++)
        samples[at % length] += samples[at];
    samples.resize(length);
}

}
