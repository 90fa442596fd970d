#pragma once

#include <vector>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Window;

/// Takes 3D scenes at twice their size, and lays them over the frame at their own, which smooths their edges. The
/// frame's flat pictures have soft edges of their own, and would only pay for the pixels.
class SmoothPicture {
public:
    explicit SmoothPicture(const Ref<Window>& window) : _window(window) {}
    ~SmoothPicture();
    SmoothPicture(const SmoothPicture&) = delete;
    SmoothPicture& operator=(const SmoothPicture&) = delete;

    /// Whatever is drawn from now on goes here, until leave(), and only into this part of the stage.
    void enter(const Rect& area, int width, int height);
    /// Lays it over what was drawn before, and goes back to that.
    void leave();
    /// Lets go of its memory, until it is entered again.
    void release();

private:
    void allocate(int width, int height);
    /// Only this part of the stage changes, in a picture that is so many times as large.
    void setScissor(const Rect& area, int scale) const;
    void clear();

    const Weak<Window> _window;
    int _width = 0, _height = 0;  // of the stage
    int _scale = 0;               // of the picture; none without one
    unsigned _framebuffer = 0, _depth = 0, _picture = 0, _program = 0;
    int _below = 0;  // the framebuffer that it is laid over
    bool _isEntered = false;
    std::vector<Rect> _areas;  // where something may have been drawn
};

}  // namespace brinvale
