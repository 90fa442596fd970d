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

struct CutOutIds {
    int next = 0;
};

}  // namespace

Ref<Image> GpuImage::clone() {
    const auto copy = framework().createImage();
    copyLook(*this, *copy);
    copy->setSkin(_texture);
    copy->setWidth(getBound(WIDTH));
    copy->setHeight(getBound(HEIGHT));
    return copy;
}

void GpuImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == _texture) return;
    _texture = skin;
    _picture = element()->setSkin(skinOf(skin));
    if (_picture) _picture->setRotation(_rotation);
    updateFilter();
    update();
}

void GpuImage::setCutOut(const Ref<Position>& cutOut) {
    _cutOut = cutOut;
    update();
}

void GpuImage::clearCutOut() {
    if (_cutOutTexture) _cutOutTexture->dispose();
    _cutOutTexture = nullptr;
}

void GpuImage::update() {
    clearCutOut();
    UIRectangle shown{0, 0, _texture ? _texture->width() : 0, _texture ? _texture->height() : 0};
    if (_picture) {
        const Ref<Texture> whole = skinOf(_texture)->texture();
        _picture->setTexture(_cutOut ? cut(whole, shown) : whole);
        _picture->setUsesPivot(whole->frame() && !_cutOut);
    }
    setMeasuredWidth(shown.width);
    setMeasuredHeight(shown.height);
    updateSize();
}

/// The part of the texture that the cut-out names, and its area in the untrimmed picture.
Ref<Texture> GpuImage::cut(const Ref<Texture>& whole, UIRectangle& area) {
    const auto side = [](double value, double otherwise, bool isPercent, double length) {
        return value == Position::DEFAULT_VALUE ? otherwise : isPercent ? value * length / 100 : value;
    };
    area = {side(_cutOut->x(), 0, _cutOut->percentX(), width()), side(_cutOut->y(), 0, _cutOut->percentY(), height()),
            side(_cutOut->width(), area.width, _cutOut->percentX(), width()),
            side(_cutOut->height(), area.height, _cutOut->percentY(), height())};

    const Rect frame = whole->frame().value_or(Rect{});
    const Rect place{area.x + frame.x + whole->region().x, area.y + frame.y + whole->region().y, area.width,
                     area.height};
    const Rect region = place.intersection(whole->region());
    if (region.isEmpty()) return nullptr;
    const std::string id = "cutOut_" + whole->id() + "_" + toText(ProcessState::of<CutOutIds>().next++);
    return _cutOutTexture = gpuFramework().textures().createPart(id, whole, region);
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
    if (!_picture || !_picture->texture()) return;
    const bool usesPivot = _picture->usesPivot();
    if (_nativeWidth > 0) {
        const PictureFit fit(_nativeWidth, _cutOut ? _cutOutTexture->width() : _texture->width(), usesPivot);
        _picture->setScaleX(fit.scale);
        element()->setPreferredWidth(fit.preferred);
    }
    if (_nativeHeight > 0) {
        const PictureFit fit(_nativeHeight, _cutOut ? _cutOutTexture->height() : _texture->height(), usesPivot);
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
