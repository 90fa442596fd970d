#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class AssetSound;
class Music;
class MusicDefinition;

/// Plays one music definition at a time: its track, and its ambient sounds.
class MusicPlayer : public Object {
public:
    MusicPlayer(double musicVolume, double fxVolume, double masterVolume)
        : _musicVolume(musicVolume), _fxVolume(fxVolume), _masterVolume(masterVolume) {}

    /// The track before fades out; neither muting nor volumes reach it any more.
    void playMusic(const Ref<MusicDefinition>& definition, bool mute);
    /// The ambient sounds before end at once.
    void playAmbient(const Ref<MusicDefinition>& definition, bool mute);

    void muteMusic(bool muted);
    void muteAmbient(bool muted);

    void setMusicVolume(double volume);
    /// Of the ambient sounds.
    void setFxVolume(double volume);
    void setMasterVolume(double volume);

    /// Ends everything at once, tracks that are fading out included.
    void stop();

protected:
    void onDispose() override { stop(); }

private:
    double _musicVolume, _fxVolume, _masterVolume;
    // Each of them ends when it is let go.
    Ref<Music> _music;
    std::vector<Ref<Music>> _fading;
    std::vector<Ref<AssetSound>> _ambients;
};

}  // namespace brinvale
