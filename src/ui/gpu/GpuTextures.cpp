/*
 * Puts engine textures into the form the UI works with. Each wrapper holds one TextureSkin; the
 * scale-3 and scale-9 kinds take the texture of another wrapper, turn their regions into slice
 * lines with sliceLines() and set these on a skin of their own, so the source wrapper's skin keeps
 * its slices. skinOf() leads back from a UI texture to the skin.
 */
#include "ui/gpu/GpuTextures.h"

#include <algorithm>

#include "base/ClassTable.h"
#include "base/Numbers.h"

namespace brinvale {

namespace {

struct SliceLines {
    double first, second;
};

/// Where the middle part of a side begins and ends. Ends that are larger than the picture meet within it.
SliceLines sliceLines(double side, double first, double last) {
    // The last part is measured from the far end: a side of 100 with 30 and 20 gives lines at 30
    // and 80. On a side of 40 the same ends give 30 and 30, because the second line may not come
    // before the first.
    const double begin = std::clamp(roundHalfUp(first), 0.0, side);
    return {begin, std::clamp(roundHalfUp(side - last), begin, side)};
}

}  // namespace

GpuUITexture::GpuUITexture(const Ref<Texture>& texture) : _skin(make<TextureSkin>(texture)) {
    _skin->setUsesPivot(texture->frame().has_value());
}

// A frame, where the texture has one, decides the size that layouts see.
double GpuUITexture::width() const {
    const auto& frame = texture()->frame();
    return frame ? frame->width : texture()->width();
}

double GpuUITexture::height() const {
    const auto& frame = texture()->frame();
    return frame ? frame->height : texture()->height();
}

void GpuUITexture::dispose() {
    texture()->dispose();
    Object::dispose();
}

Ref<UITexture> GpuUITexture::setDebugId(const std::string& name) {
    _debugId = "T: " + name;
    return refOf<UITexture>(this);
}

const ClassTable& GpuUITexture::classTable() {
    static const ClassTable table = ClassTable::of<GpuUITexture>("GpuUITexture", Object::classTable())
                                        .readOnly("debugId", "String", &GpuUITexture::debugId)
                                        .writeOnly("filter", "Filter", &GpuUITexture::setFilter);
    return table;
}

GpuScale3Texture::GpuScale3Texture(const GpuUITexture& texture, double firstRegion, double secondRegion,
                                   bool horizontal)
    : GpuSharedTexture(texture.texture()),
      _firstRegion(firstRegion),
      _secondRegion(secondRegion),
      _horizontal(horizontal) {
    const Texture& whole = *texture.texture();
    const SliceLines lines = sliceLines(horizontal ? whole.width() : whole.height(), firstRegion, secondRegion);
    if (horizontal)
        skin()->setSlicesX(lines.first, lines.second);
    else
        skin()->setSlicesY(lines.first, lines.second);
}

GpuScale9Texture::GpuScale9Texture(const GpuUITexture& texture, const UIRectangle& slice)
    : GpuSharedTexture(texture.texture()), _slice(slice) {
    const SliceLines columns = sliceLines(width(), slice.x, slice.width),
                     rows = sliceLines(height(), slice.y, slice.height);
    skin()->setSlicesX(columns.first, columns.second);
    skin()->setSlicesY(rows.first, rows.second);
}

// The result is the texture's own skin, not a copy. A null texture, or one of another kind, fails
// the cast and gives null.
Ref<TextureSkin> skinOf(const Ref<UITexture>& texture) {
    const auto* known = dynamic_cast<const GpuUITexture*>(texture.get());
    return known ? known->skin() : nullptr;
}

}  // namespace brinvale
