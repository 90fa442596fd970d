#pragma once

#include <vector>

#include "ui/base/Behaviours.h"

// The controls that every back-end brings, as controllers hold them.

namespace brinvale {

class Position;
class SpineBoneBinding;
class UIFramework;

class Group : public virtual IHaveSkin, public virtual ICanHaveChildren {
public:
    /// Takes the pointer over the whole area, not only over its children.
    virtual bool blocking() const = 0;
    virtual void setBlocking(bool blocking) = 0;
    /// Shows nothing of its children beyond its own edges.
    virtual bool clipContent() const = 0;
    virtual void setClipContent(bool clip) = 0;
    virtual void setMeasuredWidth(double width) = 0;
    virtual void setMeasuredHeight(double height) = 0;
};

class Label : public virtual IHaveText {
public:
    /// A new label that looks the same and shares the layout data, the text format and the tooltip; it hangs nowhere.
    virtual Ref<Label> clone() = 0;
};

class TextInput : public virtual Label {
public:
    /// Shown while the text is empty and nobody types.
    virtual const std::string& promptText() const = 0;
    virtual void setPromptText(const std::string& text) = 0;
    virtual const Ref<UITextFormat>& promptTextFormat() const = 0;
    virtual void setPromptTextFormat(const Ref<UITextFormat>& format) = 0;
    virtual bool displayAsPassword() const = 0;
    virtual void setDisplayAsPassword(bool hide) = 0;
    virtual UISignal<>& onChange() = 0;
    virtual UISignal<>& onEnter() = 0;
};

/// A picture. Without a size of its own it takes that of its skin.
class Image : public virtual IHaveSkin {
public:
    virtual UIFramework& framework() const = 0;
    /// A new image that looks the same and shares the layout data and the tooltip; it hangs nowhere.
    virtual Ref<Image> clone() = 0;
    /// The part of the texture that shows; all of it when there is none.
    virtual const Ref<Position>& cutOut() const = 0;
    virtual void setCutOut(const Ref<Position>& cutOut) = 0;
};

/// A skeletal animation from the UI package.
class ISpineUIControl : public virtual IBaseControl {
public:
    virtual void setTriggerButton(const Ref<IHaveInteraction>& button) = 0;
    virtual void setJson(const std::string& name) = 0;
    virtual const std::string& animation() const = 0;
    virtual void setAnimation(const std::string& name) = 0;
    virtual void setPlayOnStart(bool play) = 0;
    virtual void setBindings(const std::vector<Ref<SpineBoneBinding>>& bindings) = 0;
    virtual UISignal<IBaseControl&>& onAnimationFinished() = 0;
    virtual void play(const std::string& name) = 0;
};

}  // namespace brinvale
