/*
 * Keeps the current track, the tracks fading out and the ambient sounds, and passes volumes and
 * muting to the current ones. What each of them hears is its own volume times the master volume.
 */
#include "client/service/sounds/player/MusicPlayer.h"

#include "client/game/definition/MusicDefinition.h"
#include "client/service/sounds/player/Theme.h"

namespace brinvale {

void MusicPlayer::playMusic(const Ref<MusicDefinition>& definition, bool mute) {
    // Faded tracks dispose of themselves but stay in the list until the next change of music.
    std::erase_if(_fading, std::mem_fn(&Object::isDisposed));
    if (_music) {
        _music->crossfade();
        // The reference keeps the old track alive through its fade; without it the track would
        // break off.
        _fading.push_back(_music);
    }
    _music = make<Music>(definition, _musicVolume * _masterVolume, mute);
}

void MusicPlayer::playAmbient(const Ref<MusicDefinition>& definition, bool mute) {
    _ambients.clear();
    const double volume = _fxVolume * _masterVolume;
    // Ambients draws an index from 0 to the size less 1, so it must not be made for an empty list.
    if (!definition->ambients().empty()) _ambients.push_back(make<Ambients>(definition, volume, mute));
    if (const std::string& name = definition->persistentAmbient(); !name.empty())
        _ambients.push_back(make<PersistentAmbient>(name, volume, mute));
}

void MusicPlayer::muteMusic(bool muted) {
    if (_music) _music->setMute(muted);
}

void MusicPlayer::muteAmbient(bool muted) {
    for (const auto& ambient : _ambients) ambient->setMute(muted);
}

void MusicPlayer::setMusicVolume(double volume) {
    _musicVolume = volume;
    if (_music) _music->setVolume(volume * _masterVolume);
}

void MusicPlayer::setFxVolume(double volume) {
    _fxVolume = volume;
    for (const auto& ambient : _ambients) ambient->setVolume(volume * _masterVolume);
}

void MusicPlayer::setMasterVolume(double volume) {
    _masterVolume = volume;
    // Setting the stored volumes again multiplies them by the new master volume.
    setFxVolume(_fxVolume);
    setMusicVolume(_musicVolume);
}

void MusicPlayer::stop() {
    _music = nullptr;
    _fading.clear();
    _ambients.clear();
}

}  // namespace brinvale
