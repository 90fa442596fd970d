#pragma once

#include "ui/base/Controls.h"
#include "ui/gpu/GpuUIControl.h"

namespace brinvale {

class DisplayTextInput;
class GpuLabel;
class NativeTextLayer;

/// A text that the player writes. A native text field over the control does the writing, and only the prompt is drawn
/// by the engine; or the engine's own label does it, where the framework says so.
class GpuTextInput : public GpuUIControl, public virtual TextInput {
public:
    using GpuUIControl::GpuUIControl;
    void init() override;
    Ref<Label> clone() override;

    const std::string& text() const override { return _field->text(); }
    void setText(const std::string& text) override;
    const Ref<UITextFormat>& textFormat() const override { return _field->textFormat(); }
    void setTextFormat(const Ref<UITextFormat>& format) override { _field->setTextFormat(format); }
    int textColor() const override { return _field->textColor(); }
    void setTextColor(int color) override { _field->setTextColor(color); }
    bool wordWrap() const override { return _field->wordWrap(); }
    void setWordWrap(bool wrap) override { _field->setWordWrap(wrap); }
    double maxMeasuredWidth() const override { return _field->maxMeasuredWidth(); }
    void setMaxMeasuredWidth(double width) override { _field->setMaxMeasuredWidth(width); }
    double textWidth() const override { return _field->textWidth(); }
    double textHeight() const override { return _field->textHeight(); }

    const std::string& promptText() const override { return _prompt->text(); }
    void setPromptText(const std::string& text) override { _prompt->setText(text); }
    const Ref<UITextFormat>& promptTextFormat() const override { return _prompt->textFormat(); }
    void setPromptTextFormat(const Ref<UITextFormat>& format) override { _prompt->setTextFormat(format); }
    bool displayAsPassword() const override;
    void setDisplayAsPassword(bool hide) override;

    /// Once a frame at most, whoever has changed the text.
    UISignal<>& onChange() override { return _change; }
    UISignal<>& onEnter() override { return _enter; }
    bool focused() const { return _focused; }
    void setFocused(bool focused);
    /// What the player writes in; none where the engine's label does it.
    const Ref<DisplayTextInput>& nativeInput() const { return _input; }

    void setVisible(bool visible) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void onFrame();
    void onFocusIn() { setFocused(enabled() && visible()); }
    void onFocusOut() { setFocused(false); }
    void onClick(double x, double y);
    void writeNatively();
    void writeInLabel();
    void passFocus();
    void updatePrompt();

    Ref<Label> _prompt;
    Ref<Label> _field;  // what the text is written in: one of the next two
    Ref<DisplayTextInput> _input;
    Ref<GpuLabel> _label;
    Ref<NativeTextLayer> _layer;
    UISignal0 _change, _enter;
    std::string _lastText;
    bool _focused = false;
};

}  // namespace brinvale
