#pragma once

#include <string>

#include "base/Object.h"
#include "ui/base/UIValues.h"

namespace brinvale {

/// A picture that controls show, whatever draws it. Made by UIFramework.
class UITexture {
public:
    virtual ~UITexture() = default;

    /// The size in UI units; that of the whole frame where an atlas has trimmed the picture.
    virtual double width() const = 0;
    virtual double height() const = 0;

    /// What the back-end draws; textureFrom() takes it to make another texture of the same pixels.
    virtual Ref<Object> source() const = 0;

    /// Lets go of the pixels. More than once does no harm.
    virtual void dispose() = 0;

    /// Names the texture for people who look for faults.
    virtual Ref<UITexture> setDebugId(const std::string& name) = 0;
};

/// One colour: a shade, or an area to touch.
class QuadTexture : public virtual UITexture {};

/// Three parts in a row or a column, of which the middle one stretches.
class Scale3Texture : public virtual UITexture {
public:
    /// The sizes of the first and the last part, in pixels.
    virtual double firstRegion() const = 0;
    virtual double secondRegion() const = 0;
    virtual bool horizontal() const = 0;
};

/// Corners that keep their size, edges that stretch along their length, and a middle that stretches both ways.
class Scale9Texture : public virtual UITexture {
public:
    /// x and width hold the widths of the left and right columns, y and height the heights of the top and bottom rows.
    virtual UIRectangle slice() const = 0;
};

}  // namespace brinvale
