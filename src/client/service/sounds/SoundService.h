#pragma once

#include <string_view>

#include "base/Object.h"
#include "client/service/sounds/FxKey.h"

namespace brinvale {

class FxPlayer;
class GameSettingsModel;
class MusicPlayer;

/// The ids of the two music definitions.
namespace MusicKey {
inline constexpr std::string_view CITY = "1";
inline constexpr std::string_view MAP = "2";
}  // namespace MusicKey

/// All that a run lets the player hear, as loud as the settings say. It is silent until it is given a volume.
class SoundService : public Object {
public:
    /// Needs the run's settings; sounds come from the asset storage.
    void init() override;

    /// A singleton is dropped while an effect of its name is loading or playing.
    void playFx(std::string_view soundName, bool isSingletonSound = false);
    bool isPlayingFx(std::string_view soundName) const;
    /// Changes to the track and the ambient sounds of a music definition; the track before fades out.
    void playMusic(std::string_view defId);
    /// Of everything: 0 to 1.
    void setVolume(double value);

protected:
    void onDispose() override;

private:
    void onFxToggle();
    void onMusicToggle();
    void onFxVolume();
    void onMusicVolume();

    Ref<GameSettingsModel> _settings;
    Ref<FxPlayer> _fxPlayer;
    Ref<MusicPlayer> _musicPlayer;
};

/// Plays an effect through the run's sound service. Where there is no run or no service, nothing happens.
void playFx(std::string_view soundName, bool isSingletonSound = false);

}  // namespace brinvale
