/*
 * Takes a sound from its asset handle to a playing channel. load() observes the handle, onAsset()
 * keeps the sound or disposes of the object, and startIfHeard() calls the subclass's start(),
 * which in turn calls play().
 */
#include "client/service/sounds/player/AssetSound.h"

#include "client/service/asset_storage/AssetHandle.h"
#include "engine/sound/Sound.h"

namespace brinvale {

void AssetSound::load(const Ref<AssetHandle>& handle) {
    unload();
    _handle = handle;
    handle->addObserver(this, on<&AssetSound::onAsset>(this), on<&AssetSound::onAsset>(this));
}

void AssetSound::unload() {
    if (_handle) std::exchange(_handle, nullptr)->removeObserver(this);
    _sound = nullptr;
}

void AssetSound::onAsset() {
    _sound = _handle->asset<Sound>();
    // Both outcomes of the handle end here; a missing sound is what tells failure.
    _sound ? startIfHeard() : dispose();
}

void AssetSound::startIfHeard() {
    if (_sound && !_isMuted) start();
}

bool AssetSound::play(int loops) {
    stopChannel();
    _channel = _sound->play(0, loops);
    if (!_channel) return false;
    applyVolume();
    _channel->onComplete.add(on<&AssetSound::onSoundComplete>(this));
    return true;
}

void AssetSound::stop() { stopChannel(); }

void AssetSound::stopChannel() {
    if (_channel) std::exchange(_channel, nullptr)->stop();
}

void AssetSound::setMute(bool muted) {
    if (muted == _isMuted || isDisposed()) return;
    _isMuted = muted;
    stop();
    // While the asset is still loading this does nothing, and onAsset() starts the sound later.
    startIfHeard();
}

void AssetSound::setVolume(double volume) {
    _volume = volume;
    applyVolume();
}

void AssetSound::applyVolume() {
    // A volume of 0.8 at a ratio of 0.5 is heard at 0.4.
    if (_channel) _channel->setVolume(volumeRatio() * _volume);
}

// The length is in milliseconds. The sound must have been loaded.
double AssetSound::seconds() const { return _sound->length() / 1000; }

void AssetSound::onDispose() {
    stopChannel();
    unload();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
