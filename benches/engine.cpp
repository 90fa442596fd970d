/*
 * Measures what a resting interface costs in the machine's real loop, and how fast 5000 turned and
 * tinted sprites are drawn compared with SDL's renderer. For the sprites, both sides share one
 * list of states and one atlas, and each ends by reading a pixel back, so that finished pictures
 * are compared. The two draw in separate windows with separate contexts, so the engine has to make
 * its own current again before it draws. The idle figure comes first and lets go of its machine
 * before the test engine is made.
 */
#include <SDL.h>
#include <epoxy/gl.h>

#include <ctime>
#include <thread>

#include "benches/Bench.h"
#include "doubles/TestEngine.h"
#include "engine/Camera.h"
#include "engine/GuiComponent.h"

using namespace brinvale;

namespace {

constexpr int WIDTH = 1366, HEIGHT = 768, SPRITES = 5000, SIZE = 32, ATLAS = 256;

struct SpriteState {
    double x, y, angle;
    int picture;
    SDL_Color tint;
};

std::vector<SpriteState> scattered() {
    std::vector<SpriteState> sprites;
    std::uint32_t dice = 1;
    // A fixed seed gives the same scene in every run. The product wraps at 32 bits by design, and
    // the lowest eight bits are dropped because they repeat quickly in such a generator. The first
    // roll is 1015568748 >> 8 = 3967065, which makes x = 201.
    const auto roll = [&](int sides) { return int((dice = dice * 1664525 + 1013904223) >> 8) % sides; };
    for (int i = 0; i < SPRITES; ++i) {
        // Between 64 and 255, so that no tint is close to black.
        const auto channel = [&] { return Uint8(64 + roll(192)); };
        // Values in braces are evaluated from left to right, so the order of the rolls is fixed
        // and the scene doesn't depend on the compiler.
        sprites.push_back({double(roll(WIDTH)),
                           double(roll(HEIGHT)),
                           roll(628) / 100.0,
                           roll(64),
                           {channel(), channel(), channel(), 255}});
    }
    return sprites;
}

/// Sixty-four round buoys in one picture, with soft edges.
Ref<Bitmap> buoys() {
    auto bitmap = make<Bitmap>(ATLAS, ATLAS);
    for (int y = 0; y < ATLAS; ++y)
        for (int x = 0; x < ATLAS; ++x) {
            // Measured from the middle of the 32-pixel cell, which lies between pixels 15 and 16.
            const double distance = std::hypot(x % SIZE - 15.5, y % SIZE - 15.5);
            // Opaque up to a distance of 15 and clear from 16 on; at 15.5 the alpha is 127, which
            // makes the soft edge.
            const auto alpha = std::uint32_t(std::clamp(16 - distance, 0.0, 1.0) * 255);
            bitmap->setPixel(x, y, alpha << 24 | (distance < 8 ? 0xFFFFFF : 0xD0A060));
        }
    return bitmap;
}

/// Both wait for the same: until a pixel of the finished picture can be read.
void waitForPicture() {
    std::uint32_t pixel = 0;
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
}

/// The same picture as a program without an engine would draw it, in a single call.
class PlainRenderer {
public:
    explicit PlainRenderer(const Bitmap& atlas) {
        // SDL keeps these attributes for the whole process, so any set for an earlier window would
        // shape this one too.
        SDL_GL_ResetAttributes();
        _window = SDL_CreateWindow("", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED);
        _texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, ATLAS, ATLAS);
        SDL_UpdateTexture(_texture, nullptr, atlas.data(), ATLAS * 4);
        SDL_SetTextureBlendMode(_texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(_texture, SDL_ScaleModeLinear);
        // Two triangles for each sprite, which share corners 0 and 2: sprite 1 gives 4, 5, 6 and
        // 4, 6, 7. The indices don't depend on the sprites' states, so they are built once.
        for (int i = 0; i < SPRITES; ++i)
            for (const int corner : {0, 1, 2, 0, 2, 3}) _indices.push_back(i * 4 + corner);
        _vertices.resize(SPRITES * 4);
    }
    ~PlainRenderer() {
        // In reverse order of creation, as the texture belongs to the renderer and the renderer to
        // the window.
        SDL_DestroyTexture(_texture);
        SDL_DestroyRenderer(_renderer);
        SDL_DestroyWindow(_window);
    }

    void draw(const std::vector<SpriteState>& sprites, double turn) {
        SDL_Vertex* vertex = _vertices.data();
        for (const auto& sprite : sprites) {
            // Half an edge, 16 pixels, turned by the angle. Sums and differences of the two values
            // give the four corners: at angle 0 the first lies at -16, -16 from the middle.
            const auto cosine = float(std::cos(sprite.angle + turn) * SIZE / 2);
            const auto sine = float(std::sin(sprite.angle + turn) * SIZE / 2);
            const auto x = float(sprite.x), y = float(sprite.y);
            // The atlas has eight pictures in a row: picture 10 is in column 2 and row 1, so u =
            // 0.25 and v = 0.125.
            const float u = float(sprite.picture % 8) / 8, v = float(sprite.picture / 8) / 8, size = 1.0f / 8;
            *vertex++ = {{x - cosine + sine, y - sine - cosine}, sprite.tint, {u, v}};
            *vertex++ = {{x + cosine + sine, y + sine - cosine}, sprite.tint, {u + size, v}};
            *vertex++ = {{x + cosine - sine, y + sine + cosine}, sprite.tint, {u + size, v + size}};
            *vertex++ = {{x - cosine - sine, y - sine + cosine}, sprite.tint, {u, v + size}};
        }
        SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
        SDL_RenderClear(_renderer);
        SDL_RenderGeometry(_renderer, _texture, _vertices.data(), int(_vertices.size()), _indices.data(),
                           int(_indices.size()));
        // SDL gathers its commands; without the flush, the pixel could be read before they have
        // been passed on to OpenGL.
        SDL_RenderFlush(_renderer);
        waitForPicture();
    }

private:
    SDL_Window* _window;
    SDL_Renderer* _renderer;
    SDL_Texture* _texture;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
};

/// A full screen of the interface on which nothing moves: what a second of the machine's own loop costs.
void idleFigure(Bench& bench) {
    if (!bench.wants("idle window")) return;
    constexpr int PANELS = 40, BUTTONS = 10;
    Platform machine;
    const auto window = make<Window>(Window::Options{.width = WIDTH, .height = HEIGHT, .offscreen = true});
    Engine& engine = Engine::instance();
    engine.initialize(window);
    const auto node = make<Node>(), cameraNode = make<Node>();
    engine.root()->addChild(node);
    node->addChild(cameraNode);
    node->setCameraGroup(1);
    const auto camera = cameraNode->setComponent(make<Camera>());
    camera->setGroup(1);
    camera->setViewport(WIDTH, HEIGHT);
    const auto gui = node->setComponent(make<GuiComponent>());
    const auto skin = make<TextureSkin>(engine.textures().create("buoys", buoys()));
    skin->setSlicesX(10, 20);
    skin->setSlicesY(10, 20);
    // Eight columns and five rows of panels with ten buttons each, so 400 buttons share one skin.
    for (int i = 0; i < PANELS; ++i) {
        const auto panel = make<GuiElement>();
        panel->setAnchorX(i % 8 * 160);
        panel->setAnchorY(i / 8 * 150);
        gui->root()->addChild(panel);
        for (int k = 0; k < BUTTONS; ++k) {
            const auto button = make<GuiElement>();
            button->setAnchorY(k * 14);
            button->setPreferredWidth(150);
            button->setPreferredHeight(12);
            button->setSkin(skin);
            panel->addChild(button);
        }
    }
    constexpr int SECONDS = 2;
    // Processor time as a share of the two seconds that the work is expected to last: 0.04 s of
    // work gives 2 %. Time spent asleep doesn't count.
    const auto share = [](const std::function<void()>& work) {
        const std::clock_t start = std::clock();
        work();
        return 100.0 * double(std::clock() - start) / CLOCKS_PER_SEC / SECONDS;
    };
    const auto run = [&] {
        // The loop runs until it is told to quit, so a timer ends it after two seconds.
        machine.timers().after(SECONDS * 1000, unowned([&] { machine.loop().quit(); }));
        machine.loop().run();
    };
    // Virtual machines take long to wake up, which no program can change.
    const auto onlyWake = [] {
        // Sleeps as many times as the loop has frames in two seconds; the cost of this is taken
        // off the figure.
        for (int frame = 0; frame < SECONDS * Loop::FRAMES_PER_SECOND; ++frame)
            std::this_thread::sleep_for(std::chrono::microseconds(1'000'000 / Loop::FRAMES_PER_SECOND));
    };
    // A first run that isn't measured, so that the work of the first frames stays out of the
    // figure.
    run();
    bench.figure("idle window", share(run) - share(onlyWake), "% of a core, beside waking up for each frame", 2);
    ProcessState::reset();
}

}  // namespace

void engineFigures(Bench& bench) {
    idleFigure(bench);
    if (!bench.wants("sprites")) return;
    TestEngine machine(WIDTH, HEIGHT);
    Engine& engine = Engine::instance();
    const auto sprites = scattered();
    const auto atlas = engine.textures().create("buoys", buoys());
    std::vector<Ref<Texture>> pictures;
    // Cut out in the order in which the plain renderer counts them, so that a sprite's picture
    // number means the same on both sides: number 10 starts at 64, 32.
    for (int i = 0; i < 64; ++i)
        pictures.push_back(
            engine.textures().createPart("buoy" + std::to_string(i), atlas, {i % 8 * 32.0, i / 8 * 32.0, SIZE, SIZE}));
    PlainRenderer plain(*atlas->bitmap());

    // Both sides advance the same angle, so no call repeats the picture of the one before.
    double turn = 0;
    bench.compare(
        "sprites", "SDL's renderer", 1,
        [&] {
            // The plain renderer has a context of its own, which may still be current from its
            // last turn.
            machine.window->makeCurrent();
            Batcher& batcher = engine.batcher();
            batcher.start(WIDTH, HEIGHT, 0);
            turn += 0.01;
            for (const auto& sprite : sprites)
                batcher.draw(*pictures[sprite.picture], sprite.x, sprite.y, 1, 1, sprite.angle + turn,
                             {sprite.tint.r / 255.0, sprite.tint.g / 255.0, sprite.tint.b / 255.0});
            batcher.finish();
            waitForPicture();
        },
        [&] { plain.draw(sprites, turn += 0.01); });
}
