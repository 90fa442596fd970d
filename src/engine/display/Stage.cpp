/*
 * Connects the tree of display objects with the window and the engine. A Layer, set as the
 * engine's overlay, draws the stage and passes it the mouse; keys and text come from the window's
 * signals and go to the focused text field. Mouse input becomes a path from the object under the
 * pointer up to the stage, along which the signals are sent. Since listeners may remove objects or
 * move the focus at any step, paths hold strong references, and the focus is checked again before
 * it is used.
 */
#include "engine/display/Stage.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "base/Turn.h"
#include "engine/Engine.h"
#include "engine/display/StagePainter.h"
#include "engine/display/TextField.h"

namespace brinvale {

namespace {

// Held weakly, so current() gives null once nobody else keeps the stage.
struct Current {
    Weak<Stage> stage;
};

}  // namespace

/// Puts the stage on top of what the engine draws.
class Stage::Layer : public Overlay {
public:
    explicit Layer(Stage* stage) : _stage(weakOf(stage)) {}

    void render(Batcher& batcher) override {
        const auto stage = _stage.lock();
        if (!stage) return;
        _painter.begin(batcher);
        // Drops the focus of a field that has left the stage, even when no key is pressed.
        stage->presentFocus();
        stage->Sprite::draw(_painter, {}, {});
    }

    bool onMouse(const MouseInput& input) override {
        const auto stage = _stage.lock();
        return stage && stage->takeMouse(input);
    }
    Ref<Object> taker(const Point& point) override {
        const auto stage = _stage.lock();
        return stage ? stage->objectAt(point) : nullptr;
    }

protected:
    /// The engine goes with a restart of the game, and the stage moves on to the next one.
    void onDispose() override {
        _painter.clear();
        // The stage may be gone by the time this runs, hence the weak reference.
        Turn::later([stage = _stage] {
            if (const auto alive = stage.lock()) alive->attach();
        });
        Overlay::onDispose();
    }

private:
    Weak<Stage> _stage;
    StagePainter _painter;
};

Stage::Stage(Ref<Window> window) : _window(std::move(window)) {}

Ref<Stage> Stage::current() { return ProcessState::of<Current>().stage.lock(); }

void Stage::init() {
    ProcessState::of<Current>().stage = weakOf(this);
    // The window's listeners are added once here, while attach() runs again for a new engine and
    // renews what belongs to that one.
    attach();
    _window->onActivate.add(on<&Stage::activate>(this));
    _window->onDeactivate.add(on<&Stage::deactivate>(this));
    _window->onKeyDown.add(on<&Stage::pressKey>(this));
    _window->onKeyUp.add(on<&Stage::releaseKey>(this));
    _window->onText.add(on<&Stage::typeText>(this));
    _window->onComposing.add(on<&Stage::composeText>(this));
}

void Stage::attach() {
    // Disposing the stage disposes its layer too, whose delayed call then ends here.
    if (isDisposed()) return;
    _layer = make<Layer>(this);
    Engine::instance().setOverlay(_layer);
    Engine::instance().context().onMouse.add(on<&Stage::tellMouse>(this));
}

void Stage::onDispose() {
    _focus.reset();
    _layer->dispose();
    Sprite::onDispose();
}

void Stage::activate() {
    for (auto& [priority, signal] : _onActivate) signal.dispatch();
}

void Stage::deactivate() {
    for (auto& [priority, signal] : _onDeactivate) signal.dispatch();
}

// The innermost object comes first. The stage itself is left out, so a point that hits nothing but
// the stage gives an empty path, and takeMouse() then reports the input as not taken.
Stage::Path Stage::pathAt(const Point& point) {
    Path path;
    for (auto object = refOf(find(point).object); object && object.get() != this; object = object->parent())
        path.push_back(object);
    return path;
}

Ref<DisplayObject> Stage::objectAt(const Point& point) {
    const Path path = pathAt(point);
    return path.empty() ? nullptr : path.front();
}

bool Stage::takeMouse(const MouseInput& input) {
    const Point point{input.x, input.y};
    // When the pointer leaves, the empty path makes hover() send rollOut to all that was under it.
    const Path path = input.kind == MouseInput::LEAVE ? Path() : pathAt(point);
    // Locked before the switch, because UP resets _pressed and still needs the object.
    const auto pressed = _pressed.lock();
    const auto field = std::dynamic_pointer_cast<TextField>(path.empty() ? nullptr : path.front());

    hover(path, input);
    switch (input.kind) {
        case MouseInput::DOWN:
            _pressed = path.empty() ? nullptr : path.front();
            // Pressing anything but a field that takes the focus clears it.
            setFocus(field && field->takesFocus() ? field : nullptr);
            if (field) field->press(field->fromStage(point), input.modifiers.shift);
            tell(path, &Signals::down, input);
            break;
        case MouseInput::MOVE:
            // The selection follows the pointer even outside the field where the button went down.
            if (const auto selecting = std::dynamic_pointer_cast<TextField>(pressed); selecting && input.isDown)
                selecting->drag(selecting->fromStage(point));
            break;
        case MouseInput::UP: {
            _pressed.reset();
            Path released = path;
            // Released over nothing on the stage, the button is reported to the object where it
            // was pressed and to its parents, so they don't stay pressed.
            for (auto object = path.empty() ? pressed : nullptr; object && object.get() != this;
                 object = object->parent())
                released.push_back(object);
            tell(released, &Signals::up, input);
            // A click needs press and release on the same innermost object.
            if (path.empty() || path.front() != pressed) break;
            if (field) field->click(field->fromStage(point));
            tell(path, &Signals::click, input);
            break;
        }
        case MouseInput::WHEEL:
            if (field) field->setScrollLine(field->scrollLine() - input.wheel);
            tell(path, &Signals::wheel, input);
            break;
        case MouseInput::LEAVE:
            break;
    }
    return !path.empty();
}

/// The pointer is over every object of the path; those that it has left are told first.
void Stage::hover(const Path& path, const MouseInput& input) {
    const auto before = std::exchange(_hovered, {path.begin(), path.end()});
    // Example: the pointer goes from a button to a label in the same window. The window is struck
    // from "entered" and isn't told; the button gets rollOut, then the label rollOver. Objects are
    // left from the inside out and entered from the outside in.
    Path left, entered(path.rbegin(), path.rend());
    for (const auto& known : before)
        if (const auto object = known.lock(); object && std::erase(entered, object) == 0) left.push_back(object);
    tell(left, &Signals::rollOut, input);
    tell(entered, &Signals::rollOver, input);
    updateCursor(path, {input.x, input.y});
}

void Stage::tell(const Path& path, Signal Signals::*signal, const MouseInput& input) {
    // A click may close the window that it came from.
    for (const auto& object : path)
        if (object->_signals && !object->isDisposed()) (object->_signals.get()->*signal).dispatch(input);
}

// Remembers the result apart from _hand, so that setHandCursor(false) doesn't take the hand away
// over a button or link.
void Stage::updateCursor(const Path& path, const Point& point) {
    _overButton = std::ranges::any_of(path, [&](const Ref<DisplayObject>& object) {
        if (const auto* sprite = dynamic_cast<const Sprite*>(object.get())) return sprite->isButton();
        const auto* field = dynamic_cast<const TextField*>(object.get());
        return field && field->linkAt(field->fromStage(point));
    });
    _window->setCursor(_hand || _overButton ? Cursor::HAND : Cursor::ARROW);
}

void Stage::setHandCursor(bool hand) {
    _hand = hand;
    _window->setCursor(_hand || _overButton ? Cursor::HAND : Cursor::ARROW);
}

// Paths leave out the stage, so its own signals are served from here.
void Stage::tellMouse(const MouseInput& input) {
    switch (input.kind) {
        case MouseInput::DOWN:
            return onDown().dispatch(input);
        case MouseInput::MOVE:
            return onMove.dispatch(input);
        case MouseInput::UP:
            return onUp().dispatch(input);
        case MouseInput::WHEEL:
            return onWheel().dispatch(input);
        case MouseInput::LEAVE:
            return;
    }
}

// The new focus is stored before the old field hears of its loss, so a listener there sees the new
// state and may call setFocus() again. That inner call then wins, and this one stops.
void Stage::setFocus(const Ref<TextField>& field) {
    if (_focus == field) return;
    const auto before = std::exchange(_focus, field);
    if (before) before->changeFocus(false);
    if (_focus != field) return;  // a listener knew better
    if (!field) return _window->stopTextInput();
    // Either this field or something in the engine's context is written in, not both.
    Engine::instance().context().setFocus(nullptr);
    const Rect area = field->toStage().bounds(field->bounds());
    _window->startTextInput({toInt32(area.x), toInt32(area.y), toInt32(area.width), toInt32(area.height)});
    field->changeFocus(true);
}

bool Stage::isWriting() const { return (_focus && _focus->isEditable()) || Engine::instance().context().focus(); }

Ref<TextField> Stage::presentFocus() {
    if (_focus && (_focus->isDisposed() || _focus->stage().get() != this)) setFocus(nullptr);
    return _focus;
}

void Stage::pressKey(KeyEvent& event) {
    const auto field = presentFocus();
    onKeyDown.dispatch(event);
    // Also holds back the text that the same key would type, until releaseKey() clears it.
    _keepsText = event.isDefaultPrevented;
    // If a listener has moved the focus, the key goes neither to the old field nor to the new one.
    if (!field || field != _focus || event.isDefaultPrevented) return;
    if (event.code == keys::TAB)
        passFocus(event.modifiers.shift);
    else
        field->pressKey(event);
}

// Visits visible, editable fields in the order of the tree; what lies in a hidden sprite is
// skipped. If the focused field isn't among them, nothing happens.
void Stage::passFocus(bool backwards) {
    std::vector<Ref<TextField>> fields;
    const std::function<void(const Sprite&)> collect = [&](const Sprite& sprite) {
        for (const auto& child : sprite.children()) {
            if (!child->isVisible()) continue;
            if (const auto field = std::dynamic_pointer_cast<TextField>(child); field && field->isEditable())
                fields.push_back(field);
            if (const auto* inner = dynamic_cast<const Sprite*>(child.get())) collect(*inner);
        }
    };
    collect(*this);
    const auto present = std::ranges::find(fields, _focus);
    if (present == fields.end()) return;
    const auto place = static_cast<std::size_t>(present - fields.begin());
    // Wraps around at both ends: of three fields, backwards from 0 gives (0 + 2) % 3 = 2, and
    // forwards from 2 gives (2 + 1) % 3 = 0.
    const auto next = fields[(place + (backwards ? fields.size() - 1 : 1)) % fields.size()];
    setFocus(next);
    next->select(0, next->text().size());
}

void Stage::releaseKey(KeyEvent& event) {
    // Fetched before the listeners run, so the field that had the focus hears of the release even
    // if they move it.
    const auto field = presentFocus();
    _keepsText = false;
    onKeyUp.dispatch(event);
    if (field) field->onKeyUp.dispatch(event);
}

void Stage::typeText(const std::string& text) {
    if (const auto field = presentFocus(); field && !_keepsText) field->typeText(text);
}

// Unlike typed text, composed text isn't held back by _keepsText.
void Stage::composeText(const std::string& text) {
    if (const auto field = presentFocus()) field->composeText(text);
}

}  // namespace brinvale
