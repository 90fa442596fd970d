#pragma once

#include <string>

#include "client/service/sounds/player/AssetSound.h"

// The three layers of what a music definition lets the player hear.

namespace brinvale {

class MusicDefinition;
struct AmbientData;

/// The track: it fades in, plays a few times, fades out, rests, and begins again.
class Music : public AssetSound {
public:
    Music(Ref<MusicDefinition> definition, double volume, bool isMuted);
    void init() override;

    /// Fades out for good, and then disposes of itself.
    void crossfade();

private:
    double volumeRatio() const override { return _volumeRatio; }
    void setVolumeRatio(double ratio);
    void fade(double ratio, double seconds, double delay, Callback<> onComplete);

    void start() override;
    void hold();
    void rest();
    void stop() override;

    const Ref<MusicDefinition> _definition;
    double _volumeRatio = 0;
};

/// Gulls and bells: one of them a few times in a row, then a gap, then the next.
class Ambients : public AssetSound {
public:
    // Seconds between two bursts.
    static constexpr int MIN_DELAY = 2;
    static constexpr int MAX_DELAY = 8;

    /// The definition has ambient sounds.
    Ambients(Ref<MusicDefinition> definition, double volume, bool isMuted);
    void init() override { beginBurst(); }

private:
    void beginBurst();
    void start() override;
    void onSoundComplete() override;

    const Ref<MusicDefinition> _definition;
    AmbientData* _current = nullptr;
    int _playsLeft = 0;
};

/// The sound beneath all others, which never stops.
class PersistentAmbient : public AssetSound {
public:
    PersistentAmbient(std::string contentName, double volume, bool isMuted);
    void init() override;

private:
    void start() override;

    const std::string _contentName;
};

}  // namespace brinvale
