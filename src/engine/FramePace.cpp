/*
 * Decides for each frame whether it is painted fully, sparingly or not at all, from the last shown
 * picture, the stirs left and the cost of painting.
 */
#include "engine/FramePace.h"

#include <utility>

#include "platform/Platform.h"

namespace brinvale {

void FramePace::savePower(std::string_view driver) {
    constexpr std::string_view SOFTWARE[] = {"llvmpipe", "softpipe", "SwiftShader", "Software Rasterizer"};
    _isSoftware =
        std::ranges::any_of(SOFTWARE, [&](std::string_view name) { return driver.find(name) != driver.npos; });
    _savesPower = true;
}

Batcher::Painting FramePace::next() {
    // Reading _hasShown also clears it, so the frame after a rest is not skipped unless onShown()
    // is called again.
    const bool rests = std::exchange(_hasShown, false) && _stirred == 0;
    if (_stirred > 0) --_stirred;
    if (!isPaintingDear()) return Batcher::ALL;
    return rests ? Batcher::NOTHING : Batcher::SPARINGLY;
}

bool FramePace::isPaintingDear() {
    constexpr int FRAMES_OF_BATTERY_CHECK = 10 * Loop::FRAMES_PER_SECOND;
    if (!_savesPower || _isSoftware) return _savesPower;
    // The count starts at 0, so the first call asks the device and later ones reuse its answer for
    // a while.
    if (_batteryCheck-- <= 0) {
        _batteryCheck = FRAMES_OF_BATTERY_CHECK;
        _isOnBattery = platform().device().isOnBattery();
    }
    return _isOnBattery;
}

}  // namespace brinvale
