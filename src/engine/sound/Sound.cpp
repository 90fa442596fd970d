/*
 * Plays sounds on two separate tracks: timers decide when a channel ends, while a source, if there
 * is an output, makes it heard. Short sounds are decoded once in the background and their buffer
 * is shared by all channels; channels that come too early wait for a signal. Long ones are decoded
 * piece by piece by each channel, fed by a repeating timer. Whatever way a channel ends, disposing
 * of it cancels its timers and lets go of its source.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/sound/SoundMixer.h"
#include "engine/sound/SoundOutput.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double LONGEST_KEPT_MS = 10'000;
// A stream is so far ahead that it outlasts a long turn of the loop.
constexpr int STREAM_PIECE_MS = 500, STREAM_PIECES = 8;

}  // namespace

Sound::Sound(Bytes mp3, std::string name)
    : _name(std::move(name)),
      _file(std::make_shared<const Bytes>(std::move(mp3))),
      _format(readMp3Format(*_file, _name)) {}

Ref<SoundChannel> Sound::play(double position, int loops) {
    position = std::max(position, 0.0);
    // Written this way round so that a NaN position also gives no channel.
    if (!(position < length())) return nullptr;
    const auto channel = make<SoundChannel>(refOf(this), position, std::max(loops, 0));
    SoundMixer::instance().keep(channel);
    return channel;
}

const std::shared_ptr<SoundBuffer>& Sound::buffer() {
    // Without an output nothing is decoded, and a later call tries again. _isDecoding is never
    // reset, so a file is decoded at most once, even if that fails.
    if (!_buffer && !_isDecoding && SoundMixer::instance().output()) decode();
    return _buffer;
}

void Sound::decode() {
    _isDecoding = true;
    platform()
        .background()
        .run([file = _file, name = _name] { return decodeMp3(*file, name); })
        .then(on(this, "decoded",
                 [this](const std::vector<std::int16_t>& samples) {
                     // Set before the signal goes out, because hear() fetches the buffer from the
                     // sound.
                     _buffer = std::make_shared<SoundBuffer>(SoundMixer::instance().output(), samples, _format.rate);
                     _onDecoded.dispatch();
                     _onDecoded.removeAll();
                 }))
        .failed(on(this, "failed", [](const Error& error) { log.warn(error.message()); }));
}

SoundChannel::SoundChannel(Ref<Sound> sound, double position, int loops)
    : _sound(std::move(sound)), _position(position), _loops(loops) {}

SoundChannel::~SoundChannel() = default;

void SoundChannel::init() {
    if (_loops < Sound::ENDLESS) {
        // A sound of 2000 ms with 2 loops, begun at 500, ends after 2000 * 3 - 500 = 5500 ms. Its
        // last round starts at 3500, so the middle lies at 4500. An endless one gets neither
        // timer.
        const double end = _sound->length() * (_loops + 1.0) - _position;
        _end = platform().timers().after(std::llround(std::ceil(end)), on<&SoundChannel::complete>(this));
        // In the middle of the last round, so that it doesn't matter how far behind the sound card is.
        const double middle = end - _sound->length() / 2;
        if (_loops > 0)
            _lastRound = platform().timers().after(std::llround(middle), on<&SoundChannel::beginLastRound>(this));
    }
    if (_sound->length() > LONGEST_KEPT_MS)
        stream();
    else if (_sound->buffer())
        hear();
    else
        _sound->_onDecoded.add(on<&SoundChannel::hear>(this));
}

void SoundChannel::hear() {
    // One that had to be decoded first is heard from its start all the same, a little late.
    _source = std::make_unique<SoundSource>(_sound->buffer(), _position / 1000, _loops > 0, _volume);
}

void SoundChannel::stream() {
    const auto& output = SoundMixer::instance().output();
    if (!output) return;
    _stream = std::make_unique<Mp3Stream>(_sound->_file, _sound->name(), _position / 1000, _loops);
    _source = std::make_unique<SoundSource>(output, _volume);
    _feeding = platform().timers().every(STREAM_PIECE_MS, on<&SoundChannel::feed>(this));
    // Fills the queue at once instead of waiting for the timer's first turn.
    feed();
}

// Tops the queue up to 8 pieces of half a second, 22050 samples each at a rate of 44100. An empty
// piece means that the last round is over.
void SoundChannel::feed() {
    const int rate = _sound->_format.rate;
    while (_source && _source->piecesLeft() < STREAM_PIECES) {
        const auto samples = _stream->next(rate * STREAM_PIECE_MS / 1000);
        if (samples.empty()) return;
        _source->append(std::make_shared<SoundBuffer>(SoundMixer::instance().output(), samples, rate));
    }
}

void SoundChannel::setVolume(double volume) {
    // Kept even without a source, so that one made later starts with this volume.
    _volume = std::clamp(volume, 0.0, 1.0);
    if (_source) _source->setVolume(_volume);
}

void SoundChannel::beginLastRound() {
    if (_source) _source->setLooping(false);
}

void SoundChannel::complete() {
    // Given away before dispose(), which would destroy the source and cut off what the sound card
    // hasn't played yet.
    if (_source) SoundMixer::instance().letRunOut(std::move(_source));
    // Must come before dispose(), which removes the listeners.
    onComplete.dispatch();
    dispose();
}

void SoundChannel::onDispose() {
    // Cancelled before the sound is let go, since feed() would look into it. Ids that are still 0
    // stand for timers that were never started.
    for (const TimerId timer : {_end, _lastRound, _feeding}) platform().timers().cancel(timer);
    _source = nullptr;
    _stream = nullptr;
    _sound = nullptr;
    onComplete.removeAll();
}

}  // namespace brinvale
