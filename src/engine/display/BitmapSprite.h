#pragma once

#include "engine/display/DisplayObject.h"
#include "engine/display/Painter.h"

namespace brinvale {

/// Shows a bitmap, one unit a pixel until it is stretched. The pointer finds its parent in its place. Bitmaps are
/// shared and may change while they are shown; where a filter lies on them, they are then set again.
class BitmapSprite : public DisplayObject {
public:
    explicit BitmapSprite(Ref<Bitmap> bitmap = nullptr);

    const Ref<Bitmap>& bitmap() const { return _picture.bitmap; }
    void setBitmap(Ref<Bitmap> bitmap);

    bool isSmooth() const { return _picture.isSmooth; }
    void setSmooth(bool smooth) { change(_picture.isSmooth, smooth); }

    /// Multiplies the colours and the opacity.
    const Tint& tint() const { return _tint; }
    void setTint(const Tint& tint) { change(_tint, tint); }

    Rect bounds() const override;

protected:
    void draw(Painter& painter, const Transform& place, const Tint& tint) override;

private:
    Picture _picture;
    Tint _tint;
};

}  // namespace brinvale
