/*
 * Wraps OpenAL's devices, buffers and sources in owners that free them. OpenAL works on one
 * current context, so methods that use buffers or sources first call enter() on their output.
 * Buffers and sources share ownership of the output, and a source shares ownership of its buffers,
 * so nothing is freed while something still plays from it. A source that OpenAL refuses has the id
 * 0, and its methods then skip the OpenAL calls.
 */
#define AL_ALEXT_PROTOTYPES
#include "engine/sound/SoundOutput.h"

#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include "base/Log.h"

namespace brinvale {

namespace {
constexpr ALCint MOST_SOURCES = 1024;

/// Keeps the standard error output quiet while it lives: the system's sound libraries complain there at length about
/// every card that they don't find.
class Hush {
public:
    // Duplicates the descriptor so that the destructor can put it back. If that fails, the error
    // output is left alone, since it couldn't be restored.
    Hush() : _output(::fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 0)) {
        const int nowhere = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
        if (_output >= 0 && nowhere >= 0) ::dup2(nowhere, STDERR_FILENO);
        // After dup2() the error output has its own reference to /dev/null, so this one can go.
        if (nowhere >= 0) ::close(nowhere);
    }
    ~Hush() {
        if (_output < 0) return;
        ::dup2(_output, STDERR_FILENO);
        ::close(_output);
    }
    // A copy would restore and close the same descriptor twice.
    Hush(const Hush&) = delete;
    Hush& operator=(const Hush&) = delete;

private:
    const int _output;
};

ALCdevice* openCard() {
    const Hush hush;
    return alcOpenDevice(nullptr);
}

}  // namespace

SoundOutput::SoundOutput(ALCdevice* device, const ALCint* attributes)
    : _device(device), _context(alcCreateContext(device, attributes)) {}

SoundOutput::~SoundOutput() {
    // A context can't be destroyed while it is current, and a device can't be closed while it
    // still has a context; hence the order of these three steps.
    if (alcGetCurrentContext() == _context) alcMakeContextCurrent(nullptr);
    if (_context) alcDestroyContext(_context);
    alcCloseDevice(_device);
}

std::shared_ptr<SoundOutput> SoundOutput::card() {
    ALCdevice* const device = openCard();
    if (!device) {
        log.info("There is no sound card; the game is silent");
        return nullptr;
    }
    // Pairs of name and value, ended by 0. The number of sources is a request to OpenAL, not a
    // promise.
    const ALCint attributes[] = {ALC_MONO_SOURCES, MOST_SOURCES, 0};
    return std::make_shared<SoundOutput>(device, attributes);
}

std::shared_ptr<SoundOutput> SoundOutput::memory(int rate) {
    // render() relies on this format: two channels of floats.
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,           ALC_FREQUENCY,   rate,
                                 ALC_MONO_SOURCES,         MOST_SOURCES,    0};
    return std::make_shared<SoundOutput>(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

void SoundOutput::enter() const {
    // The current context is shared by the whole process, so another output may have taken it
    // since the last call.
    if (alcGetCurrentContext() != _context) alcMakeContextCurrent(_context);
}

void SoundOutput::setResting(bool rests) { rests ? alcDevicePauseSOFT(_device) : alcDeviceResumeSOFT(_device); }

std::vector<float> SoundOutput::render(int frames) {
    // One frame is a left and a right sample, so 441 frames need 882 floats.
    std::vector<float> samples(static_cast<std::size_t>(frames) * 2);
    alcRenderSamplesSOFT(_device, samples.data(), frames);
    return samples;
}

SoundBuffer::SoundBuffer(std::shared_ptr<SoundOutput> output, const std::vector<std::int16_t>& samples, int rate)
    : _output(std::move(output)) {
    _output->enter();
    alGenBuffers(1, &_id);
    // OpenAL wants the size in bytes: one second at 44,100 Hz is 88,200 samples, or 176,400 bytes.
    alBufferData(_id, AL_FORMAT_STEREO16, samples.data(), static_cast<ALsizei>(samples.size() * sizeof samples[0]),
                 rate);
}

SoundBuffer::~SoundBuffer() {
    _output->enter();
    alDeleteBuffers(1, &_id);
}

SoundSource::SoundSource(std::shared_ptr<SoundOutput> output, double volume) : _output(std::move(output)) {
    _output->enter();
    // Clears any older error, so that the check below speaks only of alGenSources().
    alGetError();
    alGenSources(1, &_id);
    if (alGetError() != AL_NO_ERROR) {
        _id = 0;
        return;
    }
    // Sends left and right straight to their speakers, without virtual placement in space.
    alSourcei(_id, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    setVolume(volume);
}

SoundSource::SoundSource(std::shared_ptr<SoundBuffer> buffer, double seconds, bool loops, double volume)
    : SoundSource(buffer->output(), volume) {
    if (!_id) return;
    alSourcei(_id, AL_BUFFER, static_cast<ALint>(buffer->id()));
    // OpenAL refuses to delete a buffer that a source still uses, so the source has to hold it.
    _buffers.push_back(std::move(buffer));
    alSourcef(_id, AL_SEC_OFFSET, static_cast<float>(seconds));
    setLooping(loops);
    alSourcePlay(_id);
}

void SoundSource::append(std::shared_ptr<SoundBuffer> piece) {
    piecesLeft();  // a source that has stopped would play the old ones again
    const ALuint id = _buffers.emplace_back(std::move(piece))->id();
    if (!_id) return;
    alSourceQueueBuffers(_id, 1, &id);
    if (!isPlaying()) alSourcePlay(_id);
}

int SoundSource::piecesLeft() {
    _output->enter();
    ALint played = 0;
    if (_id) alGetSourcei(_id, AL_BUFFERS_PROCESSED, &played);
    for (ALuint id = 0; played > 0; --played) {
        // The piece leaves OpenAL's queue before the deque lets go of it, as that may delete the
        // buffer. Both are in order of playing: with five pieces held and two played, the front
        // two go and 3 is returned.
        alSourceUnqueueBuffers(_id, 1, &id);
        _buffers.pop_front();
    }
    return static_cast<int>(_buffers.size());
}

SoundSource::~SoundSource() {
    _output->enter();
    // The source goes before its buffers, because members are destroyed only after this body.
    if (_id) alDeleteSources(1, &_id);
}

void SoundSource::setLooping(bool loops) {
    _output->enter();
    if (_id) alSourcei(_id, AL_LOOPING, loops);
}

void SoundSource::setVolume(double volume) {
    _output->enter();
    if (_id) alSourcef(_id, AL_GAIN, static_cast<float>(volume));
}

bool SoundSource::isPlaying() const {
    if (!_id) return false;
    _output->enter();
    ALint state = 0;
    alGetSourcei(_id, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

}  // namespace brinvale
