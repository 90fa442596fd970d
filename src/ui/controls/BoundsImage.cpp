/*
 * Scales a picture evenly to the control's box and places it there by its pivot. Changes to the
 * box, the scale or the options lead to fit(), which works everything out again from the current
 * state. A new skin or cut-out passes through updateCutOut() first, because the cut decides which
 * size counts as the picture's.
 */
#include "ui/controls/BoundsImage.h"

#include <algorithm>

#include "engine/Texture.h"
#include "ui/base/Position.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

Ref<Image> BoundsImage::clone() {
    const auto copy = make<BoundsImage>(factory());
    copyLook(*this, *copy);
    copy->setSkin(skin());
    copy->setScaleUp(_scaleUp);
    return copy;
}

void BoundsImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == image()->skin()) return;
    image()->setSkin(skin);
    // Runs for a missing skin too, so that the trimmed area of the old texture doesn't stay; fit()
    // then returns at once. The measured size below is that of the whole skin, without regard to
    // the cut, and stays as it was when the skin is removed.
    updateCutOut();
    if (!skin) return;
    setMeasuredWidth(skin->width());
    setMeasuredHeight(skin->height());
}

void BoundsImage::setUseFrame(bool use) {
    if (use == _useFrame) return;
    _useFrame = use;
    updateCutOut();
}

void BoundsImage::setCutOut(const Ref<Position>& cutOut) {
    _cutOut = cutOut;
    updateCutOut();
}

void BoundsImage::updateCutOut() {
    // A cut-out set from outside wins. With none, useFrame passes null and the whole picture
    // counts, border included; only without both does the trimmed area apply.
    image()->setCutOut(_cutOut || _useFrame ? _cutOut : trimmedArea());
    fit();
}

/// Where the visible part lies in the untrimmed picture; none when nothing has been trimmed.
Ref<Position> BoundsImage::trimmedArea() const {
    const auto texture = skin() ? std::dynamic_pointer_cast<Texture>(skin()->source()) : nullptr;
    if (!texture || !texture->frame()) return nullptr;
    const auto area = make<Position>();
    area->setPercent(false);
    // The frame starts left of and above the visible part by the trimmed border, as negative
    // numbers: a frame x of -5 means that the visible part begins 5 units in.
    area->setX(-texture->frame()->x);
    area->setY(-texture->frame()->y);
    area->setWidth(texture->width());
    area->setHeight(texture->height());
    return area;
}

void BoundsImage::setScaleX(double scale) {
    // The base stores the scale first, since fit() divides by it.
    ImageControl::setScaleX(scale);
    fit();
}

void BoundsImage::setScaleY(double scale) {
    ImageControl::setScaleY(scale);
    fit();
}

void BoundsImage::setUpScaleX(const Ref<UIFloat>& scale) {
    ImageControl::setUpScaleX(scale);
    fit();
}

void BoundsImage::setUpScaleY(const Ref<UIFloat>& scale) {
    ImageControl::setUpScaleY(scale);
    fit();
}

void BoundsImage::setNativeWidth(double width) {
    ImageControl::setNativeWidth(width);
    fit();
}

void BoundsImage::setNativeHeight(double height) {
    ImageControl::setNativeHeight(height);
    fit();
}

/// What shows of the texture, before it is fitted.
UIPoint BoundsImage::pictureSize() const {
    const UIPoint whole{skin()->width(), skin()->height()};
    const auto& cut = image()->cutOut();
    if (!cut) return whole;
    const auto side = [](double length, double all, bool isPercent) {
        // Of a side of 200, a length of 50 counts as 100 in percent and as 50 otherwise; the
        // default value takes all 200.
        return length == Position::DEFAULT_VALUE ? all : isPercent ? all * length / 100 : length;
    };
    return {side(cut->width(), whole.x, cut->percentX()), side(cut->height(), whole.y, cut->percentY())};
}

void BoundsImage::fit() {
    const double boxWidth = container()->width(), boxHeight = container()->height();
    // Until there is a skin and a box, the image stays as it is; setNativeWidth() and
    // setNativeHeight() try again.
    if (!skin() || boxWidth == 0 || boxHeight == 0) return;
    const auto [width, height] = pictureSize();
    if (width <= 0 || height <= 0) return;

    const auto factor = [&](double box, double picture) {
        const double exact = box / picture;
        // Equal flags mean growing and shrinking alike. Otherwise the factor stops at 1: a picture
        // of 50 in a box of 100 gives 2, but with only scaleDown it stays at 1.
        if (_scaleUp == _scaleDown) return exact;
        return _scaleUp ? std::max(exact, 1.0) : std::min(exact, 1.0);
    };
    // The smaller factor lets both sides fit: 200 x 100 in a box of 100 x 100 gives 0.5 and 1, so
    // 0.5 and a picture of 100 x 50.
    double scale = std::min(factor(boxWidth, width), factor(boxHeight, height));
    // The box counts more than the least size, and the picture covers what comes out.
    const double shownWidth = std::min(std::max(width * scale, _minWidth), boxWidth);
    const double shownHeight = std::min(std::max(height * scale, _minHeight), boxHeight);
    constexpr double ROUNDING = 0.001;
    const auto isMisfit = [](double length, double least, double box) {
        return length < least - ROUNDING || std::max(length, least) > box + ROUNDING;
    };
    // Has to come before the scale is overwritten below: it asks whether the plain fit misses the
    // least size or the box. The tolerance keeps rounding errors from switching the clipping on.
    container()->setClipContent(isMisfit(width * scale, _minWidth, boxWidth) ||
                                isMisfit(height * scale, _minHeight, boxHeight));
    // With a least height of 80, the 200 x 100 picture above should show 100 x 80. The larger of
    // 0.5 and 0.8 covers that, so it becomes 160 x 80 and loses 60 of its width.
    scale = std::max(shownWidth / width, shownHeight / height);

    // The image takes part in the container's scale, which grows it around its centre.
    const double ownWidth = width * scale / (container()->scaleX() * container()->upScaleX()->value);
    const double ownHeight = height * scale / (container()->scaleY() * container()->upScaleY()->value);
    image()->setWidth(ownWidth);
    image()->setHeight(ownHeight);
    // The first term shares out the free space, the second makes up for growth around the centre.
    // In a box of 100, a fitted width of 60 at container scale 2 has an own width of 30: 20 + 15
    // puts it at 35, and it shows from 20 to 80. For a picture wider than the box the free space
    // is negative, and the pivot decides which side is cut off.
    image()->setX(_pivotX * (boxWidth - width * scale) + (width * scale - ownWidth) / 2);
    image()->setY(_pivotY * (boxHeight - height * scale) + (height * scale - ownHeight) / 2);
}

const ClassTable& BoundsImage::classTable() {
    static const ClassTable table =
        ClassTable::of<BoundsImage>("BoundsImage", ImageControl::classTable())
            .property("scaleUp", "Bool", &BoundsImage::scaleUp, &BoundsImage::setScaleUp)
            .property("scaleDown", "Bool", &BoundsImage::scaleDown, &BoundsImage::setScaleDown)
            .property("pivotX", "Float", &BoundsImage::pivotX, &BoundsImage::setPivotX)
            .property("pivotY", "Float", &BoundsImage::pivotY, &BoundsImage::setPivotY)
            .property("minWidth", "Float", &BoundsImage::minWidth, &BoundsImage::setMinWidth)
            .property("minHeight", "Float", &BoundsImage::minHeight, &BoundsImage::setMinHeight)
            .property("useFrame", "Bool", &BoundsImage::useFrame, &BoundsImage::setUseFrame)
            .creatable(madeWithFactory<BoundsImage>);
    return table;
}

}  // namespace brinvale
