#pragma once

#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class AssetHandle;
class Sound;
class SoundChannel;

/// What effects, music and ambient sounds share: one sound of the asset storage on one channel. When the sound can't be
/// had, it disposes of itself without a word.
class AssetSound : public ContextEventDispatcher {
public:
    /// 0 to 1.
    void setVolume(double volume);
    /// Falls silent, or starts anew.
    void setMute(bool muted);

protected:
    AssetSound(double volume, bool isMuted) : _volume(volume), _isMuted(isMuted) {}

    /// Takes this sound in place of the one before, and starts when it is there.
    void load(const Ref<AssetHandle>& handle);
    /// Called only while the sound is there and isn't muted.
    virtual void start() = 0;
    virtual void stop();
    /// The channel has played to its end.
    virtual void onSoundComplete() {}
    /// The part of the volume that is heard.
    virtual double volumeRatio() const { return 1; }

    void startIfHeard();
    /// From the beginning, on a new channel. Tells whether there was one.
    bool play(int loops);
    bool isPlaying() const { return _channel != nullptr; }
    void applyVolume();
    double seconds() const;

    void onDispose() override;

private:
    void onAsset();
    void stopChannel();
    void unload();

    double _volume;
    bool _isMuted;
    Ref<AssetHandle> _handle;
    Ref<Sound> _sound;
    Ref<SoundChannel> _channel;
};

}  // namespace brinvale
