#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/Signal.h"
#include "platform/Bitmap.h"

namespace brinvale {

/// The codes of the keys that the game or its text fields ask for. Letters and digits have the codes of their capitals.
namespace keys {
enum Code : int {
    BACKSPACE = 8,
    TAB = 9,
    ENTER = 13,
    SHIFT = 16,
    CONTROL = 17,
    ALT = 18,
    ESCAPE = 27,
    SPACE = 32,
    PAGE_UP = 33,
    PAGE_DOWN = 34,
    END = 35,
    HOME = 36,
    LEFT = 37,
    UP = 38,
    RIGHT = 39,
    DOWN = 40,
    DELETE = 46,
    DIGIT_0 = 48,
    DIGIT_1 = 49,
    DIGIT_2 = 50,
    DIGIT_3 = 51,
    A = 65,
    F1 = 112,
    BACK = 16777238,  ///< the device's own
};
/// The code of a key by its name: "escape", "left", "a", "f5"; 0 for an unknown one.
int named(std::string_view name);
}  // namespace keys

struct Modifiers {
    bool shift = false, control = false, alt = false;
};

struct KeyEvent {
    int code = 0;
    Modifiers modifiers = {};
    bool isRepeat = false;

    /// Keeps the window from doing what this key does by itself: Escape leaves the full screen.
    void preventDefault() { isDefaultPrevented = true; }
    bool isDefaultPrevented = false;
};

struct PointerEvent {
    double x = 0, y = 0;  ///< pixels of the window
    bool isDown = false;  ///< the button, after this event
    int wheel = 0;        ///< 3 for one notch, above 0 away from the player
    Modifiers modifiers = {};
};

enum class Cursor { ARROW, HAND };

/// The game's window with its OpenGL ES 3.0 context, on a screen or off it. Events come in the first part of a turn.
/// Input that a test or a rehearsal puts in takes the same road as the player's.
class Window : public Object {
public:
    struct Options {
        std::string title = "Brinvale";
        int width = 1366, height = 768;
        bool offscreen = false;
    };
    explicit Window(Options options) : _options(std::move(options)) {}

    void init() override;

    /// A box of the desktop's, for when the game can show nothing itself. Comes back when the player has closed it.
    static void showMessage(const std::string& title, const std::string& text);

    /// Size of the drawing area in pixels.
    int width() const { return _width; }
    int height() const { return _height; }
    bool isOffscreen() const { return _options.offscreen; }
    bool isActive() const { return _active; }

    UISignal2<int, int> onResize;
    UISignal0 onActivate;
    UISignal0 onDeactivate;
    UISignal0 onExposed;       ///< the system has forgotten a part of what was shown
    UISignal0 onCloseRequest;  ///< the player closes the window; without a listener the loop quits
    UISignal1<KeyEvent&> onKeyDown;
    UISignal1<KeyEvent&> onKeyUp;
    UISignal1<const std::string&> onText;  ///< what was typed, UTF-8
    /// What an input method has composed so far; it ends with an empty text.
    UISignal1<const std::string&> onComposing;
    UISignal1<const PointerEvent&> onPress;
    UISignal1<const PointerEvent&> onMove;
    UISignal1<const PointerEvent&> onRelease;  ///< also when it happens outside the window
    UISignal1<const PointerEvent&> onWheel;
    UISignal0 onPointerLeave;

    /// Where the pointer is and whether its button is down.
    const PointerEvent& pointer() const { return _pointer; }

    // Input by hand. It arrives with the next turn, in this order.
    void press(double x, double y) { push(PointerInput{PointerInput::PRESS, x, y}); }
    void move(double x, double y) { push(PointerInput{PointerInput::MOVE, x, y}); }
    void release(double x, double y) { push(PointerInput{PointerInput::RELEASE, x, y}); }
    void wheel(double x, double y, double notches) { push(PointerInput{PointerInput::WHEEL, x, y, notches}); }
    void keyDown(int code, Modifiers modifiers = {}) { push(KeyInput{true, {code, modifiers}}); }
    void keyUp(int code, Modifiers modifiers = {}) { push(KeyInput{false, {code, modifiers}}); }
    void type(std::string_view text) { push(std::string(text)); }
    void compose(std::string_view text) { push(ComposedInput{std::string(text)}); }
    void resize(int width, int height) { push(SizeInput{width, height}); }
    void setActive(bool active) { push(active); }

    /// Makes this window's context the one that draws.
    void makeCurrent();
    /// Shows what was drawn.
    void present();
    /// What is drawn at the moment, before present().
    Ref<Bitmap> capture() const;

    void setCursor(Cursor cursor);
    Cursor cursor() const { return _cursor; }
    void setFullScreen(bool on);
    bool isFullScreen() const { return _fullScreen; }

    /// Between the two, keys are composed to text; the area tells input methods where it appears.
    void startTextInput(PixelRect area = {});
    void stopTextInput();

    std::string clipboard() const;
    void setClipboard(const std::string& text);

protected:
    void onDispose() override;

private:
    friend class Loop;

    struct PointerInput {
        enum Kind { PRESS, MOVE, RELEASE, WHEEL, LEAVE } kind;
        double x = 0, y = 0, notches = 0;
        Modifiers modifiers = {};
    };
    struct KeyInput {
        bool down;
        KeyEvent event;
    };
    struct SizeInput {
        int width, height;
        bool done = false;  ///< the system has already changed the window
    };
    struct ComposedInput {
        std::string text;
    };
    struct CloseInput {};
    struct ExposeInput {};
    using Input =
        std::variant<PointerInput, KeyInput, std::string, ComposedInput, SizeInput, bool, CloseInput, ExposeInput>;

    void push(Input input) { _inputs.push_back(std::move(input)); }
    bool hasInput() const { return !_inputs.empty(); }
    /// Tells the listeners what has come in since the last turn.
    void deliverInput();
    void collect();
    void deliver(PointerInput& input);
    void deliver(KeyInput& input);
    void deliver(const std::string& text);
    void deliver(const ComposedInput& input);
    void deliver(SizeInput size);
    void deliver(bool active);
    void deliver(CloseInput);
    void deliver(ExposeInput) { onExposed.dispatch(); }

    struct Native;
    Options _options;
    std::shared_ptr<Native> _native;
    std::vector<Input> _inputs;
    PointerEvent _pointer;
    int _width = 0, _height = 0;
    bool _active = true;
    bool _fullScreen = false;
    double _wheelRest = 0;
    Cursor _cursor = Cursor::ARROW;
};

}  // namespace brinvale
