/*
 * Connects the game settings to the two players, one for effects and one for music with its
 * ambient sounds. Requests go through the service, which looks at the switches and hands them on;
 * changes of the settings arrive as events and are passed to the players that are already running.
 * init() has to come first, because it creates the players and the settings reference that the
 * other methods use. After disposal these are null, which is why the public methods check before
 * they touch them.
 */
#include "client/service/sounds/SoundService.h"

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MusicDefinition.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/sounds/player/FxPlayer.h"
#include "client/service/sounds/player/MusicPlayer.h"
#include "engine/sound/SoundMixer.h"

namespace brinvale {

void playFx(std::string_view soundName, bool isSingletonSound) {
    if (!GameContext::exists()) return;
    if (auto* service = context().find<SoundService>()) service->playFx(soundName, isSingletonSound);
}

void SoundService::init() {
    _settings = refOf(&context().gameSettings());
    _fxPlayer = make<FxPlayer>(_settings->fxVolumeValue(), 0);
    _musicPlayer = make<MusicPlayer>(_settings->musicVolumeValue(), _settings->fxVolumeValue(), 0);
    // Comes after both players are made, since setVolume() uses both. On builds with the mixer it
    // is this call that silences the mixer and lifts the players from 0 to 1.
    setVolume(0);

    using namespace GameSettingsModelEvent;
    _settings->addEventListener(FX_TOGGLE, on<&SoundService::onFxToggle>(this));
    _settings->addEventListener(MUSIC_TOGGLE, on<&SoundService::onMusicToggle>(this));
    // The combined event has no handler of its own; it runs both single ones, which read the
    // current switches.
    _settings->addEventListener(MUSIC_AND_FX_TOGGLED, on<&SoundService::onFxToggle>(this));
    _settings->addEventListener(MUSIC_AND_FX_TOGGLED, on<&SoundService::onMusicToggle>(this));
    _settings->addEventListener(FX_VOLUME_CHANGED, on<&SoundService::onFxVolume>(this));
    _settings->addEventListener(MUSIC_VOLUME_CHANGED, on<&SoundService::onMusicVolume>(this));
}

void SoundService::playFx(std::string_view soundName, bool isSingletonSound) {
    // An effect asked for while effects are off is lost, not kept for later.
    if (isDisposed() || !_settings->fxOn() || soundName.empty()) return;
    _fxPlayer->play(soundName, isSingletonSound);
}

bool SoundService::isPlayingFx(std::string_view soundName) const {
    return _fxPlayer && _fxPlayer->isPlaying(soundName);
}

void SoundService::playMusic(std::string_view defId) {
    if (isDisposed()) return;
    const auto definition = context().definitions().getDefinition<MusicDefinition>(ObjectType::MUSIC, defId);
    // An unknown id leaves the music before playing.
    if (!definition) return;
    // Created even when music is off, only muted, so that switching it on later has something to
    // start.
    _musicPlayer->playMusic(definition, !_settings->musicOn());
    _musicPlayer->playAmbient(definition, !_settings->musicOn());
}

void SoundService::setVolume(double value) {
    if (isDisposed()) return;
    // The builds for these two stores leave the mixer alone.
    const bool usesMixer = !appConfig().AMAZON && !appConfig().GOOGLE_PLAY;
    // The volume is applied in one place only. For 0.5 the players get 1 and the mixer 0.5, or the
    // players get 0.5 and the mixer isn't touched; applying it in both would give 0.25.
    _musicPlayer->setMasterVolume(usesMixer ? 1 : value);
    _fxPlayer->setMasterVolume(usesMixer ? 1 : value);
    if (usesMixer) SoundMixer::instance().setVolume(value);
}

void SoundService::onFxToggle() { _fxPlayer->mute(!_settings->fxOn()); }

void SoundService::onMusicToggle() {
    _musicPlayer->muteMusic(!_settings->musicOn());
    _musicPlayer->muteAmbient(!_settings->musicOn());
}

void SoundService::onFxVolume() { _fxPlayer->setVolume(_settings->fxVolumeValue()); }

void SoundService::onMusicVolume() {
    _musicPlayer->setMusicVolume(_settings->musicVolumeValue());
    _musicPlayer->setFxVolume(_settings->musicVolumeValue());
}

void SoundService::onDispose() {
    // The players fall silent as they go.
    _fxPlayer = nullptr;
    _musicPlayer = nullptr;
    _settings = nullptr;
}

}  // namespace brinvale
