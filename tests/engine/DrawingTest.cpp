#include <fstream>

#include "engine/Camera.h"
#include "engine/FontSkin.h"
#include "engine/GuiComponent.h"
#include "engine/TestEngine.h"
#include "platform/Images.h"

using namespace brinvale;

namespace {

constexpr std::uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF, WHITE = 0xFFFFFFFF, BLACK = 0xFF000000;

/// Draws whatever a test says, once a frame.
class Scene : public Component {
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
