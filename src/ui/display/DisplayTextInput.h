#pragma once

#include "engine/display/Sprite.h"
#include "ui/display/DisplayLabel.h"

namespace brinvale {

/// A text that the player writes. While it is empty and has no focus, it shows a prompt.
class DisplayTextInput : public DisplayLabel, public virtual TextInput {
public:
    explicit DisplayTextInput(DisplayFramework& framework)
        : DisplayTextInput(framework, make<TextField>(), make<Sprite>()) {}
    void init() override;
    Ref<Label> clone() override;

    /// What the player has written, or was set.
    const std::string& text() const override { return textField()->text(); }
    void setText(const std::string& text) override;
    void setTextFormat(const Ref<UITextFormat>& format) override;
    /// With it, Enter begins another line.
    void setWordWrap(bool wrap) override;

    const std::string& promptText() const override { return _prompt->text(); }
    void setPromptText(const std::string& text) override { _prompt->setText(text); }
    const Ref<UITextFormat>& promptTextFormat() const override { return _prompt->textFormat(); }
    void setPromptTextFormat(const Ref<UITextFormat>& format) override { _prompt->setTextFormat(format); }
    bool displayAsPassword() const override { return textField()->isPassword(); }
    void setDisplayAsPassword(bool hide) override { textField()->setPassword(hide); }

    /// Every edit by the player; a text that is set tells nothing.
    UISignal<>& onChange() override { return _change; }
    UISignal<>& onEnter() override { return _enter; }
    /// Lets the player write here.
    void setFocus();

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double) override {}

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onScaleYUpdated() override;
    void onDispose() override;

private:
    DisplayTextInput(DisplayFramework& framework, const Ref<TextField>& field, const Ref<Sprite>& sprite);

    void edited();
    void keyReleased(const KeyEvent& event);
    void updatePrompt();
    void fitHeight();

    Ref<DisplayLabel> _prompt;
    UISignal0 _change, _enter;
};

}  // namespace brinvale
