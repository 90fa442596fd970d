#pragma once

#include "ui/base/Controls.h"
#include "ui/gpu/GpuUIControl.h"

namespace brinvale {

class DisplayTextInput;
class NativeTextLayer;

/// A text that the player writes. A native text field over the control does the writing; only the prompt is drawn by
/// the engine.
class GpuTextInput : public GpuUIControl, public virtual TextInput {
public:
    using GpuUIControl::GpuUIControl;
    void init() override;
    Ref<Label> clone() override;

    const std::string& text() const override;
    void setText(const std::string& text) override;
    const Ref<UITextFormat>& textFormat() const override;
    void setTextFormat(const Ref<UITextFormat>& format) override;
    int textColor() const override;
    void setTextColor(int color) override;
    bool wordWrap() const override;
    void setWordWrap(bool wrap) override;
    double maxMeasuredWidth() const override;
    void setMaxMeasuredWidth(double width) override;
    double textWidth() const override;
    double textHeight() const override;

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
    /// What the player writes in.
    const Ref<DisplayTextInput>& nativeInput() const { return _input; }

    void setVisible(bool visible) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override { _prompt->setRotation(degrees); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void onFrame();
    void onFocusIn() { setFocused(enabled() && visible()); }
    void onFocusOut() { setFocused(false); }
    void updatePrompt();

    Ref<NativeTextLayer> _layer;
    Ref<DisplayTextInput> _input;
    Ref<Label> _prompt;
    UISignal0 _change, _enter;
    std::string _lastText;
    bool _focused = false;
};

}  // namespace brinvale
