/*
 * Lets a composite control show itself through a group that it makes in its constructor. Skin,
 * layout, scale, alpha, colour, filters and visibility aren't stored here: getters and setters go
 * to the container, so the two can't disagree. The setNative methods hand place, size, colour and
 * rotation down to it as well. Derived controls put their parts into container(), counting from
 * childrenStartIndex(), because a complex skin takes index 0.
 */
#pragma once

#include "ui/base/IUIFactory.h"
#include "ui/base/UIGroup.h"

namespace brinvale {

/// The base of controls that are made of others: buttons, lists, scrollers. It keeps its own place, states and
/// tooltip, and looks as its container does.
class GroupUIControl : public UIControl, public virtual IHaveSkin {
public:
    // The factory supplies the framework for the base class and the container, and stays at hand
    // through factory().
    explicit GroupUIControl(IUIFactory& factory);

    IUIFactory& factory() const { return *_factory; }
    const Ref<UIGroup>& container() const { return _container; }
    // The control has no native object of its own; the container's stands in for it.
    Ref<Object> nativePart() const override { return _container->nativePart(); }

    /// A control that lies beneath the control's own parts.
    const Ref<IBaseControl>& complexSkin() const { return _complexSkin; }
    virtual void setComplexSkin(const Ref<IBaseControl>& skin);
    /// Where the control's own parts begin in the container.
    int childrenStartIndex() const { return _complexSkin ? 1 : 0; }

    const Ref<UITexture>& skin() const override { return _container->skin(); }
    void setSkin(const Ref<UITexture>& skin) override { _container->setSkin(skin); }
    // Layout is virtual so that a derived control can direct it to an inner part. Access by name
    // through the class table reaches such an override too.
    virtual const Ref<UILayout>& layout() const { return _container->layout(); }
    virtual void setLayout(const Ref<UILayout>& layout) { _container->setLayout(layout); }

    double scaleX() const override { return _container->scaleX(); }
    void setScaleX(double scale) override { _container->setScaleX(scale); }
    double scaleY() const override { return _container->scaleY(); }
    void setScaleY(double scale) override { _container->setScaleY(scale); }
    void setUpScaleX(const Ref<UIFloat>& scale) override { _container->setUpScaleX(scale); }
    void setUpScaleY(const Ref<UIFloat>& scale) override { _container->setUpScaleY(scale); }
    double alpha() const override { return _container->alpha(); }
    void setAlpha(double alpha) override { _container->setAlpha(alpha); }
    int color() const override { return _container->color(); }
    void setColor(int color) override { _container->setColor(color); }
    const Value::List& filters() const override { return _container->filters(); }
    void setFilters(const Value::List& filters) override { _container->setFilters(filters); }
    bool visible() const override { return _container->visible(); }
    void setVisible(bool visible) override;
    void setParent(const Ref<ICanHaveChildren>& parent) override;
    UIPoint localToGlobal(const UIPoint& local) const override { return _container->localToGlobal(local); }

    // Place and size go through the container's ordinary setters, which fix them there. Rotation
    // alone uses the container's native setter.
    void setNativeX(double x) override { _container->setX(x); }
    void setNativeY(double y) override { _container->setY(y); }
    void setNativeWidth(double width) override { _container->setWidth(width); }
    void setNativeHeight(double height) override { _container->setHeight(height); }
    // Ends in the same call as setColor(), so whichever comes last decides the colour.
    void setNativeColor(int color) override { _container->setColor(color); }
    void setNativeRotation(double rotation) override { _container->setNativeRotation(rotation); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    Ref<IUIFactory> _factory;
    // Set once in the constructor and never replaced, which is why the forwarding methods don't
    // check it.
    Ref<UIGroup> _container;
    // Changed only by setComplexSkin(), which keeps it in step with index 0 of the container.
    Ref<IBaseControl> _complexSkin;
};

}  // namespace brinvale
