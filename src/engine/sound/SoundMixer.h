#pragma once

#include <memory>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class SoundChannel;
class SoundOutput;
class SoundSource;

/// Brings all that plays to the sound card. Where there is none, and under the stepped clock, everything works and
/// nothing is heard. The card rests while the window is minimised.
class SoundMixer {
public:
    static SoundMixer& instance();

    SoundMixer();
    ~SoundMixer();
    SoundMixer(const SoundMixer&) = delete;
    SoundMixer& operator=(const SoundMixer&) = delete;

    /// Of everything: 0 to 1.
    double volume() const { return _volume; }
    void setVolume(double volume);

    /// Mixes into memory from now on, for tests. It has to be said before anything plays.
    void recordInMemory();
    /// The next milliseconds of the mix at RATE, left and right in turn.
    std::vector<float> record(int milliseconds);
    static constexpr int RATE = 44'100;

private:
    friend class Sound;
    friend class SoundChannel;

    const std::shared_ptr<SoundOutput>& output() const { return _output; }
    /// Holds the channel until it has ended.
    void keep(const Ref<SoundChannel>& channel);
    /// Lets the card play what it is behind by.
    void letRunOut(std::unique_ptr<SoundSource> source);

    std::shared_ptr<SoundOutput> _output;
    std::vector<Ref<SoundChannel>> _channels;
    std::vector<std::unique_ptr<SoundSource>> _runningOut;
    double _volume = 1;
};

}  // namespace brinvale
