#pragma once

#include "ui/base/UIHitZone.h"
#include "ui/controls/BoundsImage.h"

namespace brinvale {

/// The place in a view where a game object appears. This one shows the picture that it is given; the game puts classes
/// of its own behind the name, which show ships. They override setData(), the native size and onDispose().
class ModelRenderer : public GroupUIControl, public virtual IHaveInteraction {
public:
    using GroupUIControl::GroupUIControl;
    void init() override;

    /// Anything but a texture is ignored.
    virtual void setData(const Value& value);

    UISignal<>& onTriggered() override { return interaction().onTriggered(); }
    UISignal<>& onMouseDown() override { return interaction().onMouseDown(); }
    UISignal<>& onMouseUp() override { return interaction().onMouseUp(); }
    UISignal<>& onMouseOver() override { return interaction().onMouseOver(); }
    UISignal<>& onMouseOut() override { return interaction().onMouseOut(); }
    UISignal<double>& onMouseWheel() override { return interaction().onMouseWheel(); }

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    Ref<BoundsImage> _image;
};

/// A translucent dark red box, for what isn't there yet.
class PlaceholderControl : public GroupUIControl {
public:
    using GroupUIControl::GroupUIControl;
    void init() override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();
};

}  // namespace brinvale
