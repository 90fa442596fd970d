/*
 * Shows a texture, or a part cut out of it, through the element's skin. Skin, cut-out and tiling
 * all lead to update(), which drops the old part, cuts a new one if needed, points the picture at
 * the result and reports its size as the measured one. updateSize() then turns the native size
 * into scales. _shown is a bare pointer into _part or _texture, so it has to be renewed whenever
 * either changes.
 */
#include "ui/gpu/GpuImage.h"

#include <numbers>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/Position.h"
#include "ui/gpu/GpuTextures.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

namespace {

// Counts the cuts of the whole process, so that two parts of the same texture get different ids.
struct CutOutIds {
    int next = 0;
};

}  // namespace

Ref<Image> GpuImage::clone() { return copyImage(*this, _texture); }

void GpuImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == _texture) return;
    _texture = skin;
    _picture = element()->setSkin(skinOf(skin));
    // The rotation may have been set before there was a picture, or on the previous one.
    if (_picture) _picture->setRotation(_rotation);
    updateFilter();
    update();
}

void GpuImage::setCutOut(const Ref<Position>& cutOut) {
    _cutOut = cutOut;
    update();
}

void GpuImage::setTiled(bool tiled) {
    _tiled = tiled;
    update();
}

void GpuImage::clearCutOut() {
    // _shown may point to this part, so both are cleared together.
    if (_part) _part->dispose();
    _part = nullptr;
    _shown = nullptr;
}

void GpuImage::update() {
    clearCutOut();
    const auto* whole = dynamic_cast<const GpuUITexture*>(_texture.get());
    if (whole && _cutOut) _part = cut(*whole);
    _shown = _part ? _part.get() : whole;
    if (_shown) {
        _picture->setTexture(_shown->texture());
        // Has to be settled before updateSize(), which reads the pivot setting back from the
        // picture.
        _picture->setUsesPivot(_shown->skin()->usesPivot() && !_tiled);
        _picture->setTiled(_tiled);
    }
    setMeasuredWidth(_shown ? _shown->width() : 0);
    setMeasuredHeight(_shown ? _shown->height() : 0);
    updateSize();
}

/// The part that the cut-out names, in pixels of the untrimmed picture. Where there is no picture, it is empty.
Ref<GpuUITexture> GpuImage::cut(const GpuUITexture& whole) const {
    // A default value gives way to the fallback; 25 percent of a length of 200 is 50.
    const auto side = [](double value, double otherwise, bool isPercent, double length) {
        return value == Position::DEFAULT_VALUE ? otherwise : isPercent ? value * length / 100 : value;
    };
    const Texture& texture = *whole.texture();
    const Rect picture = texture.region(), frame = texture.frame().value_or(Rect{});
    const Rect wanted{picture.x + frame.x + side(_cutOut->x(), 0, _cutOut->percentX(), width()),
                      picture.y + frame.y + side(_cutOut->y(), 0, _cutOut->percentY(), height()),
                      side(_cutOut->width(), whole.width(), _cutOut->percentX(), width()),
                      side(_cutOut->height(), whole.height(), _cutOut->percentY(), height())};
    Rect region = wanted.intersection(picture);
    // A cut-out wholly beside the picture still needs a place in the texture, so it gets the
    // picture's corner with no size.
    if (region.isEmpty()) region = {picture.x, picture.y, 0, 0};
    std::optional<Rect> around;
    // The frame keeps the size asked for. With the picture at 100 and a frame x of -4, a cut-out
    // from 0 that is 20 wide wants 96 to 116; the region is 100 to 116, its frame starts at -4 and
    // is 20 wide.
    if (region != wanted) around = Rect{wanted.x - region.x, wanted.y - region.y, wanted.width, wanted.height};

    const std::string id = "cutOut_" + texture.id() + "_" + toText(ProcessState::of<CutOutIds>().next++);
    return make<GpuUITexture>(gpuFramework().textures().createPart(id, whole.texture(), region, around));
}

void GpuImage::setNativeWidth(double width) {
    _nativeWidth = width;
    updateSize();
}

void GpuImage::setNativeHeight(double height) {
    _nativeHeight = height;
    updateSize();
}

void GpuImage::updateSize() {
    if (!_shown) return;
    // A size of zero or less leaves the scale and the preferred size as they were.
    if (_nativeWidth > 0) {
        const PictureFit fit(_nativeWidth, _tiled ? 0 : _shown->width(), _picture->usesPivot());
        _picture->setScaleX(fit.scale);
        element()->setPreferredWidth(fit.preferred);
    }
    if (_nativeHeight > 0) {
        const PictureFit fit(_nativeHeight, _tiled ? 0 : _shown->height(), _picture->usesPivot());
        _picture->setScaleY(fit.scale);
        element()->setPreferredHeight(fit.preferred);
    }
}

void GpuImage::setNativeRotation(double degrees) {
    _rotation = degrees * std::numbers::pi / 180;
    if (_picture) _picture->setRotation(_rotation);
}

void GpuImage::onDispose() {
    clearCutOut();
    GpuUIControl::onDispose();
}

const ClassTable& GpuImage::classTable() {
    static const ClassTable table = ClassTable::of<GpuImage>("Image", UIControl::classTable())
                                        .property("skin", "UITexture", &GpuImage::skin, &GpuImage::setSkin)
                                        .property("cutOut", "Position", &GpuImage::cutOut, &GpuImage::setCutOut)
                                        .creatable(madeWithFramework<GpuImage, GpuFramework>);
    return table;
}

}  // namespace brinvale
