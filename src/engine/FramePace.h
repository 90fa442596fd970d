#pragma once

#include <algorithm>

#include "engine/Batcher.h"

namespace brinvale {

/// How often there is a new picture. Where painting is dear, because a processor does it or a battery pays for it,
/// every second frame rests while nothing stirs that the eye would follow. All frames are still gone through.
class FramePace {
public:
    /// From now on, for a game that is drawn by this driver. Until then every frame is painted.
    void savePower(std::string_view driver);

    /// So many frames from now on are painted for certain.
    void stir(int frames = 1) { _stirred = std::max(_stirred, frames); }

    /// What becomes of the frame that begins now.
    Batcher::Painting next();
    /// It has become a picture that is shown.
    void onShown() { _hasShown = true; }

private:
    bool isPaintingDear();

    bool _savesPower = false, _isSoftware = false, _isOnBattery = false, _hasShown = false;
    int _stirred = 0, _batteryCheck = 0;  // in so many frames
};

}  // namespace brinvale
