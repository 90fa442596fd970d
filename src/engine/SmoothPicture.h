#pragma once

#include <vector>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Window;

/// Takes 3D scenes with several samples a pixel, which smooth their edges, and lays them over the frame. The frame's
/// flat pictures have soft edges of their own, and would only pay for the samples.
class SmoothPicture {
public:
    /// As large as the stage. The machine may have fewer samples.
    SmoothPicture(const Ref<Window>& window, int width, int height, int samples);
    ~SmoothPicture();
    SmoothPicture(const SmoothPicture&) = delete;
    SmoothPicture& operator=(const SmoothPicture&) = delete;

    bool fits(int width, int height, int samples) const {
        return width == _width && height == _height && samples == _samples;
    }

    /// Whatever is drawn from now on goes here, until leave(). It must stay inside this part of the stage, or one that
    /// was named since.
    void enter(const Rect& area);
    /// Lays it over what was drawn before, and goes back to that.
    void leave();

private:
    enum { DRAWN, SETTLED };  // with all samples, and with one colour for each pixel
    static void clear();

    const Weak<Window> _window;
    const int _width, _height, _samples;
    unsigned _framebuffers[2] = {}, _buffers[2] = {}, _settled = 0, _program = 0;
    int _below = 0;            // the framebuffer that it is laid over
    std::vector<Rect> _areas;  // where something has been drawn since enter()
};

}  // namespace brinvale
