#pragma once

#include <array>

#include "platform/Bitmap.h"
#include "ui/base/UITexture.h"

namespace brinvale {

/// A bitmap that the display list draws, one unit a pixel.
class DisplayUITexture : public Object, public virtual UITexture {
public:
    explicit DisplayUITexture(Ref<Bitmap> bitmap) : _bitmap(std::move(bitmap)) {}

    double width() const override { return _bitmap->width(); }
    double height() const override { return _bitmap->height(); }
    Ref<Object> source() const override { return _bitmap; }
    const Ref<Bitmap>& bitmap() const { return _bitmap; }

    /// Frees the bitmap, which others may share; the last holder's going alone doesn't.
    void dispose() override;
    Ref<UITexture> setDebugId(const std::string& name) override;
    const std::string& debugId() const { return _debugId; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    Ref<Bitmap> _bitmap;
    std::string _debugId;
};

class DisplayQuadTexture : public DisplayUITexture, public virtual QuadTexture {
public:
    using DisplayUITexture::DisplayUITexture;
};

/// Cut once, when it is made. A piece without pixels is none. Disposing it frees the pieces and leaves the whole
/// picture to its owner.
class DisplayScale3Texture : public DisplayUITexture, public virtual Scale3Texture {
public:
    DisplayScale3Texture(const DisplayUITexture& texture, double firstRegion, double secondRegion, bool horizontal);

    double firstRegion() const override { return _firstRegion; }
    double secondRegion() const override { return _secondRegion; }
    bool horizontal() const override { return _horizontal; }
    /// The first, the middle and the second one.
    const std::array<Ref<Bitmap>, 3>& pieces() const { return _pieces; }
    void dispose() override;

private:
    double _firstRegion, _secondRegion;
    bool _horizontal;
    std::array<Ref<Bitmap>, 3> _pieces;
};

class DisplayScale9Texture : public DisplayUITexture, public virtual Scale9Texture {
public:
    DisplayScale9Texture(const DisplayUITexture& texture, const UIRectangle& slice);

    UIRectangle slice() const override { return _slice; }
    /// Row by row, from the top left corner.
    const std::array<Ref<Bitmap>, 9>& pieces() const { return _pieces; }
    void dispose() override;

private:
    UIRectangle _slice;
    std::array<Ref<Bitmap>, 9> _pieces;
};

}  // namespace brinvale
