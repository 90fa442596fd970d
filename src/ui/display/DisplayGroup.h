#pragma once

#include "ui/base/UIGroup.h"
#include "ui/display/DisplayUIControl.h"

namespace brinvale {

class Sprite;

/// A container; its skin is a picture below the children.
class DisplayGroup : public DisplayControl<UIGroup> {
public:
    explicit DisplayGroup(DisplayFramework& framework);

    void setSkin(const Ref<UITexture>& skin) override;
    void setClipContent(bool clip) override;
    void setBlocking(bool blocking) override;
    void setVeil(bool veil) override;

    void setNativeX(double x) override;
    void setNativeY(double y) override;
    /// Tints the skin alone.
    void setNativeColor(int color) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void addChildNative(IBaseControl& child, int index) override;
    void removeChildNative(IBaseControl& child, int index) override;
    void updateSkinSize() override;
    /// The skin's, where there is one.
    void updateFilters() override;
    void onDispose() override;

private:
    DisplayGroup(DisplayFramework& framework, Ref<Sprite> sprite);

    Ref<Sprite> _sprite, _mask;
    Ref<Image> _picture;
    int _color = 0xFFFFFF;
};

}  // namespace brinvale
