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
    explicit SmoothPicture(const Ref<Window>& window) : _window(window) {}
    ~SmoothPicture();
    SmoothPicture(const SmoothPicture&) = delete;
    SmoothPicture& operator=(const SmoothPicture&) = delete;

    /// Whatever is drawn from now on goes here, until leave(). It must stay inside this part of the stage, or one that
    /// was named since. The machine may have fewer samples.
    void enter(const Rect& area, int width, int height, int samples);
    /// Lays it over what was drawn before, and goes back to that.
    void leave();
    /// Lets go of its memory, until it is entered again.
    void release();

private:
    enum { DRAWN, SETTLED };  // with all samples, and with one colour for each pixel
    void allocate(int width, int height, int samples);
    static void clear();

    const Weak<Window> _window;
    int _width = 0, _height = 0, _samples = 0;
    unsigned _framebuffers[2] = {}, _buffers[2] = {}, _settled = 0, _program = 0;
    int _below = 0;            // the framebuffer that it is laid over
    std::vector<Rect> _areas;  // where something has been drawn since enter()
};

}  // namespace brinvale
