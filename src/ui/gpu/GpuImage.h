#pragma once

#include "ui/base/Controls.h"
#include "ui/gpu/GpuUIControl.h"

namespace brinvale {

class GpuUITexture;

class GpuImage : public GpuUIControl, public virtual Image, public ICanTile {
public:
    using GpuUIControl::GpuUIControl;

    UIFramework& framework() const override { return UIControl::framework(); }
    Ref<Image> clone() override;

    const Ref<UITexture>& skin() const override { return _texture; }
    void setSkin(const Ref<UITexture>& skin) override;
    const Ref<Position>& cutOut() const override { return _cutOut; }
    /// Percentages are taken of the control's size at this moment.
    void setCutOut(const Ref<Position>& cutOut) override;
    void setTiled(bool tiled) override;
    /// The element's own copy of the texture's skin; none without a texture.
    const Ref<TextureSkin>& textureSkin() const { return _picture; }

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void clearCutOut();
    void update();
    Ref<GpuUITexture> cut(const GpuUITexture& whole) const;
    void updateSize();

    Ref<UITexture> _texture;
    Ref<TextureSkin> _picture;
    Ref<Position> _cutOut;
    Ref<GpuUITexture> _part;               ///< of the texture, as the cut-out says
    const GpuUITexture* _shown = nullptr;  ///< one of the two
    double _nativeWidth = 0, _nativeHeight = 0;
    double _rotation = 0;
    bool _tiled = false;
};

}  // namespace brinvale
