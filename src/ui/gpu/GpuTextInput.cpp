/*
 * Takes typed text in a native field over the engine's picture or in a label that is given the
 * keys, with a prompt while it is empty and unfocused. init() chooses between the two, and _field
 * points to the chosen one, so that text, size and rotation take one path; _input and _label are
 * set only for their own kind. setFocused() passes the focus on to the field, while clicks or the
 * native field's focus events are listened to for the way back.
 */
#include "ui/gpu/GpuTextInput.h"

#include "engine/display/Stage.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/display/DisplayTextInput.h"
#include "ui/display/NativeTextLayer.h"
#include "ui/gpu/GpuLabel.h"

namespace brinvale {

void GpuTextInput::init() {
    _prompt = framework().createLabel();
    element()->addChild(std::dynamic_pointer_cast<GuiElement>(_prompt->nativePart()));
    element()->setMouseEnabled(true);
    element()->setMouseChildren(true);
    gpuFramework().useDisplayTextInput() ? writeNatively() : writeInLabel();
    framework().addFrameListener(on<&GpuTextInput::onFrame>(this));
}

void GpuTextInput::writeNatively() {
    // The layer comes first, as the field is made with its framework.
    _layer = make<NativeTextLayer>(*this);
    _field = _input = make<DisplayTextInput>(*_layer->framework());
    _layer->show(_input);
    _input->textField()->onFocusIn.add(on<&GpuTextInput::onFocusIn>(this));
    _input->textField()->onFocusOut.add(on<&GpuTextInput::onFocusOut>(this));
    _input->onEnter().add(on(this, "enter", [this] { _enter.dispatch(); }));
}

void GpuTextInput::writeInLabel() {
    _field = _label = make<GpuLabel>(gpuFramework());
    element()->addChild(_label->element());
    _label->onEnter().add(on(this, "enter", [this] { _enter.dispatch(); }));
    // A label's focus follows the clicks in the framework: onClick() takes it or gives it up by
    // where they land.
    framework().onMouseClick().add(on<&GpuTextInput::onClick>(this));
}

void GpuTextInput::onDispose() {
    framework().removeFrameListener(on<&GpuTextInput::onFrame>(this));
    framework().onMouseClick().remove(on<&GpuTextInput::onClick>(this));
    _field->setText("");
    _field->dispose();
    // Goes after the field, which was made with the layer's framework.
    if (_layer) _layer->dispose();
    _prompt->dispose();
    _change.removeAll();
    _enter.removeAll();
    GpuUIControl::onDispose();
}

Ref<Label> GpuTextInput::clone() { throw UIError("Not implemented yet."); }

void GpuTextInput::onFrame() {
    if (text() == _lastText) return;
    // Stored before the signal, so that a text set by a listener is noticed in the next frame.
    // Texts from setText() are reported this way too, but one that changes and changes back
    // between two frames is not.
    _lastText = text();
    _change.dispatch();
}

// Text

void GpuTextInput::setText(const std::string& text) {
    _field->setText(text);
    updatePrompt();
}

// Only the native field can hide its letters; with a label this stays false and the setter does
// nothing.
bool GpuTextInput::displayAsPassword() const { return _input && _input->displayAsPassword(); }

void GpuTextInput::setDisplayAsPassword(bool hide) {
    if (_input) _input->setDisplayAsPassword(hide);
}

// Focus

void GpuTextInput::setFocused(bool focused) {
    if (focused == _focused) return;
    // Set before the focus is passed on, so that a call coming back from the field with the same
    // value ends above.
    _focused = focused;
    updatePrompt();
    passFocus();
}

void GpuTextInput::passFocus() {
    if (_label) return _label->setFocus(_focused);
    const auto stage = Stage::current();
    // Nothing to do if the stage agrees already. When the focus has moved on to another field,
    // this keeps the last line from taking it away there.
    if (!stage || (stage->focus() == _input->textField()) == _focused) return;
    if (_focused)
        _input->setFocus();
    else
        stage->setFocus(nullptr);
}

void GpuTextInput::onClick(double x, double y) {
    const UIPoint corner = localToGlobal({});
    // The left and top edges belong to the input, the right and bottom ones don't: at 100 and 50
    // wide, a click at 100 is inside and one at 150 is outside.
    const bool isInside = x >= corner.x && y >= corner.y && x < corner.x + width() && y < corner.y + height();
    setFocused(enabled() && visible() && isInside);
}

void GpuTextInput::updatePrompt() { _prompt->setVisible(!_focused && text().empty()); }

// Place

void GpuTextInput::setVisible(bool visible) {
    GpuUIControl::setVisible(visible);
    // A native field is shown through a layer of its own, so it has to be told separately.
    _field->setVisible(visible);
}

void GpuTextInput::setNativeWidth(double width) {
    // Prompt and field get the same size, and below the same rotation, so that one stands where
    // the other writes.
    _prompt->setWidth(width);
    _field->setWidth(width);
}

void GpuTextInput::setNativeHeight(double height) {
    _prompt->setHeight(height);
    _field->setHeight(height);
}

void GpuTextInput::setNativeRotation(double degrees) {
    _prompt->setRotation(degrees);
    _field->setRotation(degrees);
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
