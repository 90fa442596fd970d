/*
 * Loads the player's settings from the login reply and routes changes through change(), which
 * ignores equal values, marks the model for saving and dispatches the event, if one is given.
 * Pausing stands apart from this, since it is a passing state and not a setting.
 */
#include "client/model/settings/GameSettingsModel.h"

#include "client/model/Reply.h"

namespace brinvale {

namespace {

constexpr std::int32_t AUDIBLE_VOLUME = 50;

bool isOn(const XmlNode& settings, std::string_view name) { return settings.textOf(name) == "1"; }

}  // namespace

// A switch is on only for the text "1". Scales arrive in thousandths: 1250 becomes 1.25.
GameSettingsModel::GameSettingsModel(const XmlNode& settings)
    : _fx(isOn(settings, "fx")),
      _music(isOn(settings, "music")),
      _fxVolume(reply::integer(settings, "fxVolume")),
      _musicVolume(reply::integer(settings, "musicVolume")),
      _cityScale(reply::real(settings, "scale") / 1000),
      _mapScale(reply::real(settings, "mapScale") / 1000),
      _antialias(reply::integer(settings, "antialias")),
      _clouds(isOn(settings, "clouds")),
      _gemConfirmation(isOn(settings, "gemConfirmation")),
      _fastShips(isOn(settings, "fastShips")),
      _snow(isOn(settings, "snow")),
      _snowflake(isOn(settings, "snowflake")) {}

// Raises a volume of 0 to 50 first, so that listeners to the toggle already find an audible one.
void GameSettingsModel::setFxOn(bool on) {
    if (on && !_fx && _fxVolume == 0) setFxVolume(AUDIBLE_VOLUME);
    change(_fx, on, GameSettingsModelEvent::FX_TOGGLE);
}

void GameSettingsModel::setMusicOn(bool on) {
    if (on && !_music && _musicVolume == 0) setMusicVolume(AUDIBLE_VOLUME);
    change(_music, on, GameSettingsModelEvent::MUSIC_TOGGLE);
}

void GameSettingsModel::setFxVolume(std::int32_t volume) {
    change(_fxVolume, volume, GameSettingsModelEvent::FX_VOLUME_CHANGED);
}

void GameSettingsModel::setMusicVolume(std::int32_t volume) {
    change(_musicVolume, volume, GameSettingsModelEvent::MUSIC_VOLUME_CHANGED);
}

// Bypasses change(), so nothing is marked for saving.
void GameSettingsModel::setPaused(bool paused) {
    _paused = paused;
    dispatch(GameSettingsModelEvent::MUSIC_AND_FX_TOGGLED);
}

}  // namespace brinvale
