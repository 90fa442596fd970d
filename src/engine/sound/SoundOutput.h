#pragma once

#include <AL/al.h>
#include <AL/alc.h>

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

namespace brinvale {

/// The sound card, or memory in its place, as OpenAL sees it.
class SoundOutput {
public:
    /// None when there is no sound card.
    static std::shared_ptr<SoundOutput> card();
    static std::shared_ptr<SoundOutput> memory(int rate);

    SoundOutput(ALCdevice* device, const ALCint* attributes);
    ~SoundOutput();
    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    /// Directs the following OpenAL calls here.
    void enter() const;
    /// A card that plays nothing but silence still keeps a thread busy; a resting one doesn't.
    void setResting(bool rests);
    std::vector<float> render(int frames);

private:
    ALCdevice* _device;
    ALCcontext* _context;
};

/// Decoded samples where OpenAL plays them.
class SoundBuffer {
public:
    SoundBuffer(std::shared_ptr<SoundOutput> output, const std::vector<std::int16_t>& samples, int rate);
    ~SoundBuffer();
    SoundBuffer(const SoundBuffer&) = delete;
    SoundBuffer& operator=(const SoundBuffer&) = delete;

    const std::shared_ptr<SoundOutput>& output() const { return _output; }
    ALuint id() const { return _id; }

private:
    std::shared_ptr<SoundOutput> _output;
    ALuint _id = 0;
};

/// One playing of a buffer, or of pieces that follow each other. It falls silent when it goes.
class SoundSource {
public:
    SoundSource(std::shared_ptr<SoundBuffer> buffer, double seconds, bool loops, double volume);
    SoundSource(std::shared_ptr<SoundOutput> output, double volume);
    ~SoundSource();
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;

    /// Plays it after the others; at once, when those have run out.
    void append(std::shared_ptr<SoundBuffer> piece);
    /// Lets go of the pieces that have been played, and counts the others.
    int piecesLeft();

    void setLooping(bool loops);
    void setVolume(double volume);
    bool isPlaying() const;

private:
    std::shared_ptr<SoundOutput> _output;
    std::deque<std::shared_ptr<SoundBuffer>> _buffers;
    ALuint _id = 0;  // none, and silent, while there are more than OpenAL can mix
};

}  // namespace brinvale
