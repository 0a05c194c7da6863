#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// Sound in memory: samples from -1 to 1, the channels in turn.
struct Wave {
    static constexpr int RATE = 44100; // the mixer's own, so that the game converts nothing

    int channels = 1;
    std::vector<float> samples;

    static Wave fromBytes(std::string_view floats, int channels);
    std::string_view bytes() const;

    size_t samplesIn(double seconds) const;
    float peak() const;
    // Root mean square of a stretch of samples, and of the loudest stretch of that many seconds.
    float strength(size_t first, size_t count) const;
    float loudest(double seconds) const;
    size_t onset() const; // the first sample that is heard beside the peak

    void amplify(float factor);
    void mix(const Wave& other);
    void dropLeadingSilence();
    void fadeOutAt(double seconds);
    void wrapAt(double seconds); // what comes later is laid over the beginning
};

}
