#pragma once

#include <cstdint>

#include "engine/Batcher.h"
#include "engine/Graphics.h"

namespace brinvale {

/// What lies under a veil, which dims all that was drawn before it. Nobody looks there, so one picture of it is kept
/// and painted anew ten times a second. The topmost veil counts, as the last frame had it.
class Backdrop {
public:
    explicit Backdrop(const Ref<Window>& window) : _window(window) {}

    /// A frame begins. Tells whether what comes first is painted: from now on it goes where it belongs.
    bool begin(Batcher::Painting painting);
    /// A veil comes. Tells whether it is the one that ends the backdrop.
    bool pass() { return ++_passed == _awaited; }
    /// The frame is over. Tells whether that veil has come.
    bool end();

    const OffscreenPicture& picture() const { return *_picture; }
    /// Counts how often it was painted.
    int version() const { return _version; }

private:
    const Weak<Window> _window;
    std::unique_ptr<OffscreenPicture> _picture;
    std::int64_t _paintedAt = 0;
    int _veils = 0, _passed = 0, _awaited = 0;  // of the last frame, and of this one
    int _paintedVeils = 0, _version = 0;
};

}  // namespace brinvale
