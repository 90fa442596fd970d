#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Bitmap;
class TextureManager;
class TextureStorage;

enum class TextureFilter { NEAREST, LINEAR };

/// A picture that can be drawn: a whole bitmap on the graphics processor, or a region of one. The TextureManager makes
/// it.
class Texture : public Object {
public:
    Texture(std::string id, std::shared_ptr<TextureStorage> storage, const Rect& region, double scaleFactor);

    const std::string& id() const { return _id; }

    /// The size in units: the region's pixels times the scale factor.
    double width() const { return _region.width * _scaleFactor; }
    double height() const { return _region.height * _scaleFactor; }
    double scaleFactor() const { return _scaleFactor; }

    /// Its place in the bitmap, in pixels.
    const Rect& region() const { return _region; }
    double nativeWidth() const { return _region.width; }
    double nativeHeight() const { return _region.height; }

    /// The untrimmed picture around the region, in pixels from the region's corner: x and y are zero or negative.
    const std::optional<Rect>& frame() const { return _frame; }

    /// The point of the picture that is put on the drawing position, from its centre; (−width / 2, −height / 2) is the
    /// top left corner. A trimmed picture starts with the centre of its frame. In units.
    double pivotX() const { return _pivot.x; }
    double pivotY() const { return _pivot.y; }
    void setPivot(double x, double y) { _pivot = {x, y}; }

    /// Scrolls a repeating picture inside its own area, in whole widths and heights.
    const Point& origin() const { return _origin; }
    void setOrigin(double u, double v) { _origin = {u, v}; }

    /// The picture's opacity, 0 to 255, at a point across and down its area (0 to 1).
    int alphaAt(double u, double v) const;

    /// Shared by all pictures of one bitmap.
    bool isRepeating() const;
    bool isPremultiplied() const;
    bool isUploaded() const;

    /// The bitmap it was made from, until that is let go; drawing doesn't need it any more.
    Ref<Bitmap> bitmap() const;
    void releaseBitmap();

    /// Shows another bitmap of the same size.
    void update(const Ref<Bitmap>& bitmap);

    const std::shared_ptr<TextureStorage>& storage() const { return _storage; }

protected:
    /// A whole picture takes the pictures inside it along.
    void onDispose() override;

private:
    friend class TextureManager;

    std::string _id;
    std::shared_ptr<TextureStorage> _storage;
    TextureManager* _manager = nullptr;  // while it keeps this texture
    Rect _region;
    std::optional<Rect> _frame;
    double _scaleFactor;
    Point _pivot, _origin;
    bool _isPart = false;
};

}  // namespace brinvale
