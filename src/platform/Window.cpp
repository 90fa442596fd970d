#include "platform/Window.h"

#define SDL_MAIN_HANDLED
#include <SDL.h>
#include <signal.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "base/Error.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Uncaught.h"
#include "platform/Limits.h"
#include "platform/Platform.h"
#include "platform/Touches.h"

namespace brinvale {

namespace {

constexpr int WHEEL_PER_NOTCH = 3;

struct NamedKey {
    std::string_view name;
    int code;
    SDL_Keycode native;
};
constexpr NamedKey KEYS[] = {
    {"backspace", keys::BACKSPACE, SDLK_BACKSPACE},
    {"tab", keys::TAB, SDLK_TAB},
    {"enter", keys::ENTER, SDLK_RETURN},
    {"enter", keys::ENTER, SDLK_KP_ENTER},
    {"shift", keys::SHIFT, SDLK_LSHIFT},
    {"shift", keys::SHIFT, SDLK_RSHIFT},
    {"control", keys::CONTROL, SDLK_LCTRL},
    {"control", keys::CONTROL, SDLK_RCTRL},
    {"alt", keys::ALT, SDLK_LALT},
    {"escape", keys::ESCAPE, SDLK_ESCAPE},
    {"space", keys::SPACE, SDLK_SPACE},
    {"pageup", keys::PAGE_UP, SDLK_PAGEUP},
    {"pagedown", keys::PAGE_DOWN, SDLK_PAGEDOWN},
    {"end", keys::END, SDLK_END},
    {"home", keys::HOME, SDLK_HOME},
    {"left", keys::LEFT, SDLK_LEFT},
    {"up", keys::UP, SDLK_UP},
    {"right", keys::RIGHT, SDLK_RIGHT},
    {"down", keys::DOWN, SDLK_DOWN},
    {"delete", keys::DELETE, SDLK_DELETE},
    {"back", keys::BACK, SDLK_AC_BACK},
    {"backquote", 192, SDLK_BACKQUOTE},
    {"[", 219, SDLK_LEFTBRACKET},
    {"]", 221, SDLK_RIGHTBRACKET},
};

int codeOf(const SDL_Keysym& key) {
    for (const auto& known : KEYS)
        if (known.native == key.sym) return known.code;
    if (key.sym >= SDLK_a && key.sym <= SDLK_z) return keys::A + (key.sym - SDLK_a);
    if (key.sym >= SDLK_0 && key.sym <= SDLK_9) return keys::DIGIT_0 + (key.sym - SDLK_0);
    if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12) return keys::F1 + (key.sym - SDLK_F1);
    // On keyboards of other scripts, letters go by their place.
    if (key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z)
        return keys::A + (key.scancode - SDL_SCANCODE_A);
    return 0;
}

TouchEvent touchOf(const SDL_TouchFingerEvent& finger, double width, double height) {
    const auto kind = finger.type == SDL_FINGERDOWN ? TouchEvent::BEGIN
                      : finger.type == SDL_FINGERUP ? TouchEvent::END
                                                    : TouchEvent::MOVE;
    return {kind, static_cast<int>(finger.fingerId), finger.x * width, finger.y * height};
}

Modifiers modifiersOf(int state) {
    return {(state & KMOD_SHIFT) != 0, (state & KMOD_CTRL) != 0, (state & KMOD_ALT) != 0};
}

[[noreturn]] void fail(const std::string& what) { throw Error(what + ": " + SDL_GetError()); }

}  // namespace

int keys::named(std::string_view name) {
    for (const auto& known : KEYS)
        if (known.name == name) return known.code;
    if (name.size() == 1) {
        const char c = name[0];
        if (c >= 'a' && c <= 'z') return A + (c - 'a');
        if (c >= 'A' && c <= 'Z') return c;
        if (c >= '0' && c <= '9') return c;
    }
    if (name.size() > 1 && (name[0] == 'f' || name[0] == 'F')) {
        const int number = parseLeadingInt(name.substr(1));
        if (number >= 1 && number <= 12) return F1 + number - 1;
    }
    return 0;
}

struct Window::Native {
    explicit Native(const Options& options) : options(options) {
        SDL_SetMainReady();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, options.offscreen ? "1" : "0");
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        if (options.offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("The display can't be used");
        if (!options.offscreen) hearHangUp();
        try {
            // Without a screen, SDL opens a window that nobody can see or close.
            const std::string_view driver = SDL_GetCurrentVideoDriver();
            if (!options.offscreen && (driver == "offscreen" || driver == "dummy"))
                throw Error("There is no screen to open a window on");
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
            SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
            SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
            if (options.offscreen) keepDriver();
            window = open(options.width, options.height);
            context = SDL_GL_CreateContext(window);
            if (!context) fail("OpenGL ES 3.0 can't be used");
            SDL_GL_SetSwapInterval(options.offscreen ? 0 : 1);
            if (!options.offscreen) fitScreen();
            SDL_StopTextInput();
        } catch (...) {
            close();
            throw;
        }
    }
    ~Native() { close(); }
    Native(const Native&) = delete;
    Native& operator=(const Native&) = delete;

    /// A terminal that closes asks the game to end as a log-out does, which SDL listens for.
    static void hearHangUp() {
        if (const auto known = ::signal(SIGHUP, [](int) { ::raise(SIGTERM); }); known != SIG_DFL)
            ::signal(SIGHUP, known);
    }

    /// The software driver takes long to load and leaves things behind when it goes: it stays for the next window.
    static void keepDriver() {
        [[maybe_unused]] static const bool kept = [] {
            return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
        }();
    }

    SDL_Window* open(int width, int height) const {
        const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        SDL_Window* opened = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                              width, height, flags);
        if (!opened) fail("The window can't be opened");
        return opened;
    }

    /// A window as large as the screen would hide its title bar or its lower edge.
    void fitScreen() const {
        constexpr int TITLE_BAR = 64;  // none is higher
        SDL_Rect room;
        int width = 0, height = 0, top = 0, left = 0, bottom = 0, right = 0;
        if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return;
        SDL_GetWindowSize(window, &width, &height);
        if (width < room.w && height < room.h - TITLE_BAR) return;
        // The desktop puts its frame around the window a moment after that has opened.
        for (int tries = 0; tries < 20 && top == 0; ++tries) {
            SDL_PumpEvents();
            SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
            if (top == 0) SDL_Delay(10);
        }
        room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
        if (width <= room.w && height <= room.h) return;
        SDL_SetWindowSize(window, std::min(width, room.w), std::min(height, room.h));
        SDL_SetWindowPosition(window, room.x + std::max(room.w - width, 0) / 2, room.y);
    }

    /// That it goes is no news of the window that takes its place.
    static void destroy(SDL_Window* window) {
        SDL_DestroyWindow(window);
        SDL_FlushEvent(SDL_WINDOWEVENT);
    }

    void close() {
        for (auto*& cursor : cursors)
            if (cursor) SDL_FreeCursor(std::exchange(cursor, nullptr));
        if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
        if (window) destroy(std::exchange(window, nullptr));
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void resize(int width, int height) {
        if (!options.offscreen) return SDL_SetWindowSize(window, width, height);
        // Off the screen a window's drawing area keeps its first size, so the context moves to another one. It
        // leaves the first before that goes: the driver frees what is gone only when a context moves.
        SDL_Window* next = open(width, height);
        SDL_GL_MakeCurrent(nullptr, nullptr);
        destroy(std::exchange(window, next));
        SDL_GL_MakeCurrent(next, context);
    }

    /// Pixels for each unit in which the system tells places.
    double scale() const {
        int units = 0, pixels = 0;
        SDL_GetWindowSize(window, &units, nullptr);
        SDL_GL_GetDrawableSize(window, &pixels, nullptr);
        return units > 0 ? static_cast<double>(pixels) / units : 1;
    }

    const Options options;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Cursor* cursors[2] = {};
};

void Window::showMessage(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void Window::init() {
    _native = std::make_shared<Native>(_options);
    SDL_GL_GetDrawableSize(_native->window, &_width, &_height);
    platform().loop()._window = weakOf(this);
}

void Window::onDispose() { _native.reset(); }

void Window::deliverInput() {
    if (!_native) return;
    collect();
    std::vector<Input> inputs;
    inputs.swap(_inputs);
    for (auto& input : inputs) {
        if (isDisposed()) return;
        guarded([&] { std::visit([this](auto& known) { deliver(known); }, input); });
    }
}

void Window::collect() {
    const double scale = _native->scale();
    const auto pointer = [&](PointerInput::Kind kind, double x, double y, double notches = 0) {
        push(PointerInput{kind, x * scale, y * scale, notches, modifiersOf(SDL_GetModState())});
    };
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_MOUSEMOTION:
                pointer(PointerInput::MOVE, event.motion.x, event.motion.y);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    pointer(event.type == SDL_MOUSEBUTTONDOWN ? PointerInput::PRESS : PointerInput::RELEASE,
                            event.button.x, event.button.y);
                break;
            case SDL_MOUSEWHEEL: {
                const double away = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                pointer(PointerInput::WHEEL, event.wheel.mouseX, event.wheel.mouseY, event.wheel.preciseY * away);
                break;
            }
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                guarded([&] { onTouch().dispatch(touchOf(event.tfinger, _width, _height)); });
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                push(KeyInput{event.type == SDL_KEYDOWN,
                              {codeOf(event.key.keysym), modifiersOf(event.key.keysym.mod), event.key.repeat != 0}});
                break;
            case SDL_TEXTINPUT:
                push(std::string(event.text.text));
                break;
            case SDL_TEXTEDITING:
                push(ComposedInput{event.edit.text});
                break;
            case SDL_TEXTEDITING_EXT:
                push(ComposedInput{event.editExt.text});
                SDL_free(event.editExt.text);
                break;
            case SDL_QUIT:
                push(CloseInput{});
                break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_SIZE_CHANGED: {
                        SizeInput size{};
                        SDL_GL_GetDrawableSize(_native->window, &size.width, &size.height);
                        size.done = true;
                        push(size);
                        break;
                    }
                    // A window that merely loses the focus can still be seen and heard: it stays active.
                    case SDL_WINDOWEVENT_SHOWN:
                    case SDL_WINDOWEVENT_RESTORED:
                    case SDL_WINDOWEVENT_MAXIMIZED:
                    case SDL_WINDOWEVENT_FOCUS_GAINED:
                        push(true);
                        break;
                    case SDL_WINDOWEVENT_HIDDEN:
                    case SDL_WINDOWEVENT_MINIMIZED:
                        push(false);
                        break;
                    case SDL_WINDOWEVENT_EXPOSED:
                        push(ExposeInput{});
                        break;
                    case SDL_WINDOWEVENT_LEAVE:
                        push(PointerInput{PointerInput::LEAVE, _pointer.x, _pointer.y});
                        break;
                }
                break;
        }
    }
}

void Window::deliver(PointerInput& input) {
    _pointer.x = input.x;
    _pointer.y = input.y;
    _pointer.modifiers = input.modifiers;
    switch (input.kind) {
        case PointerInput::PRESS:
            _pointer.isDown = true;
            return onPress.dispatch(_pointer);
        case PointerInput::MOVE:
            return onMove.dispatch(_pointer);
        case PointerInput::RELEASE:
            if (!std::exchange(_pointer.isDown, false)) return;
            return onRelease.dispatch(_pointer);
        case PointerInput::LEAVE:
            return onPointerLeave.dispatch();
        case PointerInput::WHEEL: {
            // Touch pads turn the wheel by small parts of a notch.
            _wheelRest += input.notches * WHEEL_PER_NOTCH;
            PointerEvent event = _pointer;
            event.wheel = toInt32(_wheelRest);
            _wheelRest -= event.wheel;
            if (event.wheel) onWheel.dispatch(event);
            return;
        }
    }
}

void Window::deliver(KeyInput& input) {
    KeyEvent& event = input.event;
    (input.down ? onKeyDown : onKeyUp).dispatch(event);
    if (input.down && event.code == keys::ESCAPE && !event.isDefaultPrevented) setFullScreen(false);
}

void Window::deliver(const std::string& text) { onText.dispatch(text); }
void Window::deliver(const ComposedInput& input) { onComposing.dispatch(input.text); }

void Window::deliver(SizeInput size) {
    size.width = std::clamp(size.width, 1, limits::PICTURE_SIDE);
    size.height = std::clamp(size.height, 1, limits::PICTURE_SIDE);
    if (!size.done) {
        const double scale = _native->scale();
        _native->resize(toInt32(roundHalfUp(size.width / scale)), toInt32(roundHalfUp(size.height / scale)));
    }
    if (size.width == _width && size.height == _height) return;
    _width = size.width;
    _height = size.height;
    onResize.dispatch(_width, _height);
}

void Window::deliver(bool active) {
    if (active == std::exchange(_active, active)) return;
    (active ? onActivate : onDeactivate).dispatch();
}

void Window::deliver(CloseInput) {
    if (onCloseRequest.isEmpty())
        platform().loop().quit();
    else
        onCloseRequest.dispatch();
}

void Window::makeCurrent() {
    if (_native && SDL_GL_MakeCurrent(_native->window, _native->context) != 0) fail("The window can't be drawn");
}

void Window::present() {
    if (_native) SDL_GL_SwapWindow(_native->window);
}

Ref<Bitmap> Window::capture() const {
    if (!_native) throw Error("A closed window has no picture");
    constexpr unsigned RGBA = 0x1908, UNSIGNED_BYTE = 0x1401, READ_FRAMEBUFFER = 0x8CA8, READ_BINDING = 0x8CAA;
    const auto getInteger = reinterpret_cast<void (*)(unsigned, int*)>(SDL_GL_GetProcAddress("glGetIntegerv"));
    const auto bindFramebuffer =
        reinterpret_cast<void (*)(unsigned, unsigned)>(SDL_GL_GetProcAddress("glBindFramebuffer"));
    const auto readPixels = reinterpret_cast<void (*)(int, int, int, int, unsigned, unsigned, void*)>(
        SDL_GL_GetProcAddress("glReadPixels"));

    Pixels pixels{_width, _height, Bytes(static_cast<std::size_t>(_width) * _height * 4)};
    int bound = 0;
    getInteger(READ_BINDING, &bound);
    bindFramebuffer(READ_FRAMEBUFFER, 0);
    readPixels(0, 0, _width, _height, RGBA, UNSIGNED_BYTE, pixels.rgba.data());
    bindFramebuffer(READ_FRAMEBUFFER, static_cast<unsigned>(bound));

    // OpenGL's rows begin at the bottom, and a window is never see-through.
    const std::size_t row = static_cast<std::size_t>(_width) * 4;
    for (int top = 0, bottom = _height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&pixels.rgba[top * row], &pixels.rgba[top * row] + row, &pixels.rgba[bottom * row]);
    for (std::size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return make<Bitmap>(std::move(pixels));
}

void Window::setCursor(Cursor cursor) {
    if (!_native || cursor == std::exchange(_cursor, cursor)) return;
    SDL_Cursor*& native = _native->cursors[cursor == Cursor::HAND];
    if (!native)
        native = SDL_CreateSystemCursor(cursor == Cursor::HAND ? SDL_SYSTEM_CURSOR_HAND : SDL_SYSTEM_CURSOR_ARROW);
    if (native) SDL_SetCursor(native);
}

void Window::setFullScreen(bool on) {
    if (!_native || isOffscreen() || on == _fullScreen) return;
    if (SDL_SetWindowFullscreen(_native->window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0)
        _fullScreen = on;
    else
        log.warn("The full screen can't be switched: {0}", {SDL_GetError()});
}

void Window::startTextInput(PixelRect area) {
    if (!_native || isOffscreen()) return;
    const double scale = _native->scale();
    const auto units = [&](int pixels) { return toInt32(pixels / scale); };
    const SDL_Rect place{units(area.x), units(area.y), units(area.width), units(area.height)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Window::stopTextInput() {
    if (_native && !isOffscreen()) SDL_StopTextInput();
}

std::string Window::clipboard() const {
    if (!_native) return "";
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Window::setClipboard(const std::string& text) {
    if (_native) SDL_SetClipboardText(text.c_str());
}

}  // namespace brinvale
