#pragma once

#include "ui/base/IBaseControl.h"
#include "ui/base/UITexture.h"

// What controls can do, for whoever holds one without knowing its class. Ask with std::dynamic_pointer_cast.

namespace brinvale {

class UILayout;
class UIStateMachine;
class UITextFormat;

class ICanHaveChildren : public virtual IBaseControl {
public:
    /// An index beyond the end appends. Whoever adds a control that has a parent takes it out there first.
    virtual Ref<IBaseControl> addChild(const Ref<IBaseControl>& child) = 0;
    virtual Ref<IBaseControl> addChildAt(const Ref<IBaseControl>& child, int index) = 0;
    /// None, and no change, when it isn't a child.
    virtual Ref<IBaseControl> removeChild(const Ref<IBaseControl>& child) = 0;
    virtual Ref<IBaseControl> removeChildAt(int index) = 0;
    virtual void removeChildren() = 0;
    virtual Ref<IBaseControl> getChildAt(int index) const = 0;
    /// -1 when it isn't a child.
    virtual int getChildIndex(const IBaseControl* child) const = 0;
    virtual int numChildren() const = 0;

    virtual const Ref<UILayout>& layout() const = 0;
    virtual void setLayout(const Ref<UILayout>& layout) = 0;
};

class IHaveSkin : public virtual IBaseControl {
public:
    /// The texture that lies stretched beneath the control.
    virtual const Ref<UITexture>& skin() const = 0;
    virtual void setSkin(const Ref<UITexture>& skin) = 0;
};

/// A picture that can repeat its texture over its area instead of stretching it.
class ICanTile {
public:
    virtual ~ICanTile() = default;
    virtual void setTiled(bool tiled) = 0;
};

class IHaveText : public virtual IBaseControl {
public:
    virtual const std::string& text() const = 0;
    virtual void setText(const std::string& text) = 0;
    virtual const Ref<UITextFormat>& textFormat() const = 0;
    virtual void setTextFormat(const Ref<UITextFormat>& format) = 0;
    /// Breaks lines at the control's width, or at maxMeasuredWidth() where none is set.
    virtual bool wordWrap() const = 0;
    virtual void setWordWrap(bool wrap) = 0;
    /// Goes over the format's colour once it is set.
    virtual int textColor() const = 0;
    virtual void setTextColor(int color) = 0;
    virtual double maxMeasuredWidth() const = 0;
    virtual void setMaxMeasuredWidth(double width) = 0;
    /// The extent of the text as it is laid out.
    virtual double textWidth() const = 0;
    virtual double textHeight() const = 0;
};

class IHaveIcon : public virtual IBaseControl {
public:
    virtual const Ref<UITexture>& icon() const = 0;
    virtual void setIcon(const Ref<UITexture>& icon) = 0;
};

class IHaveInteraction : public virtual IBaseControl {
public:
    virtual UISignal<>& onTriggered() = 0;
    virtual UISignal<>& onMouseDown() = 0;
    virtual UISignal<>& onMouseUp() = 0;
    virtual UISignal<>& onMouseOver() = 0;
    virtual UISignal<>& onMouseOut() = 0;
    /// Positive when the wheel turns away from the player.
    virtual UISignal<double>& onMouseWheel() = 0;
};

class IHaveProgress : public virtual IBaseControl {
public:
    virtual double min() const = 0;
    virtual void setMin(double min) = 0;
    virtual double max() const = 0;
    virtual void setMax(double max) = 0;
    virtual double value() const = 0;
    virtual void setValue(double value) = 0;
    virtual UISignal<>& onValueChanged() = 0;
};

class ICanBeSelected : public virtual IBaseControl {
public:
    virtual bool selected() const = 0;
    virtual void setSelected(bool selected) = 0;
    virtual UISignal<bool>& onSelected() = 0;
};

/// A control with values for its own states: disabled, selected, under the pointer.
class IHaveInternalState {
public:
    virtual ~IHaveInternalState() = default;
    virtual void setInternalState(const Ref<UIStateMachine>& machine) = 0;
};

}  // namespace brinvale
