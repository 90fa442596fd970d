#pragma once

#include <string_view>
#include <unordered_map>

#include "engine/HalfPages.h"
#include "engine/Recording.h"
#include "engine/SmoothPicture.h"
#include "platform/Bitmap.h"

namespace brinvale {

class Window;

/// Makes the window's OpenGL context the current one. False once the window has gone, and all its memory with it.
bool enterContext(const Weak<Window>& window);

/// A program for the graphics processor; an Error tells what the driver has against the shaders. They are written
/// without their version and precisions. What they hand over as EVEN isn't corrected for a perspective.
unsigned linkProgram(std::string_view vertexShader, std::string_view fragmentShader);

/// A clear texture, which OpenGL's active unit has from now on.
unsigned createTexture(int width, int height, bool repeats = false);

/// Draws recordings with OpenGL ES 3.0, assuming nothing about the state that it finds.
class Graphics {
public:
    explicit Graphics(const Ref<Window>& window);
    ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    /// Begins a frame, with its background.
    void begin(const Recording& recording);
    /// The inspected call, counted from 1 over the frame, is the only one drawn; 0 draws all.
    void draw(const Recording& recording, int width, int height, int inspectedCall);

    /// The caller draws 3D scenes with OpenGL itself, until endScenes(). The viewport and the scissor are set: they
    /// keep it inside this part of the stage.
    void beginScenes(const Rect& area, int width, int height, bool areSmooth);
    void endScenes();
    /// Until there are scenes again.
    void releaseMemory();

    int drawCalls() const { return _drawCalls; }

private:
    struct Program {
        unsigned name = 0;
        int stage = -1, area = -1, mapArea = -1, parameters = -1;
    };
    const Program& program(const char* filter);
    void upload(const Recording& recording);
    void bind(const Recording::Run& run, int height);
    const Program& use(const char* shader, int width, int height);
    void use(const Recording::FilterUse& filter, int width, int height);

    const Weak<Window> _window;
    SmoothPicture _smooth;
    HalfPages _halves;
    std::unordered_map<const char*, Program> _programs;
    unsigned _layout = 0, _vertices = 0, _indices = 0;
    std::size_t _quads = 0;  // that the indices are good for
    bool _isInScenes = false;
    int _drawCalls = 0;
};

/// Takes what is drawn, in place of the window.
class OffscreenPicture {
public:
    /// As large as the window.
    explicit OffscreenPicture(const Ref<Window>& window);
    ~OffscreenPicture();
    OffscreenPicture(const OffscreenPicture&) = delete;
    OffscreenPicture& operator=(const OffscreenPicture&) = delete;

    int width() const { return _width; }
    int height() const { return _height; }

    /// Whatever is drawn from now on goes here, until leave().
    void enter();
    static void leave();

    /// Copies it to where is being drawn.
    void show() const;
    Ref<Bitmap> read();

private:
    const Weak<Window> _window;
    const int _width, _height;
    unsigned _framebuffer = 0, _buffers[2] = {};
};

}  // namespace brinvale
