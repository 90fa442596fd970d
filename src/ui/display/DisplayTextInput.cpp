/*
 * Makes a label editable: a sprite holds the text field and, beneath it, the field of a second
 * label that serves as the prompt. Focus and set texts decide whether the prompt is seen, while
 * edits and released keys are passed on as the control's own signals. The height the layout gives
 * is for the prompt; the text field takes its height from its text through fitHeight().
 */
#include "ui/display/DisplayTextInput.h"

#include "engine/display/Stage.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/UITextFormat.h"

namespace brinvale {

DisplayTextInput::DisplayTextInput(DisplayFramework& framework, const Ref<TextField>& field, const Ref<Sprite>& sprite)
    : DisplayLabel(framework, field, sprite), _prompt(make<DisplayLabel>(framework)) {
    // Only the prompt's field joins the sprite, and it goes first, so the written text is drawn
    // over it.
    sprite->addChild(_prompt->textField());
    sprite->addChild(field);
}

void DisplayTextInput::init() {
    // The label's setup comes first, as it turns off selecting and the mouse, which are turned on
    // again here.
    DisplayLabel::init();
    TextField& field = *textField();
    field.setEditable(true);
    field.setSelectable(true);
    field.setMultiline(false);
    field.setMouseEnabled(true);
    field.onFocusIn.add(on<&DisplayTextInput::updatePrompt>(this));
    field.onFocusOut.add(on<&DisplayTextInput::updatePrompt>(this));
    field.onChange.add(on<&DisplayTextInput::edited>(this));
    field.onKeyUp.add(on<&DisplayTextInput::keyReleased>(this));
    // The press is heard on the whole sprite, so a click beside the text field, on the prompt,
    // also gives the focus.
    object().onDown().add(on<&DisplayTextInput::setFocus>(this));
}

void DisplayTextInput::onDispose() {
    _change.removeAll();
    _enter.removeAll();
    _prompt->dispose();
    DisplayLabel::onDispose();
}

Ref<Label> DisplayTextInput::clone() {
    const auto copy = framework().createTextInput();
    // text() is overridden here, so the copy gets what the player has written.
    copyText(*copy);
    copy->setPromptText(promptText());
    copy->setPromptTextFormat(promptTextFormat());
    copy->setDisplayAsPassword(displayAsPassword());
    return copy;
}

void DisplayTextInput::setText(const std::string& text) {
    DisplayLabel::setText(text);
    updatePrompt();
    fitHeight();
}

void DisplayTextInput::setTextFormat(const Ref<UITextFormat>& format) {
    DisplayLabel::setTextFormat(format);
    fitHeight();
}

void DisplayTextInput::setWordWrap(bool wrap) {
    DisplayLabel::setWordWrap(wrap);
    // Without wrapping the field is a single line.
    textField()->setMultiline(wrap);
    fitHeight();
}

void DisplayTextInput::setFocus() {
    // Off the stage there is no focus to take, and the call does nothing.
    if (const auto stage = textField()->stage()) stage->setFocus(textField());
}

void DisplayTextInput::edited() {
    fitHeight();
    _change.dispatch();
}

void DisplayTextInput::keyReleased(const KeyEvent& event) {
    // Sent on release and also when wrapping is on, where Enter begins a line as well.
    if (event.code == keys::ENTER) _enter.dispatch();
}

void DisplayTextInput::updatePrompt() { _prompt->setVisible(text().empty() && !textField()->hasFocus()); }

/// The field is as high as its text, so that the player finds it where the letters are.
void DisplayTextInput::fitHeight() {
    TextField& field = *textField();
    const double width = field.width();
    // Switching the automatic size on and off again makes the field take its text's size once.
    // That can change the width too, so the old one is put back. The height comes fresh from the
    // text each time, so the margins don't add up over repeated calls.
    field.setAutoSize(TextAlign::LEFT);
    field.setAutoSize(std::nullopt);
    field.setWidth(width);
    field.setHeight(field.height() + 2 * TextField::MARGIN);
}

void DisplayTextInput::setNativeWidth(double width) {
    DisplayLabel::setNativeWidth(width);
    _prompt->setWidth(width);
}

void DisplayTextInput::setNativeHeight(double height) {
    _prompt->setHeight(height);
    fitHeight();
}

void DisplayTextInput::onScaleYUpdated() {
    // The prompt is scaled first, because the label's version ends by calling the native size
    // setters, which size the prompt too.
    _prompt->textField()->setScaleX(fontScale());
    _prompt->textField()->setScaleY(fontScale());
    DisplayLabel::onScaleYUpdated();
}

const ClassTable& DisplayTextInput::classTable() {
    static const ClassTable table =
        ClassTable::of<DisplayTextInput>("TextInput", DisplayLabel::classTable())
            .property("promptText", "String", &DisplayTextInput::promptText, &DisplayTextInput::setPromptText)
            .property("promptTextFormat", "UITextFormat", &DisplayTextInput::promptTextFormat,
                      &DisplayTextInput::setPromptTextFormat)
            .property("displayAsPassword", "Bool", &DisplayTextInput::displayAsPassword,
                      &DisplayTextInput::setDisplayAsPassword)
            .creatable(madeWithFramework<DisplayTextInput, DisplayFramework>);
    return table;
}

}  // namespace brinvale
