#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/Geometry.h"
#include "platform/Bitmap.h"

namespace brinvale {

class Backdrop;
class Filter;
class Graphics;
class Texture;
class TextureStorage;
class Window;
struct Recording;

/// Draws textured quads, in the order of the calls and in as few draw calls as that allows. A frame is written down
/// first: one that looks like the one before isn't drawn again.
class Batcher {
public:
    explicit Batcher(const Ref<Window>& window);
    ~Batcher();
    Batcher(const Batcher&) = delete;
    Batcher& operator=(const Batcher&) = delete;

    /// Puts the picture's pivot, which is its centre until something else is said, on a point. The angle is in radians.
    void draw(const Texture& texture, double x, double y, double scaleX = 1, double scaleY = 1, double rotation = 0,
              const Tint& tint = {}, const Filter* filter = nullptr);
    void draw(const Texture& texture, const Transform& transform, const Tint& tint = {},
              const Filter* filter = nullptr);

    /// Stretches a part of the picture, in its own units, over an area, which the transform then places. A repeating
    /// picture may be asked for more than there is.
    void drawPart(const Texture& texture, const Rect& part, const Rect& area, const Transform& transform = {},
                  const Tint& tint = {}, const Filter* filter = nullptr);

    /// From the caller's coordinates to stage pixels: the camera of the scene.
    const Transform& view() const { return _view; }
    void setView(const Transform& view) { _view = view; }

    /// Only what lies inside this rectangle of the stage is drawn, in whole pixels. Put back what was there before.
    const std::optional<Rect>& mask() const { return _mask; }
    void setMask(const std::optional<Rect>& mask);
    /// The mask in whole pixels; the stage without one.
    const Rect& clip() const { return _clip; }

    /// Between the two, quads of the first bitmap are drawn first, then those of the second, and so on; all others come
    /// last.
    void beginRun(const std::vector<std::shared_ptr<TextureStorage>>& priority);
    void endRun();

    /// Draws everything so far. For code that then draws with OpenGL itself, and may leave any state behind.
    void flush();
    /// The same for a 3D scene, which must leave OpenGL's viewport and scissor alone: they keep it inside the clip. It
    /// finds the depth of the scenes before it, unless something flat lies between.
    void beginScene();
    /// Whether 3D scenes have smooth edges.
    void setSmooth(bool isSmooth) {
        _isSmooth = isSmooth;
        invalidate();
    }

    /// The stage, in pixels.
    int width() const { return _width; }
    int height() const { return _height; }

    /// What the last frame took.
    int drawCalls() const;
    /// Draws only the call of this number, to find out what it holds; 0 draws all.
    int inspectedCall() const { return _inspectedCall; }
    void setInspectedCall(int number) {
        _inspectedCall = number;
        invalidate();
    }

    /// The next frame is drawn even if nothing has changed.
    void invalidate() { _isStale = true; }

    /// Whether what is drawn now becomes pixels. Code that draws with OpenGL itself does nothing while it doesn't.
    bool isPainting() const { return _isPainting; }

    /// What comes next dims everything before it.
    void veil();

    /// A frame, between whose halves everything is drawn. Sparingly, what lies under a veil is painted only now and
    /// then. Tells whether there is a new picture. The engine calls them.
    enum Painting { NOTHING, SPARINGLY, ALL };
    void start(int width, int height, int background, Painting painting = ALL);
    bool finish();
    /// Lets go of what only frames in a row need.
    void releaseMemory();

private:
    struct Quad;

    void add(const TextureStorage& storage, const Quad& quad, const Tint& tint, const Filter* filter,
             const std::optional<Rect>& scissor);
    int use(const Filter* filter, const TextureStorage& storage);
    std::size_t orderOf(const TextureStorage& storage) const;
    void submitSoFar();
    void leaveBackdrop();
    void submit();

    std::unique_ptr<Graphics> _graphics;
    std::unique_ptr<Backdrop> _backdrop;
    std::unique_ptr<Recording> _recording, _shown;
    Transform _view;
    std::optional<Rect> _mask;
    Rect _clip;
    std::vector<std::shared_ptr<TextureStorage>> _priority;
    std::size_t _runStart = 0;
    int _width = 0, _height = 0, _inspectedCall = 0;
    bool _isSmooth = false, _isFlushed = false, _isStale = true, _isPainting = true;
};

/// Narrows the mask for the length of a block.
class MaskScope {
public:
    MaskScope(Batcher& batcher, const Rect& stageArea) : _batcher(batcher), _before(batcher.mask()) {
        batcher.setMask(_before ? _before->intersection(stageArea) : stageArea);
    }
    ~MaskScope() { _batcher.setMask(_before); }
    MaskScope(const MaskScope&) = delete;
    MaskScope& operator=(const MaskScope&) = delete;

private:
    Batcher& _batcher;
    std::optional<Rect> _before;
};

}  // namespace brinvale
