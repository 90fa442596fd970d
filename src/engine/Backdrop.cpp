/*
 * Spares repainting what lies under the topmost veil by keeping it in an offscreen picture.
 * begin() decides whether that picture is painted anew, pass() counts the veils as they come, and
 * end() stores their number as the one to await in the next frame.
 */
#include "engine/Backdrop.h"

#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

bool Backdrop::begin(Batcher::Painting painting) {
    constexpr int PERIOD_MS = 100;
    _passed = 0;
    _awaited = painting == Batcher::SPARINGLY ? _veils : 0;
    if (painting == Batcher::NOTHING) return false;
    if (_awaited == 0) {
        _picture = nullptr;
        return true;
    }
    const Ref<Window> window = _window.lock();  // it is being drawn
    const std::int64_t now = platform().clock().millis();
    const bool fits = _picture && _picture->width() == window->width() && _picture->height() == window->height();
    // The picture is reused only if its size and number of veils still match and it is less than
    // 100 ms old.
    if (fits && _paintedVeils == _awaited && now < _paintedAt + PERIOD_MS) return false;
    if (!fits) _picture = std::make_unique<OffscreenPicture>(window);
    _picture->enter();
    _paintedVeils = _awaited;
    _paintedAt = now;
    ++_version;
    return true;
}

bool Backdrop::end() {
    _veils = _passed;
    // False if fewer veils came than the last frame had.
    return _passed >= _awaited;
}

}  // namespace brinvale
