/*
 * Runs one-shot effects, each in an object that lives until its sound ends or fails. FxPlayer
 * holds them in a list and lets one go when its DISPOSED event arrives.
 */
#include "client/service/sounds/player/FxPlayer.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/service/asset_storage/AssetStorage.h"

namespace brinvale {

FxSound::FxSound(std::string_view contentName, double volume, int repeatCount)
    : AssetSound(volume, false), _contentName(contentName), _repeatCount(repeatCount) {}

void FxSound::init() { load(context().assetStorage().getFxSound(_contentName)); }

void FxSound::start() {
    // Without a channel no completion would ever come, so the effect ends here.
    if (!play(_repeatCount)) dispose();
}

void FxSound::onDispose() {
    AssetSound::onDispose();
    dispatch(FxSoundEvent::DISPOSED);
}

void FxPlayer::play(std::string_view contentName, bool isSingletonSound, int repeatCount) {
    if (isSingletonSound && isPlaying(contentName)) return;
    const auto fx = make<FxSound>(contentName, _volume * _masterVolume, repeatCount);
    // A sound that failed at once has already sent its event. Kept in the list, it would never be
    // removed and would block singletons of its name.
    if (fx->isDisposed()) return;
    fx->addEventListener(FxSoundEvent::DISPOSED, on<&FxPlayer::onEnded>(this));
    _fx.push_back(fx);
}

bool FxPlayer::isPlaying(std::string_view contentName) const {
    return std::ranges::find(_fx, contentName, &FxSound::contentName) != _fx.end();
}

void FxPlayer::onEnded(const Event& event) {
    std::erase_if(_fx, [&](const Ref<FxSound>& fx) { return fx.get() == event.target; });
}

void FxPlayer::mute(bool muted) {
    if (!muted) return;
    // Each dispose() leads to onEnded(), which erases from _fx; the loop therefore walks over a
    // list that was taken out first.
    for (const auto& fx : std::exchange(_fx, {})) fx->dispose();
}

void FxPlayer::setVolume(double volume) {
    _volume = volume;
    for (const auto& fx : _fx) fx->setVolume(_volume * _masterVolume);
}

void FxPlayer::setMasterVolume(double volume) {
    _masterVolume = volume;
    setVolume(_volume);
}

}  // namespace brinvale
