#include "ui/gpu/GpuTextInput.h"

#include "engine/display/Stage.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/display/DisplayTextInput.h"
#include "ui/display/NativeTextLayer.h"

namespace brinvale {

void GpuTextInput::init() {
    _prompt = framework().createLabel();
    element()->addChild(std::dynamic_pointer_cast<GuiElement>(_prompt->nativePart()));
    element()->setMouseEnabled(true);
    element()->setMouseChildren(true);

    _layer = make<NativeTextLayer>(*this);
    _input = make<DisplayTextInput>(*_layer->framework());
    _layer->show(_input);
    _input->textField()->onFocusIn.add(on<&GpuTextInput::onFocusIn>(this));
    _input->textField()->onFocusOut.add(on<&GpuTextInput::onFocusOut>(this));
    _input->onEnter().add(on(this, "enter", [this] { _enter.dispatch(); }));
    framework().addFrameListener(on<&GpuTextInput::onFrame>(this));
}

void GpuTextInput::onDispose() {
    framework().removeFrameListener(on<&GpuTextInput::onFrame>(this));
    _input->setText("");
    _input->dispose();
    _layer->dispose();
    _prompt->dispose();
    _change.removeAll();
    _enter.removeAll();
    GpuUIControl::onDispose();
}

Ref<Label> GpuTextInput::clone() { throw UIError("Not implemented yet."); }

void GpuTextInput::onFrame() {
    if (text() == _lastText) return;
    _lastText = text();
    _change.dispatch();
}

// Text

const std::string& GpuTextInput::text() const { return _input->text(); }

void GpuTextInput::setText(const std::string& text) {
    _input->setText(text);
    updatePrompt();
}

const Ref<UITextFormat>& GpuTextInput::textFormat() const { return _input->textFormat(); }
void GpuTextInput::setTextFormat(const Ref<UITextFormat>& format) { _input->setTextFormat(format); }
int GpuTextInput::textColor() const { return _input->textColor(); }
void GpuTextInput::setTextColor(int color) { _input->setTextColor(color); }
bool GpuTextInput::wordWrap() const { return _input->wordWrap(); }
void GpuTextInput::setWordWrap(bool wrap) { _input->setWordWrap(wrap); }
double GpuTextInput::maxMeasuredWidth() const { return _input->maxMeasuredWidth(); }
void GpuTextInput::setMaxMeasuredWidth(double width) { _input->setMaxMeasuredWidth(width); }
double GpuTextInput::textWidth() const { return _input->textWidth(); }
double GpuTextInput::textHeight() const { return _input->textHeight(); }
bool GpuTextInput::displayAsPassword() const { return _input->displayAsPassword(); }
void GpuTextInput::setDisplayAsPassword(bool hide) { _input->setDisplayAsPassword(hide); }

// Focus

void GpuTextInput::setFocused(bool focused) {
    if (focused == _focused) return;
    _focused = focused;
    updatePrompt();
    const auto stage = Stage::current();
    if (!stage || (stage->focus() == _input->textField()) == focused) return;
    if (focused)
        _input->setFocus();
    else
        stage->setFocus(nullptr);
}

void GpuTextInput::updatePrompt() { _prompt->setVisible(!_focused && text().empty()); }

// Place

void GpuTextInput::setVisible(bool visible) {
    GpuUIControl::setVisible(visible);
    _input->setVisible(visible);
}

void GpuTextInput::setNativeWidth(double width) {
    _prompt->setWidth(width);
    _input->setWidth(width);
}

void GpuTextInput::setNativeHeight(double height) {
    _prompt->setHeight(height);
    _input->setHeight(height);
}

const ClassTable& GpuTextInput::classTable() {
    static const ClassTable table =
        textTable<GpuTextInput>("TextInput", UIControl::classTable())
            .property("promptText", "String", &GpuTextInput::promptText, &GpuTextInput::setPromptText)
            .property("promptTextFormat", "UITextFormat", &GpuTextInput::promptTextFormat,
                      &GpuTextInput::setPromptTextFormat)
            .property("displayAsPassword", "Bool", &GpuTextInput::displayAsPassword,
                      &GpuTextInput::setDisplayAsPassword)
            .property("focused", "Bool", &GpuTextInput::focused, &GpuTextInput::setFocused)
            // Views may say so, but every text is followed alike.
            .property(
                "changesOften", "Bool", [](const GpuTextInput&) { return false; }, +[](GpuTextInput&, const Value&) {})
            .creatable(madeWithFramework<GpuTextInput, GpuFramework>);
    return table;
}

}  // namespace brinvale
