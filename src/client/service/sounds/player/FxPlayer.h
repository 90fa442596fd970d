#pragma once

#include <string>
#include <vector>

#include "client/service/sounds/player/AssetSound.h"

namespace brinvale {

namespace FxSoundEvent {
inline constexpr std::string_view DISPOSED = "FxSoundEvent.DISPOSED";
}  // namespace FxSoundEvent

/// One effect: it waits for its sound, plays it and disposes of itself.
class FxSound : public AssetSound {
public:
    FxSound(std::string_view contentName, double volume, int repeatCount);
    void init() override;

    const std::string& contentName() const { return _contentName; }

private:
    void start() override;
    void onSoundComplete() override { dispose(); }
    void onDispose() override;

    const std::string _contentName;
    const int _repeatCount;
};

/// Plays any number of effects at once.
class FxPlayer : public Object {
public:
    FxPlayer(double volume, double masterVolume) : _volume(volume), _masterVolume(masterVolume) {}

    void play(std::string_view contentName, bool isSingletonSound, int repeatCount = 0);
    /// Muting ends all effects; none comes back afterwards.
    void mute(bool muted);
    void setVolume(double volume);
    void setMasterVolume(double volume);
    bool isPlaying(std::string_view contentName) const;

protected:
    void onDispose() override { mute(true); }

private:
    void onEnded(const Event& event);

    std::vector<Ref<FxSound>> _fx;  // loading or playing
    double _volume, _masterVolume;
};

}  // namespace brinvale
