#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Geometry.h"

namespace brinvale {

class Filter;
class Texture;
class TextureStorage;

/// Draws textured quads, in the order of the calls and in as few draw calls as that allows. Everything drawn in a frame
/// is written down first: a frame that would look like the one before it isn't drawn again.
class Batcher {
public:
    Batcher();
    ~Batcher();

    /// Draws the picture centred on a point, less its pivot; the angle is in radians.
    void draw(const Texture& texture, double x, double y, double scaleX = 1, double scaleY = 1, double rotation = 0,
              const Tint& tint = {}, const Filter* filter = nullptr);

    /// The same with any transform: the picture's pivot lies on the transform's origin.
    void draw(const Texture& texture, const Transform& transform, const Tint& tint = {},
              const Filter* filter = nullptr);

    /// Draws a part of the picture, in its own units, over the target rectangle, which the transform then places.
    /// A repeating picture may be asked for more than its size.
    void drawPart(const Texture& texture, const Rect& part, const Rect& target, const Transform& transform = {},
                  const Tint& tint = {}, const Filter* filter = nullptr);

    /// From the caller's coordinates to stage pixels: the camera of the scene, the place of a display object.
    const Transform& view() const { return _view; }
    void setView(const Transform& view) { _view = view; }

    /// Only what lies inside this rectangle of the stage is drawn, in whole pixels. Restore what was there before.
    const std::optional<Rect>& mask() const { return _mask; }
    void setMask(const std::optional<Rect>& mask) { _mask = mask; }

    /// Between beginRun() and endRun(), quads of the first texture are drawn first, then those of the second, and so
    /// on; those of other textures come last. Only quads with the same mask pass each other.
    void beginRun(const std::vector<std::shared_ptr<TextureStorage>>& priority);
    void endRun();

    /// Draws everything so far, for code that then draws with OpenGL itself and may leave any state behind. Such a
    /// frame is always drawn.
    void flush();

    /// Draws what the call draws into a texture made by createCanvas(), at once; its pixels are the stage's meanwhile.
    void drawInto(Texture& canvas, const std::function<void()>& call);

    /// The stage's size in pixels.
    int width() const;
    int height() const;

    /// What the last frame took.
    int drawCalls() const;
    /// Draws only the call of this number, to find out what it holds; 0 draws all.
    int inspectedCall() const;
    void setInspectedCall(int number);

    /// A frame, by the engine: clear and draw unless nothing has changed. Tells whether there is a new picture.
    void beginFrame(int width, int height);
    bool endFrame();
    /// The next frame is drawn in any case.
    void invalidate();

private:
    struct Impl;
    std::unique_ptr<Impl> _impl;
    Transform _view;
    std::optional<Rect> _mask;
};

/// Narrows the mask for the length of a block.
class MaskScope {
public:
    MaskScope(Batcher& batcher, const Rect& stageArea);
    ~MaskScope() { _batcher.setMask(_before); }
    MaskScope(const MaskScope&) = delete;
    MaskScope& operator=(const MaskScope&) = delete;

private:
    Batcher& _batcher;
    std::optional<Rect> _before;
};

}  // namespace brinvale
