#include <epoxy/gl.h>

#include <fstream>

#include "doubles/TestEngine.h"
#include "engine/Camera.h"
#include "engine/OpacityMask.h"
#include "engine/Skin.h"
#include "platform/Images.h"

using namespace brinvale;

namespace {

constexpr std::uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF, WHITE = 0xFFFFFFFF, BLACK = 0xFF000000;

/// Draws whatever a test says, once a frame.
class Scene : public NodeComponent {
public:
    std::function<void(Batcher&)> draw;
    void render(const Camera&, Batcher& batcher) override { draw(batcher); }
};

struct Drawing : testing::Test {
    TestEngine machine{64, 48};
    Engine& engine = Engine::instance();
    TextureManager& textures = engine.textures();

    Ref<Camera> camera = [this] {
        const auto node = make<Node>();
        engine.root()->addChild(node);
        const auto camera = node->setComponent(make<Camera>());
        camera->setGroup(1);
        camera->setViewport(64, 48);
        return camera;
    }();

    Ref<Bitmap> shown(std::function<void(Batcher&)> draw) {
        const auto node = make<Node>();
        node->setCameraGroup(1);
        node->setComponent(make<Scene>())->draw = std::move(draw);
        engine.root()->addChild(node);
        auto picture = engine.capture();
        node->dispose();
        return picture;
    }

    /// Four colours: red and green above blue and white.
    Ref<Texture> checks = [this] {
        auto bitmap = make<Bitmap>(16, 16, WHITE);
        bitmap->fill({0, 0, 8, 8}, RED);
        bitmap->fill({8, 0, 8, 8}, GREEN);
        bitmap->fill({0, 8, 8, 8}, BLUE);
        return textures.create("checks", bitmap);
    }();
};

std::string hex(std::uint32_t argb) {
    char text[9];
    std::snprintf(text, sizeof text, "%08X", argb);
    return text;
}

/// Keeps what was drawn in the folder named by PICTURES, for whoever wants to look at it.
void save(const Bitmap& bitmap, const char* name) {
    if (const char* folder = std::getenv("PICTURES")) {
        const Bytes png = Images::toPng(bitmap.pixels());
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), std::ptrdiff_t(png.size()));
    }
}

}  // namespace

TEST_F(Drawing, PutsPicturesWhereTheyBelong) {
    struct {
        const char* what;
        std::function<void(Batcher&)> draw;
        std::vector<std::pair<Point, std::uint32_t>> pixels;
    } cases[] = {
        {"centred on a point",
         [&](Batcher& b) { b.draw(*checks, 20, 20); },
         {{{13, 13}, RED}, {{26, 13}, GREEN}, {{13, 26}, BLUE}, {{11, 13}, BLACK}, {{28, 13}, BLACK}}},
        {"turned clockwise",
         [&](Batcher& b) { b.draw(*checks, 20, 20, 1, 1, 3.14159265 / 2); },
         {{{13, 13}, BLUE}, {{26, 13}, RED}, {{26, 26}, GREEN}}},
        {"mirrored and stretched",
         [&](Batcher& b) { b.draw(*checks, 20, 20, -2, 1); },
         {{{6, 13}, GREEN}, {{34, 13}, RED}}},
        {"tinted",
         [&](Batcher& b) {
             b.draw(*checks, 20, 20, 1, 1, 0, {0, 1, 1, 0.5});
         },
         {{{13, 13}, BLACK}, {{26, 13}, 0xFF008000}, {{26, 26}, 0xFF008080}}},
        {"masked",
         [&](Batcher& b) {
             MaskScope mask(b, {20, 0, 6, 48});
             b.draw(*checks, 20, 20);
             b.draw(*checks, 24, 40, 1, 1, 0.3);
         },
         {{{19, 13}, BLACK},
          {{21, 13}, GREEN},
          {{25, 13}, GREEN},
          {{26, 13}, BLACK},
          {{19, 40}, BLACK},
          {{26, 40}, BLACK},
          {{24, 44}, WHITE}}},
    };
    for (auto& test : cases) {
        const auto picture = shown(test.draw);
        save(*picture, test.what);
        for (auto& [at, colour] : test.pixels)
            EXPECT_EQ(hex(picture->pixel(int(at.x), int(at.y))), hex(colour))
                << test.what << " at " << at.x << ", " << at.y;
    }
}

TEST_F(Drawing, FiltersChangeTheirOwnPictureOnly) {
    const auto grey = make<ColorMatrixFilter>();
    grey->setValues({0.2, 0.4, 0.4, 0, 0, 0.2, 0.4, 0.4, 0, 0, 0.2, 0.4, 0.4, 0, 51, 0, 0, 0, 1, 0});
    const auto tint = make<TintFilter>();
    tint->set(0, 0, 1, 0.5);
    // The map moves everything half a picture to the left.
    const auto map = textures.create("map", make<Bitmap>(4, 4, 0xFFFF8080), {.repeats = true});
    const auto shift = make<DisplacementFilter>(map, 1, 0);

    const auto picture = shown([&](Batcher& batcher) {
        batcher.draw(*checks, 8, 8, 1, 1, 0, {}, grey.get());
        batcher.draw(*checks, 24, 8, 1, 1, 0, {1, 1, 1, 0.2}, tint.get());
        batcher.draw(*checks, 40, 8, 1, 1, 0, {}, shift.get());
        batcher.draw(*checks, 56, 8);
    });
    save(*picture, "filters");
    const std::string row[] = {hex(picture->pixel(3, 3)),  hex(picture->pixel(11, 3)), hex(picture->pixel(19, 3)),
                               hex(picture->pixel(27, 3)), hex(picture->pixel(34, 3)), hex(picture->pixel(51, 3))};
    EXPECT_EQ(row[0], "FF333366") << "red in grey, with an offset of 51 on blue";
    EXPECT_EQ(row[1], "FF666699");
    EXPECT_EQ(row[2], "FF800080") << "half red, half blue: the draw's own opacity doesn't count";
    EXPECT_EQ(row[3], "FF008080");
    EXPECT_EQ(row[4], "FF00FF00") << "what lay on the right";
    EXPECT_EQ(row[5], "FFFF0000");
}

TEST_F(Drawing, SkinsFillTheirElementsInTheirOwnWays) {
    const auto skin = make<TextureSkin>(checks), sliced = make<TextureSkin>(checks), tiled = make<TextureSkin>(checks);
    sliced->setSlicesX(4, 12);
    tiled->setTiled(true);
    // The atlas tool cut 2 pixels off on the left and 6 at the top; what is left is the green and white half.
    const auto trimmed = make<TextureSkin>(textures.createPart("trimmed", checks, {8, 0, 8, 16}, Rect{-2, -6, 12, 24}));
    trimmed->setUsesPivot(true);
    struct {
        const char* what;
        Ref<TextureSkin> skin;
        std::vector<std::pair<int, std::uint32_t>> row;  // along y = 7
    } cases[] = {
        {"stretched", skin, {{0, RED}, {18, RED}, {21, GREEN}, {39, GREEN}, {40, BLACK}}},
        {"sliced", sliced, {{0, RED}, {3, RED}, {17, RED}, {22, GREEN}, {39, GREEN}}},
        {"tiled", tiled, {{0, RED}, {9, GREEN}, {17, RED}, {25, GREEN}, {33, RED}, {39, RED}, {40, BLACK}}},
        {"trimmed", trimmed, {{1, BLACK}, {2, GREEN}, {9, GREEN}, {10, BLACK}}},
    };
    for (auto& test : cases) {
        const auto picture = shown([&](Batcher& batcher) { test.skin->copy()->draw(batcher, {0, 0, 40, 16}, {}); });
        for (auto& [x, colour] : test.row)
            EXPECT_EQ(hex(picture->pixel(x, 7)), hex(colour)) << test.what << " at " << x;
    }
}

TEST_F(Drawing, PicturesOfManyAtlasesGoIntoOneCallInTheOrderOfTheirPriority) {
    const auto red = textures.create("red", make<Bitmap>(8, 8, RED)),
               blue = textures.create("blue", make<Bitmap>(8, 8, BLUE));
    const auto picture = shown([&](Batcher& batcher) {
        batcher.beginRun({blue->storage(), red->storage()});
        for (int x = 4; x < 60; x += 8) batcher.draw(*red, x, 4), batcher.draw(*blue, x, 4);
        batcher.beginRun({blue->storage(), red->storage()});
        batcher.draw(*blue, 4, 4);
    });
    EXPECT_EQ(hex(picture->pixel(4, 4)), hex(BLUE)) << "after a break";
    EXPECT_EQ(hex(picture->pixel(12, 4)), hex(RED));
    EXPECT_EQ(engine.batcher().drawCalls(), 1);
}

TEST_F(Drawing, TexturesKnowTheirOpacityAndTakeTheirPartsAlong) {
    const auto bitmap = make<Bitmap>(20, 10, 0x80FFFFFF);
    bitmap->fill({10, 0, 10, 10}, 0xFFFFFFFF);
    const auto atlas = textures.create("quay", bitmap),
               crane = textures.createPart("quay_crane", atlas, {5, 0, 10, 10});
    atlas->releaseBitmap();
    EXPECT_EQ(crane->alphaAt(0.2, 0.5), 0x80);
    EXPECT_EQ(crane->alphaAt(1, 1), 0xFF);
    EXPECT_THROW(textures.create("quay", bitmap), Error);
    EXPECT_THROW(textures.createPart("quay_ship", atlas, {15, 0, 10, 10}), Error);

    atlas->dispose();
    EXPECT_EQ(textures.find("quay"), nullptr);
    EXPECT_EQ(textures.find("quay_crane"), nullptr);
    shown([&](Batcher& batcher) { batcher.draw(*crane, 10, 10); });
    textures.create("quay", bitmap);
}

TEST_F(Drawing, ATextureShowsItsBitmapAsItWasHoweverLateItIsFirstDrawn) {
    const auto bitmap = make<Bitmap>(8, 8, RED);
    bitmap->setPixel(0, 0, 0);
    const auto flag = textures.create("flag", bitmap);
    textures.create("never drawn", bitmap)->dispose();
    bitmap->fill(BLUE);
    bitmap->dispose();
    EXPECT_EQ(flag->alphaAt(0, 0), 0);
    EXPECT_EQ(shown([&](Batcher& batcher) { batcher.draw(*flag, 10, 10); })->pixel(10, 10), RED);
    EXPECT_EQ(flag->alphaAt(0, 0), 0);
    EXPECT_EQ(flag->alphaAt(0.5, 0.5), 255);
}

TEST_F(Drawing, AWorldSeenFromAfarDoesntFray) {
    const auto weave = make<Bitmap>(120, 120, WHITE);
    for (int pixel = 0; pixel < 120 * 120; ++pixel)
        if ((pixel % 120 + pixel / 120) % 2) weave->setPixel(pixel % 120, pixel / 120, BLACK);
    const auto meadow = textures.create("meadow", weave);
    const auto seen = [&] { return shown([&](Batcher& batcher) { batcher.draw(*meadow, 32, 24, 1 / 3.0, 1 / 3.0); }); };
    const auto picture = seen();
    for (int x = 14; x < 50; ++x) EXPECT_NEAR(picture->pixel(x, 24) & 255, 127, 3) << x;
    meadow->update(make<Bitmap>(120, 120, RED));
    EXPECT_EQ(hex(seen()->pixel(32, 24)), hex(RED));
}

TEST(OpacityMask, KnowsEveryPixelOfClearSolidAndMixedStretches) {
    Bitmap picture(75, 3, RED);
    picture.fill({0, 1, 75, 1}, 0);
    picture.setPixel(40, 0, 0x7CFFFFFF);
    picture.setPixel(74, 2, 0x01FFFFFF);
    const OpacityMask mask(picture.pixels());
    for (int pixel = 0; pixel < 75 * 3; ++pixel)
        ASSERT_EQ(mask.at(pixel), picture.alpha(pixel % 75, pixel / 75)) << pixel;
}

TEST_F(Drawing, AnOverlayLiesOnTopAndHearsFirst) {
    struct Notice : Overlay {
        Ref<Texture> texture;
        int heard = 0;
        void render(Batcher& batcher) override { batcher.draw(*texture, 8, 8); }
        bool onMouse(const MouseInput& input) override { return ++heard, input.x < 16; }
    };
    const auto notice = make<Notice>();
    notice->texture = checks;
    engine.setOverlay(notice);
    const auto below = textures.create("below", make<Bitmap>(64, 48, 0xFF123456));
    const auto picture = shown([&](Batcher& batcher) { batcher.draw(*below, 32, 24); });
    EXPECT_EQ(hex(picture->pixel(3, 3)), hex(RED));
    EXPECT_EQ(hex(picture->pixel(20, 3)), "FF123456");

    std::vector<bool> covered;
    engine.context().onMouse.add(unowned([&](const MouseInput& input) { covered.push_back(input.isCovered); }));
    machine.window->press(8, 8);
    machine.window->release(30, 8);
    machine.advance(0);
    EXPECT_EQ(covered, (std::vector{true, false}));
    EXPECT_EQ(notice->heard, 2);
}

TEST_F(Drawing, CamerasShowTheirOwnGroupAroundTheirPosition) {
    const auto node = make<Node>();
    engine.root()->addChild(node);
    const auto map = node->setComponent(make<Camera>());
    map->setGroup(2);
    map->setPosition(1000, 500);
    map->setZoom(2);
    const auto place = make<Node>(), ship = make<Node>();
    engine.root()->addChild(place);
    place->addChild(ship);
    place->setCameraGroup(2);
    ship->setComponent(make<Scene>())->draw = [&](Batcher& batcher) { batcher.draw(*checks, 1000, 500); };

    const auto picture = shown([](Batcher&) {});
    EXPECT_EQ(hex(picture->pixel(17, 9)), hex(RED)) << "32 pixels wide around the stage's centre";
    EXPECT_EQ(hex(picture->pixel(47, 39)), hex(WHITE));
    EXPECT_EQ(map->toScene({32, 24}), (Point{1000, 500}));
    map->setGroup(4);
    EXPECT_EQ(hex(shown([](Batcher&) {})->pixel(17, 9)), hex(BLACK));
}

TEST(Engine, MayGoInTheMiddleOfAFrameAndSoMayItsWindow) {
    for (const bool isEngine : {true, false}) {
        TestEngine machine(64, 48);
        Engine& engine = Engine::instance();
        const auto node = make<Node>();
        node->setComponent(make<Camera>())->setGroup(1);
        engine.root()->addChild(node);
        const auto place = make<Node>();
        place->setCameraGroup(1);
        engine.root()->addChild(place);
        const auto ship = engine.textures().create("ship", make<Bitmap>(16, 16, WHITE));
        int frames = 0;
        place->setComponent(make<Scene>())->draw = [&](Batcher& batcher) {
            ++frames;
            batcher.draw(*ship, 8, 8);
            isEngine ? engine.dispose() : machine.window->dispose();
            batcher.flush();
            batcher.draw(*ship, 8, 8);
        };
        machine.advance(100);
        EXPECT_EQ(frames, 1);
        Engine::instance().initialize(machine.window);
        machine.advance(100);
        EXPECT_EQ(Engine::instance().isInitialized() && !machine.window->isDisposed(), isEngine);
    }
}

TEST_F(Drawing, OwnOpenGLGoesBetweenThePicturesBeforeAndAfter) {
    const auto picture = shown([&](Batcher& batcher) {
        batcher.draw(*checks, 8, 8);
        batcher.flush();
        glUseProgram(0);
        glEnable(GL_DEPTH_TEST);
        glEnable(GL_SCISSOR_TEST);
        glScissor(0, 44, 64, 4);  // the four uppermost rows
        glClearColor(1, 1, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        batcher.draw(*checks, 24, 8);
    });
    EXPECT_EQ(hex(picture->pixel(3, 2)), "FFFFFF00");
    EXPECT_EQ(hex(picture->pixel(3, 6)), hex(RED));
    EXPECT_EQ(hex(picture->pixel(19, 2)), hex(RED));
}

TEST(Engine, MayBeInitializedAgainAfterAFailure) {
    TestPlatform machine;
    Engine& engine = Engine::instance();
    std::string told;
    engine.onFailed.add(unowned([&](const std::string& why) { told += why + "; "; }));
    engine.onInitialized.add(unowned([&] { told += "ready"; }));
    engine.initialize(nullptr);
    EXPECT_EQ(told, "") << "never inside the call";
    machine.advance(0);
    EXPECT_FALSE(engine.isInitialized());
    engine.initialize(make<Window>(Window::Options{.width = 32, .height = 32, .offscreen = true}));
    machine.advance(0);
    EXPECT_EQ(told, "There is no window to draw in; ready");
    ProcessState::reset();
}
