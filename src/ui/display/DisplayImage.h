/*
 * An image control whose look is an FImage inside a sprite of its own. The control keeps the
 * values it was last given, since the FImage is made only when a texture arrives and is replaced
 * when another kind of texture needs it.
 */
#pragma once

#include <memory>

#include "ui/base/Controls.h"
#include "ui/display/DisplayUIControl.h"
#include "ui/display/FImage.h"

namespace brinvale {

class DisplayImage : public DisplayUIControl, public virtual Image {
public:
    explicit DisplayImage(DisplayFramework& framework);

    UIFramework& framework() const override { return UIControl::framework(); }
    Ref<Image> clone() override;

    const Ref<UITexture>& skin() const override { return _texture; }
    void setSkin(const Ref<UITexture>& skin) override;
    const Ref<Position>& cutOut() const override { return _cutOut; }
    /// Kept, but this back-end shows all of the texture.
    void setCutOut(const Ref<Position>& cutOut) override { _cutOut = cutOut; }

    void setNativeX(double x) override;
    void setNativeY(double y) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override;
    void setNativeColor(int color) override;
    void setNativeAlpha(double alpha) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    // Takes the sprite as an argument, so that the base and _sprite hold the same one.
    DisplayImage(DisplayFramework& framework, Ref<Sprite> sprite);
    void place();

    Ref<Sprite> _sprite;
    Ref<UITexture> _texture;
    // None until the first texture that can be drawn.
    std::unique_ptr<FImage> _picture;
    Ref<Position> _cutOut;
    // In the parent's units, before any turn.
    UIRectangle _area;
    double _rotation = 0, _alpha = 1;
    int _color = 0xFFFFFF;
};

}  // namespace brinvale
