#pragma once

#include <cstdint>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class XmlNode;

/// What the settings model tells. The texts are older than the model's name.
namespace GameSettingsModelEvent {
inline constexpr std::string_view FX_TOGGLE = "GameSettingsServiceEvent.FX_TOGGLE";
inline constexpr std::string_view MUSIC_TOGGLE = "GameSettingsServiceEvent.MUSIC_TOGGLE";
inline constexpr std::string_view GEMS_CONFIRMATION_TOGGLE = "GameSettingsServiceEvent.GEMS_CONFIRMATION_TOGGLE";
inline constexpr std::string_view FX_VOLUME_CHANGED = "GameSettingsServiceEvent.FX_VOLUME_CHANGED";
inline constexpr std::string_view MUSIC_VOLUME_CHANGED = "GameSettingsServiceEvent.MUSIC_VOLUME_CHANGED";
inline constexpr std::string_view ANTIALIAS_CHANGED = "GameSettingsServiceEvent.ANTIALIAS_CHANGED";
inline constexpr std::string_view SNOW_CHANGED = "GameSettingsServiceEvent.SNOW_CHANGED";
/// Music and effects fell silent, or came back, because the game went to the background or returned.
inline constexpr std::string_view MUSIC_AND_FX_TOGGLED = "GameSettingsServiceEvent.MUSIC_AND_FX_TOGGLED";
}  // namespace GameSettingsModelEvent

/// The player's settings, which the server keeps with the account. A change marks the model as changed; the
/// communication stack then saves all of them.
class GameSettingsModel : public ContextEventDispatcher {
public:
    /// Reads the "settings" element of the game login reply.
    explicit GameSettingsModel(const XmlNode& settings);

    /// Silent while the game is in the background, whatever the player's switches say.
    bool fxOn() const { return _fx && !_paused; }
    bool musicOn() const { return _music && !_paused; }
    void setFxOn(bool on);
    void setMusicOn(bool on);
    /// The switches as the player set them, for saving.
    bool fxSwitch() const { return _fx; }
    bool musicSwitch() const { return _music; }

    /// 0 to 100
    std::int32_t fxVolume() const { return _fxVolume; }
    std::int32_t musicVolume() const { return _musicVolume; }
    void setFxVolume(std::int32_t volume);
    void setMusicVolume(std::int32_t volume);
    /// The same from 0 to 1
    double fxVolumeValue() const { return _fxVolume / 100.0; }
    double musicVolumeValue() const { return _musicVolume / 100.0; }

    void pauseMusicAndFx() { setPaused(true); }
    void unpauseMusicAndFx() { setPaused(false); }

    /// The zoom of the two screens, at a device scale of 1.
    double cityScale() const { return _cityScale; }
    double mapScale() const { return _mapScale; }
    void setCityScale(double scale) { change(_cityScale, scale); }
    void setMapScale(double scale) { change(_mapScale, scale); }

    std::int32_t antialias() const { return _antialias; }
    void setAntialias(std::int32_t level) { change(_antialias, level, GameSettingsModelEvent::ANTIALIAS_CHANGED); }
    bool clouds() const { return _clouds; }
    void setClouds(bool on) { change(_clouds, on); }
    bool gemConfirmation() const { return _gemConfirmation; }
    void setGemConfirmation(bool on) { change(_gemConfirmation, on, GameSettingsModelEvent::GEMS_CONFIRMATION_TOGGLE); }
    bool fastShips() const { return _fastShips; }
    void setFastShips(bool on) { change(_fastShips, on); }
    bool snow() const { return _snow; }
    void setSnow(bool on) { change(_snow, on, GameSettingsModelEvent::SNOW_CHANGED); }

    /// Whether this season has snow at all.
    bool snowflake() const { return _snowflake; }

    /// A setting has changed since they were last saved.
    bool changed() const { return _changed; }
    void setChanged(bool changed) { _changed = changed; }

    // The tester's map editor; never saved.
    bool mapEditor = false;
    bool fogEdit = false;
    bool fogVisible = true;
    bool locationRemove = false;

private:
    template <class T>
    void change(T& setting, T value, std::string_view event = {}) {
        if (setting == value) return;
        setting = value;
        _changed = true;
        if (!event.empty()) dispatch(event);
    }
    void setPaused(bool paused);

    bool _fx, _music;
    std::int32_t _fxVolume, _musicVolume;
    double _cityScale, _mapScale;
    std::int32_t _antialias;
    bool _clouds, _gemConfirmation, _fastShips, _snow, _snowflake;
    bool _paused = false;
    bool _changed = false;
};

}  // namespace brinvale
