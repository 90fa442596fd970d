#pragma once

#include <limits>
#include <memory>
#include <string>

#include "base/Signal.h"
#include "engine/sound/Mp3.h"
#include "platform/Timers.h"

namespace brinvale {

class SoundBuffer;
class SoundChannel;
class SoundSource;

/// A sound, ready to be played any number of times at once. A short one is decoded once and kept. A long one is
/// decoded while it plays: a minute of music would take ten megabytes.
class Sound : public Object {
public:
    /// Takes an MP3 file. An Error names it when it can't be read.
    Sound(Bytes mp3, std::string name);

    const std::string& name() const { return _name; }
    /// In milliseconds.
    double length() const { return _format.seconds() * 1000; }

    static constexpr int ENDLESS = std::numeric_limits<int>::max();
    /// Begins at that many milliseconds and, after the end, comes again from the start as often as `loops` says. It
    /// plays on when nobody holds the channel. None when there is nothing left to play at that position.
    Ref<SoundChannel> play(double position = 0, int loops = 0);

private:
    friend class SoundChannel;

    /// The samples, if there is somewhere to hear them; until they are decoded, none.
    const std::shared_ptr<SoundBuffer>& buffer();
    void decode();

    std::string _name;
    std::shared_ptr<const Bytes> _file;
    Mp3Format _format;
    std::shared_ptr<SoundBuffer> _buffer;
    bool _isDecoding = false;
    UISignal0 _onDecoded;
};

/// One playing of a sound. It keeps the game's time, so it ends when it should even where nothing is heard.
class SoundChannel : public Object {
public:
    SoundChannel(Ref<Sound> sound, double position, int loops);
    ~SoundChannel() override;
    void init() override;

    /// 0 to 1.
    double volume() const { return _volume; }
    void setVolume(double volume);

    void stop() { dispose(); }

    /// The sound has played to its end; it isn't told of one that was stopped.
    UISignal0 onComplete;

protected:
    void onDispose() override;

private:
    void hear();
    void stream();
    void feed();
    void beginLastRound();
    void complete();

    Ref<Sound> _sound;
    const double _position;
    const int _loops;
    TimerId _end = 0, _lastRound = 0, _feeding = 0;
    double _volume = 1;
    std::unique_ptr<SoundSource> _source;  // while it is heard
    std::unique_ptr<Mp3Stream> _stream;    // of a long sound
};

}  // namespace brinvale
