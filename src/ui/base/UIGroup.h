#pragma once

#include <vector>

#include "ui/base/Controls.h"
#include "ui/base/UIControl.h"

namespace brinvale {

/// The container that every other one is made of. It gives its children its size to place themselves in, and its scale.
/// While it has a layout, the children live in the layout's inner group.
class UIGroup : public UIControl, public virtual Group {
public:
    using UIControl::UIControl;

    Ref<IBaseControl> addChild(const Ref<IBaseControl>& child) override { return addChildAt(child, numChildren()); }
    Ref<IBaseControl> addChildAt(const Ref<IBaseControl>& child, int index) override;
    Ref<IBaseControl> removeChild(const Ref<IBaseControl>& child) override;
    Ref<IBaseControl> removeChildAt(int index) override;
    void removeChildren() override;
    Ref<IBaseControl> getChildAt(int index) const override;
    int getChildIndex(const IBaseControl* child) const override;
    int numChildren() const override;

    const Ref<UILayout>& layout() const override { return _layout; }
    /// The children move into the new layout, or back into the group, in their order.
    void setLayout(const Ref<UILayout>& layout) override;

    const Ref<UITexture>& skin() const override { return _skin; }
    void setSkin(const Ref<UITexture>& skin) override { _skin = skin; }
    bool blocking() const override { return _blocking; }
    void setBlocking(bool blocking) override { _blocking = blocking; }
    /// Says that the skin dims everything below the group, which then needn't be drawn as often.
    virtual void setVeil(bool veil) = 0;
    bool clipContent() const override { return _clipContent; }
    void setClipContent(bool clip) override { _clipContent = clip; }

    // A size from outside ends the measuring of that side.
    void setWidth(double width) override;
    void setHeight(double height) override;
    void setLayoutWidth(double width) override;
    void setLayoutHeight(double height) override;
    void setMeasuredWidth(double width) override { UIControl::setMeasuredWidth(width); }
    void setMeasuredHeight(double height) override { UIControl::setMeasuredHeight(height); }
    void setMeasureWidthNeeded(bool needed);
    void setMeasureHeightNeeded(bool needed);

    /// Back-ends that replace these call them.
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    double nativeWidth() const { return _nativeWidth; }
    double nativeHeight() const { return _nativeHeight; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    // What a back-end group does with its native part.
    virtual void addChildNative(IBaseControl& child, int index) = 0;
    virtual void removeChildNative(IBaseControl& child, int index) = 0;
    /// The native size has changed: the skin and the clipping follow.
    virtual void updateSkinSize() {}

    void onScaleXUpdated() override;
    void onScaleYUpdated() override;
    void onDispose() override;

private:
    void refuseHolder(const IBaseControl& child) const;
    void leaveLayout();
    void updateLayerBounds();
    /// The number that the group shares with its children.
    void shareScale(Ref<UIFloat>& shared, double scale, void (UIControl::*give)(const Ref<UIFloat>&));

    std::vector<Ref<IBaseControl>> _children;
    Ref<UILayout> _layout;
    Ref<UITexture> _skin;
    Ref<UIFloat> _downScaleX = UIFloat::identity(), _downScaleY = UIFloat::identity();
    double _nativeWidth = 0, _nativeHeight = 0;
    bool _blocking = false;
    bool _clipContent = false;
    bool _measureWidthNeeded = true;
    bool _measureHeightNeeded = true;
};

}  // namespace brinvale
