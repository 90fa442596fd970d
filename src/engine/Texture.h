#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

struct Bitmap;
class TextureStorage;

enum class TextureFilter { NEAREST, LINEAR };

/// A picture that can be drawn: a whole bitmap on the graphics processor, or a region of one. Made by the
/// TextureManager, which keeps it until it is disposed.
class Texture : public Object {
public:
    const std::string& id() const { return _id; }

    /// The size in units: the region's pixels times the scale factor.
    double width() const { return _region.width * _scale; }
    double height() const { return _region.height * _scale; }
    double scaleFactor() const { return _scale; }

    /// Its place in the bitmap, in pixels. A picture that was packed lying on its side is measured as it is drawn.
    const Rect& region() const { return _region; }
    double nativeWidth() const { return _region.width; }
    double nativeHeight() const { return _region.height; }
    bool isRotated() const { return _rotated; }

    /// The untrimmed picture around the region, in pixels from the region's corner: x and y are zero or negative.
    const std::optional<Rect>& frame() const { return _frame; }

    /// The point that lies on the drawing position, from the region's centre; (−width / 2, −height / 2) is its top left
    /// corner. A trimmed picture starts with the centre of its frame.
    double pivotX() const { return _pivot.x; }
    double pivotY() const { return _pivot.y; }
    void setPivot(double x, double y) { _pivot = {x, y}; }

    /// Scrolls a repeating picture inside its own area, in whole widths and heights.
    void setOrigin(double u, double v) { _origin = {u, v}; }
    const Point& origin() const { return _origin; }

    /// The picture's opacity, 0 to 255, at a point across and down its area (0 to 1).
    int alphaAt(double u, double v) const;

    void setFiltering(TextureFilter filtering);
    bool isRepeating() const;
    bool isUploaded() const;

    /// The bitmap it was made from; none once that has been let go.
    const Ref<Bitmap>& bitmap() const;
    void releaseBitmap();

    /// Puts a changed bitmap of the same size in place of the present one.
    void update(const Ref<Bitmap>& bitmap);

    /// The part of the graphics processor's memory that the region lies in; textures of one atlas share it.
    const std::shared_ptr<TextureStorage>& storage() const { return _storage; }

protected:
    void onDispose() override;

private:
    friend class TextureManager;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    Texture(std::string id, std::shared_ptr<TextureStorage> storage, const Rect& region, double scale);

    std::string _id;
    std::shared_ptr<TextureStorage> _storage;
    Rect _region;
    std::optional<Rect> _frame;
    double _scale;
    Point _pivot, _origin;
    bool _rotated = false;
};

}  // namespace brinvale
