#include <SDL.h>

#include "doubles/TestPlatform.h"
#include "platform/Window.h"

using namespace brinvale;

namespace {

/// What a player does, as a line of text that a test can compare.
struct InputTest : testing::Test {
    void SetUp() override {
        window->onPress.add(unowned([this](const PointerEvent& e) { note("press", e); }));
        window->onMove.add(unowned([this](const PointerEvent& e) { note("move", e); }));
        window->onRelease.add(unowned([this](const PointerEvent& e) { note("release", e); }));
        window->onWheel.add(unowned([this](const PointerEvent& e) { note("wheel" + std::to_string(e.wheel), e); }));
        window->onKeyDown.add(unowned([this](KeyEvent& e) {
            heard += "key" + std::to_string(e.code) + (e.modifiers.control ? "+control " : " ");
        }));
        window->onText.add(unowned([this](const std::string& text) { heard += "text:" + text + " "; }));
        window->onResize.add(unowned([this](int width, int height) {
            heard += "size" + std::to_string(width) + "x" + std::to_string(height) + " ";
        }));
        window->onActivate.add(unowned([this] { heard += "active "; }));
        window->onDeactivate.add(unowned([this] { heard += "away "; }));
    }
    void note(const std::string& what, const PointerEvent& event) {
        heard += what + "@" + std::to_string(static_cast<int>(event.x)) + (event.isDown ? "down " : "up ");
    }

    TestPlatform machine;
    Ref<Window> window = make<Window>(Window::Options{.width = 320, .height = 200, .offscreen = true});
    std::string heard;
};

TEST_F(InputTest, ReachesTheListenersInTheOrderInWhichItCame) {
    window->press(10, 5);
    window->move(-20, 5);
    window->release(-20, 5);
    window->wheel(30, 5, 0.5);
    window->wheel(30, 5, 0.5);
    window->keyDown(keys::named("escape"), {.control = true});
    window->type("Möwe");
    window->resize(640, 360);
    window->setActive(false);
    window->setActive(false);
    window->setActive(true);
    EXPECT_EQ(heard, "");
    machine.advance(0);
    EXPECT_EQ(heard,
              "press@10down move@-20down release@-20up wheel1@30up wheel2@30up key27+control text:Möwe size640x360 "
              "away active ");
}

TEST_F(InputTest, UnderstandsTheDesktop) {
    window->onExposed.add(unowned([this] { heard += "exposed "; }));
    machine.advance(0);
    heard.clear();
    SDL_Event events[] = {
        {.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 10, .y = 5}},
        {.motion = {.type = SDL_MOUSEMOTION, .x = 20, .y = 5}},
        {.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = 20, .y = 5}},
        {.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .x = 20, .y = 5}},
        {.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = 1, .mouseX = 30, .mouseY = 5}},
        {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE, .mod = KMOD_LCTRL}}},
        {.text = {.type = SDL_TEXTINPUT, .text = "Möwe"}},
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}},
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_RESTORED}},
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}},
    };
    for (SDL_Event& event : events) SDL_PushEvent(&event);
    machine.advance(0);
    EXPECT_EQ(heard, "press@10down move@20down release@20up wheel3@30up key27+control text:Möwe away active exposed ");
}

TEST_F(InputTest, SurvivesAListenerThatClosesTheWindow) {
    window->onPress.add(on(window.get(), "close", [this] { window->dispose(); }));
    window->press(1, 1);
    window->release(1, 1);
    machine.advance(100);
    EXPECT_EQ(heard, "press@1down ");
    window.reset();
    machine.advance(100);
    EXPECT_EQ(machine.window(), nullptr);
}

TEST_F(InputTest, DrawsInItsWholeSizeAfterAResize) {
    window->resize(700, 500);
    machine.advance(0);
    const auto clearColor =
        reinterpret_cast<void (*)(float, float, float, float)>(SDL_GL_GetProcAddress("glClearColor"));
    const auto clear = reinterpret_cast<void (*)(unsigned)>(SDL_GL_GetProcAddress("glClear"));
    clearColor(1, 0.5f, 0, 0);
    clear(0x4000);
    const auto picture = window->capture();
    EXPECT_EQ(picture->width(), 700);
    EXPECT_EQ(picture->pixel(0, 0), 0xFFFF8000u);
    EXPECT_EQ(picture->pixel(699, 499), 0xFFFF8000u);
}

}  // namespace
