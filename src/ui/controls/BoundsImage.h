#pragma once

#include "ui/controls/ImageControl.h"

namespace brinvale {

/// Fits a picture of any size into the control's box and keeps its proportions.
class BoundsImage : public ImageControl {
public:
    using ImageControl::ImageControl;
    Ref<Image> clone() override;

    const Ref<UITexture>& skin() const override { return image()->skin(); }
    void setSkin(const Ref<UITexture>& skin) override;

    /// Whether small pictures grow, and large ones shrink. With neither they do both.
    bool scaleUp() const { return _scaleUp; }
    void setScaleUp(bool scale) { change(_scaleUp, scale); }
    bool scaleDown() const { return _scaleDown; }
    void setScaleDown(bool scale) { change(_scaleDown, scale); }
    /// How much of the free space lies left of the picture, and above it: 0 to 1.
    double pivotX() const { return _pivotX; }
    void setPivotX(double pivot) { change(_pivotX, pivot); }
    double pivotY() const { return _pivotY; }
    void setPivotY(double pivot) { change(_pivotY, pivot); }
    /// A picture that would be smaller grows, and is cut off at the box.
    double minWidth() const { return _minWidth; }
    void setMinWidth(double width) { change(_minWidth, width); }
    double minHeight() const { return _minHeight; }
    void setMinHeight(double height) { change(_minHeight, height); }

    /// Without it, the empty border that the atlas has trimmed away doesn't count.
    bool useFrame() const { return _useFrame; }
    void setUseFrame(bool use);
    const Ref<Position>& cutOut() const override { return _cutOut; }
    void setCutOut(const Ref<Position>& cutOut) override;

    void setScaleX(double scale) override;
    void setScaleY(double scale) override;
    void setUpScaleX(const Ref<UIFloat>& scale) override;
    void setUpScaleY(const Ref<UIFloat>& scale) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    template <class T>
    void change(T& stored, T value) {
        if (stored == value) return;
        stored = value;
        fit();
    }
    Ref<Position> trimmedArea() const;
    void updateCutOut();
    UIPoint pictureSize() const;
    void fit();

    bool _scaleUp = false, _scaleDown = true;
    double _pivotX = 0.5, _pivotY = 0.5;
    double _minWidth = 0, _minHeight = 0;
    bool _useFrame = true;
    Ref<Position> _cutOut;
};

}  // namespace brinvale
