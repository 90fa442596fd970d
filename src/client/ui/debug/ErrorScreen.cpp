/*
 * Draws a dimmed cover over the whole stage with a white box in the middle that holds message,
 * button and title. init() puts the parts together once, and position() fits cover and box to the
 * stage, first then and again at each resize. The button disposes the screen and starts the game,
 * if there is one.
 */
#include "client/ui/debug/ErrorScreen.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/service/localization/Localization.h"
#include "client/service/screens/IGame.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"

namespace brinvale {

namespace {

constexpr double ERROR_BOX_SIDE = 400;
constexpr Rect ERROR_BUTTON_AREA{0, 0, 120, 30};
constexpr int ERROR_BUTTON_COLOR = 0x5EB5, ERROR_BUTTON_OVER_COLOR = 0x80F7;

/// One bold line, as large as its text, in the middle of that width.
Ref<TextField> centredLine(const std::string& text, double size, int color, double width) {
    const auto line = make<TextField>();
    line->setDefaultFormat({.font = "Verdana", .size = size, .color = color, .bold = true});
    line->setSelectable(false);
    line->setText(text);
    line->setAutoSize(TextAlign::LEFT);
    line->setX(roundHalfUp((width - line->width()) / 2));
    return line;
}

}  // namespace

void ErrorScreen::init() {
    _box->setFill({0, 0, ERROR_BOX_SIDE, ERROR_BOX_SIDE}, 0xFFFFFF);
    addChild(_box);
    addText();
    addButton();
    addTitle();
    _stage.onResize().add(on<&ErrorScreen::position>(this));
    // Resize events tell of later changes only, so the first layout is done by hand.
    position();
}

void ErrorScreen::addText() {
    const auto text = make<TextField>();
    text->setDefaultFormat({.font = "Verdana", .size = 12});
    text->setWordWrap(true);
    text->setMultiline(true);
    text->setText(_message.text);
    text->setX(20), text->setY(50), text->setWidth(360), text->setHeight(300);
    _box->addChild(text);
}

void ErrorScreen::addButton() {
    // An error may come before the context or the localization exists, hence the fixed word.
    const bool hasTexts = GameContext::exists() && context().find<Localization>();
    const auto label = centredLine(hasTexts ? localized("KTCLMA013") : "RELOAD", 14, 0xFFFFFF, ERROR_BUTTON_AREA.width);
    label->setY(roundHalfUp((ERROR_BUTTON_AREA.height - label->height()) / 2));
    _button->addChild(label);
    _button->setFill(ERROR_BUTTON_AREA, ERROR_BUTTON_COLOR);
    _button->setX((ERROR_BOX_SIDE - ERROR_BUTTON_AREA.width) / 2), _button->setY(360);
    _button->setButton(true);
    // Keeps the label from taking the pointer itself, so roll-overs and clicks belong to the
    // button as a whole.
    _button->setMouseChildren(false);
    _button->onRollOver().add(
        on(this, "over", [this] { _button->setFill(ERROR_BUTTON_AREA, ERROR_BUTTON_OVER_COLOR); }));
    _button->onRollOut().add(on(this, "out", [this] { _button->setFill(ERROR_BUTTON_AREA, ERROR_BUTTON_COLOR); }));
    _button->onClick().add(on<&ErrorScreen::reload>(this));
    _box->addChild(_button);
}

void ErrorScreen::addTitle() {
    const auto title = centredLine(_message.title, 18, 0x555555, ERROR_BOX_SIDE);
    title->setY(20);
    _box->addChild(title);
}

void ErrorScreen::position() {
    setFill({0, 0, _stage.width(), _stage.height()}, 0x000000, 0.4);
    // On a stage 1000 wide the box starts at 300; on one narrower than 400 the result is negative
    // and the box runs over both sides.
    _box->setX(roundHalfUp((_stage.width() - ERROR_BOX_SIDE) / 2));
    _box->setY(roundHalfUp((_stage.height() - ERROR_BOX_SIDE) / 2));
}

void ErrorScreen::reload() {
    dispose();
    if (auto* game = GameContext::exists() ? context().game() : nullptr) game->start();
}

}  // namespace brinvale
