/*
 * Plays a whole scene through the engine: a 3D ship sails past a quay and a pier drawn with cairo,
 * trailing smoke and foam. Harbour's update() moves the ship by tweens, turns it and feeds the
 * emitters; render() then layers everything and puts the emitters where the ship now is. The test
 * runs a script against this scene, with words that report the ship's place and its puffs. At the
 * end it compares pictures with and without the ship to see where it lies and what covers it.
 */
#include <cairo.h>

#include <fstream>
#include <glm/gtc/matrix_transform.hpp>

#include "doubles/TestEngine.h"
#include "engine/Camera.h"
#include "engine/Rehearsal.h"
#include "engine/display/Raster.h"
#include "engine/particles/Emitter.h"
#include "engine/scene3d/SceneFile.h"
#include "platform/Images.h"
#include "tween/Tweens.h"

namespace brinvale::sailing_test {

namespace {

Bytes read(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    // A file that can't be opened gives empty bytes here and no error.
    return {std::istreambuf_iterator<char>(in), {}};
}

/// One of the demo's models, with its pictures.
Ref<Scene3D> model(const std::string& folder, const std::string& name) {
    const std::string place = DEMO_CONTENT "/model/" + folder;
    const auto scene = readScene(read(place + name + ".g3d"), name);
    for (auto& texture : scene->textures()) {
        // The model names its picture with another ending; the name before the last dot is kept
        // and looked up as .pngq.
        const std::string picture = texture.path.substr(0, texture.path.rfind('.'));
        const auto bitmap = make<Bitmap>(Images::decodeNow(read(place + picture + ".pngq"), picture));
        // From here on the path is no file name but the id under which the bitmap is registered,
        // which is how the model finds its texture.
        texture.path = name + "0";
        Engine::instance().textures().create(texture.path, bitmap, {.repeats = picture.ends_with("_R")});
    }
    scene->finalise();
    return scene;
}

// Paints with cairo and registers the result as a texture. Cairo keeps colours multiplied by their
// alpha, and the texture has to be told so, or soft edges would be multiplied twice.
Ref<Texture> drawn(const std::string& id, int width, int height, const std::function<void(cairo_t*)>& draw) {
    Raster raster(width, height);
    cairo_t* cairo = cairo_create(raster.surface());
    draw(cairo);
    cairo_destroy(cairo);
    return Engine::instance().textures().create(id, raster.picture().bitmap, {.isPremultiplied = true});
}

void fill(cairo_t* cairo, std::initializer_list<Point> points, int color) {
    // Without a current point, cairo_line_to begins a path like a move. As cairo_fill closes the
    // shape and clears the path, each call starts anew.
    for (const Point& p : points) cairo_line_to(cairo, p.x, p.y);
    const Tint tint = Tint::of(color);
    cairo_set_source_rgb(cairo, tint.red, tint.green, tint.blue);
    cairo_fill(cairo);
}

/// A block on the ground: its near corner stands at (x, y), and it is as many half tiles long as it is told.
void block(cairo_t* cairo, double x, double y, double left, double right, double height, int top, int lit, int dark) {
    // The ground's axes run 50 across for 25 up. For the quay at (330, 330) with 8 and 9, west is
    // (-70, 130) and east (780, 105).
    const Point near{x, y}, west{x - left * 50, y - left * 25}, east{x + right * 50, y - right * 25};
    const auto up = [height](Point p) { return Point{p.x, p.y - height}; };
    fill(cairo, {near, west, up(west), up(near)}, lit);
    fill(cairo, {near, east, up(east), up(near)}, dark);
    // The fourth corner of the top is reached from west by the same step that leads from near to
    // east.
    fill(cairo, {up(near), up(west), up({west.x + right * 50, west.y - right * 25}), up(east)}, top);
}

void softSpot(cairo_t* cairo, double radius, double strength) {
    // The picture must be a square with sides of 2 * radius, as the spot's centre lies at (radius,
    // radius). Past the rim the last colour goes on, which is fully transparent.
    cairo_pattern_t* spot = cairo_pattern_create_radial(radius, radius, 0, radius, radius, radius);
    cairo_pattern_add_color_stop_rgba(spot, 0, 1, 1, 1, strength);
    cairo_pattern_add_color_stop_rgba(spot, 0.6, 1, 1, 1, strength * 0.8);
    cairo_pattern_add_color_stop_rgba(spot, 1, 1, 1, 1, 0);
    cairo_set_source(cairo, spot);
    cairo_paint(cairo);
    // The context holds its own reference to the pattern, so this drops just the one taken above.
    cairo_pattern_destroy(spot);
}

/// Puffs and foam: they grow, drift and fade over their emitter's duration.
class Fading : public EmitterModule {
public:
    Fading(double from, double to, double rise) : _from(from), _to(to), _rise(rise) {}
    void onFrame(Emitter& emitter, Particle& particle, double ms) override {
        particle.age += ms / 1000;
        // The share of life that is left, from 1 down to 0, with the emitter's duration as the
        // lifetime. Halfway it is 0.5: the alpha is 0.25, and three quarters of the growth are
        // done.
        const double left = 1 - particle.age / emitter.duration();
        particle.isOver = left <= 0;
        particle.tint.alpha = left * left;
        particle.scaleX = _from + (_to - _from) * (1 - left * left);
        // What doesn't rise lies on the water, and is drawn half as high as wide, as the ground is
        // seen at a slant.
        particle.scaleY = particle.scaleX * (_rise > 0 ? 1 : 0.5);
        // The particle's number sorts it into one of five drifts, from 0 to 0.8 of the full one,
        // so that the trail spreads.
        particle.x -= _rise * 0.3 * (particle.number % 5) / 5;
        particle.y -= _rise * (0.3 + left * left);
    }

private:
    double _from, _to, _rise;
};

/// A steamship sails along a curve, behind a pier and past the houses of the quay.
class Harbour : public NodeComponent {
public:
    void init() override {
        makeQuay();
        _ship = model("cityShip/", "STEAMER");
        _ship->find("Model::folded")->setVisible(false);
        _water = model("", "waterModel");
        _smoke = emitter(0.12, 0.6, 1, 4, 12, drawn("smoke", 64, 64, [](cairo_t* c) { softSpot(c, 32, 0.8); }));
        _foam = emitter(0.3, 1.1, 0, 3, 14, drawn("foam", 64, 64, [](cairo_t* c) { softSpot(c, 32, 0.35); }));
        Engine::instance().onUpdate.add(on<&Harbour::update>(this));
        tweens().to({{tweened(this, "x", _x), MotionPath().add(420, 230).add(900, 660)},
                     {tweened(this, "y", _y), MotionPath().add(390, 450).add(350, 330)}},
                    8, easing::linear);
    }

    void render(const Camera&, Batcher& batcher) override {
        // Tilts the ground by 120 degrees. As cos 120° is -0.5, depth on the ground is halved and
        // turned round, which is why a picture's y becomes -2 * y on the ground.
        const glm::mat4 view = glm::rotate(glm::translate(glm::mat4(1), {0, 0, 5000}), glm::radians(120.f), {1, 0, 0});
        _water->setMatrix(glm::scale(glm::translate(glm::mat4(1), {0, 0, 1}), {2, 2, 1}));
        _water->draw(batcher, glm::scale(view, {2, 2, 1}), Scene3D::ADDED);
        // The order of the calls makes the layers: the quay lies behind the ship, and the pier
        // comes last to cover it.
        batcher.draw(*_quay, 480, 300);
        _foam->draw(batcher);

        _place = glm::rotate(glm::translate(glm::mat4(1), glm::vec3(_x, -2 * _y, 0)), _heading, {0, 0, 1});
        _ship->setMatrix(_place);
        _ship->setAmbientColor({0.72, 0.8, 0.88, 1});
        _ship->setLightColor({0.46, 0.4, 0.3, 1});
        _ship->setLightDirection({0.89, 0.72, -1.3});
        if (isShipShown) _ship->draw(batcher, view);
        _smoke->draw(batcher);
        batcher.draw(*_pier, 480, 300);

        // The emitters get their places after the ship's matrix is set, and the next update lets
        // particles out there. As they are in the world, puffs already out stay behind the ship.
        const Point funnel = worldPoint({0, 31, 90}, _place, view);
        _smoke->setPosition(funnel.x, funnel.y);
        const Point stern = worldPoint({0, 80, 0}, _place, view);
        _foam->setPosition(stern.x, stern.y);
    }

    bool isShipShown = true;
    double x() const { return _x; }
    int puffs() const { return int(_smoke->particles().size()); }

private:
    static Ref<Emitter> emitter(double from, double to, double rise, double seconds, double rate,
                                Ref<Texture> texture) {
        const auto emitter = make<Emitter>();
        emitter->addModule(make<Fading>(from, to, rise));
        emitter->setTexture(std::move(texture));
        emitter->setInWorld(true);
        // Fading takes this as the lifetime too, so about seconds * rate particles live at once:
        // 48 puffs of smoke while the ship sails.
        emitter->setDuration(seconds);
        emitter->setLooping(true);
        emitter->setRate(rate);
        return emitter;
    }

    void update(int ms) {
        const double x = _x, y = _y;
        tweens().advance(ms);
        // The direction is measured on the ground, where y counts -2 times. The model's stern lies
        // at +y, so its bow looks to -y, and a quarter turn brings that to +x for a ship going
        // right. One that rests keeps its heading, as atan2 of two zeros would turn it to the
        // right.
        if (_x != x || _y != y) _heading = float(M_PI / 2 + std::atan2(-2 * (_y - y), _x - x));
        for (const auto& emitter : {_smoke, _foam}) {
            emitter->setEmitting(_x != x);
            emitter->update(ms);
        }
    }

    void makeQuay() {
        _quay = drawn("quay", 960, 600, [](cairo_t* c) {
            block(c, 330, 330, 8, 9, 22, 0xB9B4A8, 0x9A8C7A, 0x857867);
            for (const auto& [x, y, roof] :
                 {std::tuple{250, 235, 0xD9603B}, {400, 215, 0x4C6A92}, {530, 165, 0xD9A441}}) {
                block(c, x, y, 1.3, 1.6, 58, roof, 0xFFFAF0, 0xE3D3B6);
                // The roof is a second block, a little wider than the house. The subtraction
                // darkens red, green and blue at once, which works while no channel of the roof is
                // below 0x18, 0x14 or 0x10; otherwise it would borrow from its neighbour.
                block(c, x, y - 50, 1.45, 1.75, 14, roof, roof, roof - 0x181410);
                for (const double window : {18., 42.}) {
                    // The west wall falls by 1 for every 2 to the right, so the sill rises with
                    // the distance from the corner, and the window's right side lies 6 lower than
                    // its left.
                    const double left = x - window, right = left + 12, sill = y - 22 - window / 2;
                    fill(c, {{left, sill}, {right, sill + 6}, {right, sill - 10}, {left, sill - 16}}, 0x5B4636);
                }
            }
        });
        _pier = drawn("pier", 960, 600, [](cairo_t* c) {
            block(c, 600, 500, 1, 6, 20, 0xD09A5C, 0xB4773F, 0x7A4A28);
            for (const int post : {0, 2, 4, 6})
                block(c, 560 + post * 50, 472 - post * 25, 0.12, 0.12, 40, 0xD09A5C, 0xB4773F, 0x7A4A28);
        });
    }

    Ref<Texture> _quay, _pier;
    Ref<Scene3D> _ship, _water;
    Ref<Emitter> _smoke, _foam;
    glm::mat4 _place{1};
    double _x = 40, _y = 560;
    float _heading = 0;
};

}  // namespace

TEST(Sailing, AShipSteamsPastTheQuay) {
    TestEngine machine(720, 450);
    Engine& engine = Engine::instance();
    engine.setBackground(0x1E7FA8);
    const auto node = make<Node>(), eye = make<Node>();
    const auto camera = eye->setComponent(make<Camera>());
    camera->setGroup(1);
    // With the view's middle at (480, 300) and a zoom of 0.75, a world point lands at 0.75 times
    // its coordinates in the 720 by 450 picture.
    camera->setPosition(480, 300);
    camera->setZoom(0.75);
    node->setCameraGroup(1);
    const auto harbour = node->setComponent(make<Harbour>());
    engine.root()->addChild(node);
    engine.root()->addChild(eye);

    auto& words = RehearsalWords::instance();
    words.add("ship", [&](RehearsalWords::Words) { return Value(harbour->x()); });
    words.add("puffs", [&](RehearsalWords::Words) { return Value(harbour->puffs()); });
    std::string printed;
    const Bytes script = read(TEST_DATA "/sailing.txt");
    std::filesystem::create_directories("pictures");
    const auto rehearsal = make<Rehearsal>("sailing.txt", asText(script), machine.window, "pictures");
    rehearsal->setPrinter([&](const std::string& line) { printed += line + "\n"; });
    EXPECT_EQ(rehearsal->play(), 0) << printed;

    // What the ship adds to the picture lies where it sails, and not on the pier's posts.
    const auto with = engine.capture();
    // Hides just the ship; smoke, foam and pier are still drawn, so the pixels that differ are the
    // ship's.
    harbour->isShipShown = false;
    const auto without = engine.capture();
    // If no pixel differs, right - left stays at -720 and the check of the width fails.
    int left = with->width(), right = 0, before = 0;
    for (int y = 0; y < with->height(); ++y)
        for (int x = 0; x < with->width(); ++x)
            if (with->pixel(x, y) != without->pixel(x, y)) {
                left = std::min(left, x);
                right = std::max(right, x);
                // This strip lies on the pier's third post: its foot at (760, 372) lands at (570,
                // 279), and it is 40 * 0.75 = 30 high. A change here would mean that the ship
                // shows through or over it.
                before += x >= 567 && x <= 573 && y >= 256 && y < 279;
            }
    EXPECT_NEAR((left + right) / 2.0, harbour->x() * camera->zoom(), 25);
    EXPECT_NEAR(right - left, 170, 30);
    EXPECT_EQ(before, 0);
}

}  // namespace brinvale::sailing_test
