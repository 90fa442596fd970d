/*
 * Checks 3D scenes drawn among flat pictures, and the reader of their files. The fixture maps
 * world units to pixels one to one, so a case can name the pixels to look at; shown() hangs a
 * drawing function into the engine for one capture. The reader is tested with a small binary glTF
 * file built in memory, first whole, then with one changed passage at a time, cut short, and with
 * random bytes. Its faults must come as an Error that names the file.
 */
#include <cstring>
#include <glm/gtc/matrix_transform.hpp>

#include "doubles/TestEngine.h"
#include "engine/Camera.h"
#include "engine/scene3d/SceneFile.h"
#include "platform/Json.h"

namespace brinvale::scene_test {

namespace {

constexpr float DEPTH = 5000;

/// A plate in a scene of its own, which covers a square of the world when it lies on the ground.
Ref<Scene3D> plate(float half, const std::string& texture = "", float height = 0) {
    Model3D::Shape shape;
    for (const glm::vec2 corner : {glm::vec2(-1, -1), {1, -1}, {1, 1}, {-1, 1}}) {
        // Depth on the ground is seen at half its length, so y is stretched by two: plate(10) is
        // 20 by 40 on the ground and 20 by 20 in the picture.
        shape.positions.push_back({corner.x * half, corner.y * half * 2, height});
        shape.normals.push_back({0, 0, 1});
        shape.texels.push_back((corner * glm::vec2(1, -1) + 1.f) / 2.f);
    }
    shape.triangles = {0, 1, 2, 0, 2, 3};
    const auto scene =
        make<Scene3D>(std::vector{make<Model3D>("plate", shape, 0, false)}, std::vector{Scene3D::TextureNode{texture}});
    scene->finalise();
    // Without light the ambient colour alone decides, so a plate without a texture comes out pure
    // white when that is 1.
    scene->setLightColor({0, 0, 0, 1});
    return scene;
}

// Puts something where a picture at (x, y) would be. For (20, 20) the ground's y is -40, and the
// view's -0.5 makes 20 of it again; each unit of z lifts it by 0.866.
glm::mat4 at(double x, double y, double z = 0) { return glm::translate(glm::mat4(1), glm::vec3(x, -2 * y, z)); }

class Painting : public NodeComponent {
public:
    std::function<void(Batcher&)> draw;
    void render(const Camera&, Batcher& batcher) override { draw(batcher); }
};

// The members are set up in the order they are declared. The camera and the red texture use the
// engine, so they have to stay below it.
struct Scenes : testing::Test {
    TestEngine machine{64, 48};
    Engine& engine = Engine::instance();
    const glm::mat4 view = glm::rotate(glm::translate(glm::mat4(1), {0, 0, DEPTH}), glm::radians(120.f), {1, 0, 0});

    Ref<Camera> camera = [this] {
        const auto node = make<Node>();
        engine.root()->addChild(node);
        const auto camera = node->setComponent(make<Camera>());
        camera->setGroup(1);
        // The middle of the 64 by 48 picture, so that at zoom 1 a world point and its pixel have
        // the same numbers.
        camera->setPosition(32, 24);
        return camera;
    }();

    Ref<Texture> red = engine.textures().create("red", make<Bitmap>(10, 10, 0xFFFF0000));

    Ref<Bitmap> shown(std::function<void(Batcher&)> draw) {
        const auto node = make<Node>();
        node->setCameraGroup(1);
        node->setComponent(make<Painting>())->draw = std::move(draw);
        engine.root()->addChild(node);
        auto picture = engine.capture();
        // Takes the node out again, or its drawing would turn up in the next capture.
        node->dispose();
        return picture;
    }
};

std::string hex(std::uint32_t argb) {
    // Eight digits and the closing zero.
    char text[9];
    std::snprintf(text, sizeof text, "%08X", argb);
    return text;
}

struct Pixel {
    int x, y;
    const char* colour;
};
constexpr const char *WHITE = "FFFFFFFF", *BLACK = "FF000000", *RED = "FFFF0000";

}  // namespace

TEST_F(Scenes, AreDrawnAmongThePictures) {
    const auto tile = plate(10), other = plate(6, "red");
    // The plates are shared by the cases, so their matrix, ambient colour and tint are put back
    // before each. The light is not among them: a case that changes it has to restore it.
    const auto reset = [&] {
        for (const auto& scene : {tile, other}) {
            scene->setMatrix(at(20, 20));
            scene->setAmbientColor(glm::vec4(1));
            scene->setTint(glm::vec4(1));
        }
        camera->setZoom(1);
    };
    struct {
        const char* what;
        std::function<void(Batcher&)> draw;
        std::vector<Pixel> pixels;
    } cases[] = {
        {"on the ground",
         [&](Batcher& b) { tile->draw(b, view); },
         {{11, 11, WHITE}, {28, 28, WHITE}, {8, 20, BLACK}, {20, 31, BLACK}}},
        {"a height of 10 is 8.66 up",
         [&](Batcher& b) {
             // 10 * 0.866 lifts the plate's middle from y = 20 to 11.34, so it spans about 1.3 to
             // 21.3.
             tile->setMatrix(at(20, 20, 10));
             tile->draw(b, view);
         },
         {{20, 2, WHITE}, {20, 20, WHITE}, {20, 23, BLACK}}},
        {"with the camera's zoom",
         [&](Batcher& b) {
             // Doubles everything from the corner of the picture: the plate at 0 to 20 now covers
             // 0 to 40.
             b.setView({2, 0, 0, 2, 0, 0});
             tile->setMatrix(at(10, 10));
             tile->draw(b, view);
         },
         {{1, 1, WHITE}, {38, 38, WHITE}, {42, 20, BLACK}}},
        {"in the order of the calls",
         [&](Batcher& b) {
             // The two pictures span 7 to 17 and 23 to 33, and the plate 10 to 30. It must cover
             // the first and lie under the second.
             b.draw(*red, 12, 20);
             tile->draw(b, view);
             b.draw(*red, 28, 20);
         },
         {{8, 20, RED}, {14, 20, WHITE}, {26, 20, RED}}},
        {"the nearer one hides the later one",
         [&](Batcher& b) {
             // Raised by 5, the plate still covers (20, 20) and is nearer than the red one on the
             // ground. By depth it wins there, though it was drawn first.
             tile->setMatrix(at(20, 20, 5));
             tile->draw(b, view);
             other->draw(b, view);
         },
         {{20, 20, WHITE}}},
        {"until the depth is cleared",
         [&](Batcher& b) {
             tile->setMatrix(at(20, 20, 5));
             tile->draw(b, view);
             Scene3D::clearDepth(b);
             other->draw(b, view);
         },
         {{20, 20, RED}}},
        {"inside the mask",
         [&](Batcher& b) {
             MaskScope mask(b, {12, 14, 6, 6});
             tile->draw(b, view);
         },
         {{12, 14, WHITE}, {17, 19, WHITE}, {11, 16, BLACK}, {18, 16, BLACK}, {14, 13, BLACK}, {14, 20, BLACK}}},
        {"lit from above, and faded",
         [&](Batcher& b) {
             tile->setAmbientColor({0.2, 0.2, 0.4, 1});
             tile->setLightColor({0.4, 0.2, 0, 1});
             // The length of the direction counts: against the upward normal its product is -1, so
             // the whole light falls in. Red is 0.2 + 0.4 = 0.6, or 0x99.
             tile->setLightDirection({3, 0, -1});
             tile->draw(b, view);
             tile->setMatrix(at(45, 20));
             // The tint holds colours already multiplied by their alpha. Red goes from 0.6 to
             // 0.36, or 0x5C, over black, and isn't multiplied by the alpha again.
             tile->setTint(glm::vec4(0.6));
             tile->draw(b, view);
             // reset() leaves the light alone, and the next case counts on having none.
             tile->setLightColor({0, 0, 0, 1});
         },
         {{20, 20, "FF996666"}, {45, 20, "FF5C3D3D"}}},
        {"added to what lies below",
         [&](Batcher& b) {
             b.draw(*red, 20, 20);
             // The plate's 0.2 and 0.4 are 0x33 and 0x66, which join the red below without
             // replacing it.
             tile->setAmbientColor({0, 0.2, 0.4, 1});
             tile->draw(b, view, Scene3D::ADDED);
         },
         {{20, 20, "FFFF3366"}}},
    };
    for (auto& test : cases) {
        reset();
        const auto picture = shown(test.draw);
        for (const Pixel& pixel : test.pixels)
            EXPECT_EQ(hex(picture->pixel(pixel.x, pixel.y)), pixel.colour)
                << test.what << ", at " << pixel.x << ", " << pixel.y;
    }
}

TEST_F(Scenes, HaveSmoothEdgesOnlyWhereThePlayerWantsThem) {
    const auto sail = plate(10), keel = plate(10, "red");
    sail->setMatrix(glm::rotate(at(20, 20), 0.3f, {0, 0, 1}));
    keel->setMatrix(at(26, 20, -5));
    // White has a blue of 255, red and black have 0. Anything between can come just from a blended
    // edge with white in it.
    const auto isGrey = [](std::uint32_t argb) { return (argb & 255) > 0 && (argb & 255) < 255; };
    const auto greys = [&](const Bitmap& picture) {
        int count = 0;
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x) count += isGrey(picture.pixel(x, y));
        return count;
    };
    const auto draw = [&](Batcher& b) {
        b.draw(*red, 50, 20);
        sail->draw(b, view);
        keel->draw(b, view);
        // This picture spans 3 to 13 and covers a corner of the sail. The white expected at (12,
        // 12) therefore proves that the sail's second drawing comes out on top, although its depth
        // is already there.
        b.draw(*red, 8, 8);
        sail->draw(b, view);  // once more, over what is flat
        b.draw(*red, 50, 40);
    };
    EXPECT_EQ(greys(*shown(draw)), 0);
    engine.setAntiAliasing(4);
    const auto picture = shown(draw);
    EXPECT_GT(greys(*picture), 20);
    for (const Pixel& pixel : {Pixel{20, 20, WHITE}, {12, 12, WHITE}, {50, 20, RED}, {50, 40, RED}, {60, 20, BLACK}})
        EXPECT_EQ(hex(picture->pixel(pixel.x, pixel.y)), pixel.colour) << pixel.x << ", " << pixel.y;

    // The window shows them, too, also in another size.
    machine.window->resize(90, 60);
    const auto node = make<Node>();
    node->setCameraGroup(1);
    node->setComponent(make<Painting>())->draw = draw;
    engine.root()->addChild(node);
    machine.advance(20);
    EXPECT_GT(greys(*machine.window->capture()), 20);
    engine.setAntiAliasing(0);
}

TEST_F(Scenes, AreNowhereDarkerThanTheirDarkestCorner) {
    Model3D::Shape shard;
    shard.positions = {{-20, -2, 0}, {20, -2, 0}, {0, 2, 0}};
    // The first two corners are turned away from the light and get the ambient 0.5 alone; the
    // third gets all of it and reaches 1.
    shard.normals = {{1, 0, 0}, {1, 0, 0}, {0, 0, 1}};
    shard.texels.resize(3);
    shard.triangles = {0, 1, 2};
    const auto scene =
        make<Scene3D>(std::vector{make<Model3D>("shard", shard, -1, false)}, std::vector<Scene3D::TextureNode>());
    scene->finalise();
    scene->setAmbientColor({0.5, 0.5, 0.5, 1});
    scene->setLightColor({0.5, 0.5, 0.5, 1});
    scene->setLightDirection({0, 0, -1});
    scene->setMatrix(glm::rotate(at(32, 24), 0.3f, {0, 0, 1}));
    const auto ground = engine.textures().create("ground", make<Bitmap>(64, 48, 0xFF808080));
    // With several samples in a pixel, the middle of a pixel on the edge may lie outside the
    // triangle. A normal carried on to there would give less than 0.5, and this sliver, about 2
    // pixels high, is nearly all edge.
    engine.setAntiAliasing(4);
    const auto picture = shown([&](Batcher& b) {
        b.draw(*ground, 32, 24);
        scene->draw(b, view);
    });
    engine.setAntiAliasing(0);
    std::uint32_t darkest = 255, brightest = 0;
    for (int y = 0; y < picture->height(); ++y)
        for (int x = 0; x < picture->width(); ++x) {
            darkest = std::min(darkest, picture->pixel(x, y) & 255);
            brightest = std::max(brightest, picture->pixel(x, y) & 255);
        }
    // The ground is 128 and the darkest corner 127.5, so no mix of the two can be below 127. The
    // second check makes sure that the shard is there and lit.
    EXPECT_GE(darkest, 127);
    EXPECT_GT(brightest, 150);
}

TEST_F(Scenes, HavePartsOfTheirOwn) {
    const auto scene = plate(10, "red");
    const auto part = scene->find("plate");
    scene->setMatrix(at(20, 20));
    const auto colour = [&](int x, int y) {
        return hex(shown([&](Batcher& b) { scene->draw(b, view); })->pixel(x, y));
    };
    EXPECT_EQ(colour(12, 20), RED);
    // The part's matrix works on top of the scene's: 20 + 15 puts its middle at 35, and it spans
    // 25 to 45.
    part->setMatrix(at(15, 0));
    EXPECT_EQ(colour(12, 20), BLACK) << "the part has moved to the right";
    EXPECT_EQ(colour(44, 20), RED);
    // Corners 0 and 3 are the left ones. Moving them from -10 to 4 shifts the left edge from 25 to
    // 39. The positions are edited in place, so markChanged() has to follow.
    part->positions()[0].x = part->positions()[3].x = 4;
    part->markChanged();
    EXPECT_EQ(colour(30, 20), BLACK) << "the part has become narrower";
    EXPECT_EQ(colour(44, 20), RED);
    red->dispose();
    EXPECT_EQ(colour(44, 20), WHITE) << "its texture has gone";
    part->setVisible(false);
    EXPECT_EQ(colour(44, 20), BLACK);

    const Point smoke = worldPoint({0, 0, 10}, at(20, 20), view);
    EXPECT_NEAR(smoke.x, 20, 1e-3);
    EXPECT_NEAR(smoke.y, 20 - 8.66, 1e-2);
}

namespace {

/// A file with one triangle: up is its y, and the front its z.
Bytes file(const std::string& change = "", const std::string& into = "") {
    std::string text = R"({"asset":{"version":"2.0"},"scene":0,"scenes":[{"nodes":[0]}],
        "nodes":[{"name":"ship","translation":[100,0,0],"children":[1]},{"name":"Model::folded","mesh":0}],
        "meshes":[{"primitives":[{"attributes":{"POSITION":0},"indices":1,"material":0}]}],
        "materials":[{"alphaMode":"BLEND","doubleSided":true,"pbrMetallicRoughness":{"baseColorTexture":{"index":0}}}],
        "textures":[{"source":0}],"images":[{"uri":"C:\\art\\sails.tga"}],
        "accessors":[{"bufferView":0,"componentType":5126,"count":3,"type":"VEC3"},
                     {"bufferView":1,"componentType":5123,"count":3,"type":"SCALAR"}],
        "bufferViews":[{"buffer":0,"byteLength":36},{"buffer":0,"byteOffset":36,"byteLength":6}],
        "buffers":[{"byteLength":44}]})";
    // Replaces the first place where the passage is found; one that doesn't occur makes replace()
    // throw, so a misspelt case can't pass unnoticed. It happens before the lengths are written,
    // so these still fit and the fault lies in the JSON alone.
    if (!change.empty()) text.replace(text.find(change), change.size(), into);
    // Fills up with spaces to a multiple of four, as the format asks of its chunks: 1 byte too
    // many gets 3 spaces, and 0 gets none.
    text.append((4 - text.size() % 4) % 4, ' ');

    Bytes bytes = toBytes("glTF");
    const auto add = [&](const void* data, std::size_t size) {
        const auto* start = static_cast<const std::uint8_t*>(data);
        bytes.insert(bytes.end(), start, start + size);
    };
    const auto number = [&](std::size_t value) {
        const auto word = std::uint32_t(value);
        add(&word, 4);
    };
    // The total counts 28 bytes besides the two contents: 12 for the file's header and 8 for the
    // length and type of each chunk.
    number(2), number(28 + text.size() + 44), number(text.size()), number(0x4E4F534A);
    add(text.data(), text.size());
    number(44), number(0x004E4942);
    const float corners[] = {1, 2, 3, 4, 2, 3, 1, 5, 3};
    // The fourth number is padding: 36 bytes of corners and 6 of indices make 42, and the chunk
    // has 44.
    const std::uint16_t triangle[] = {0, 1, 2, 0};
    add(corners, sizeof corners), add(triangle, sizeof triangle);
    return bytes;
}

// Gives the message of the reader's Error, or an empty string if the file was read. Any other
// exception passes through and fails the test.
std::string faultOf(const Bytes& bytes) {
    try {
        readScene(bytes, "sloop.g3d");
        return "";
    } catch (const Error& error) {
        return error.message();
    }
}

}  // namespace

TEST_F(Scenes, AreReadFromFiles) {
    const auto scene = readScene(file(), "sloop.g3d");
    ASSERT_EQ(scene->textures().size(), 1);
    EXPECT_EQ(scene->textures()[0].path, "C:\\art\\sails.tga");
    EXPECT_TRUE(scene->transparentModels().empty()) << "before it is finalised";
    scene->textures()[0].path = "red";
    scene->finalise();

    ASSERT_EQ(scene->transparentModels().size(), 1);
    const auto& part = scene->transparentModels()[0];
    EXPECT_EQ(part->name(), "Model::folded");
    // The third corner is (1, 5, 3) in the file. The parent's 100 is added to x, the file's y
    // becomes the height, and its front, z, becomes -y.
    EXPECT_EQ(part->positions()[2], glm::vec3(101, -3, 5));
    // The file has no normals, so this one is worked out from the triangle.
    EXPECT_EQ(part->shape().normals[0], glm::vec3(0, -1, 0)) << "towards the front";
    EXPECT_EQ(part->shape().triangles.size(), 6) << "seen from both sides";
}

TEST_F(Scenes, RefuseBrokenFiles) {
    // Each case replaces one passage of a good file and names words that the error must contain.
    // 35 bytes are one short of three corners. The offset 4294967290 plus 6 bytes is exactly 2^32,
    // which would wrap to 0 in 32 bits and look as if it lay inside.
    struct {
        const char *change, *into, *reason;
    } cases[] = {
        {R"("byteLength":36)", R"("byteLength":35)", "lie outside of the file"},
        {R"("byteOffset":36)", R"("byteOffset":4294967290)", "lie outside of the file"},
        {R"("count":3,"type":"VEC3")", R"("count":99999999,"type":"VEC3")", "too many corners"},
        {R"("count":3,"type":"VEC3")", R"("count":2,"type":"VEC3")", "unknown corner"},
        {R"("count":3,"type":"SCALAR")", R"("count":2,"type":"SCALAR")", "lacks a corner"},
        {R"("indices":1)", R"("indices":7)", "out of bounds"},
        {R"("material":0)", R"("material":3)", "isn't there"},
        {R"("children":[1])", R"("children":[0])", "two parents"},
        {R"("translation":[100,0,0])", R"("translation":[1e300,0,0])", "out of all bounds"},
        {R"("buffers":[)", R"("buffers":[{"byteLength":44},)", "more than one buffer"},
        {R"("buffers":[{)", R"("buffers":[{"uri":"/etc/hostname",)", "can't be read"},
    };
    for (const auto& test : cases) {
        const std::string fault = faultOf(file(test.change, test.into));
        EXPECT_NE(fault.find(test.reason), std::string::npos) << test.into << " gives: " << fault;
        EXPECT_TRUE(fault.starts_with("The 3D scene \"sloop.g3d\"")) << fault;
    }
    EXPECT_NE(
        faultOf(file("\"asset\"", "\"extras\":" + std::string(90000, '[') + std::string(90000, ']') + ",\"asset\"")),
        "");

    // Whatever a download has done to a file, reading it ends in a scene or an error.
    const Bytes whole = file();
    // A fixed seed and unsigned arithmetic, which wraps by definition, give the same damage in
    // each run, so a failure can be repeated.
    std::uint32_t dice = 7;
    for (std::size_t size = 0; size < whole.size(); size += 3)
        EXPECT_NE(faultOf({whole.begin(), whole.begin() + std::ptrdiff_t(size)}), "");
    for (int round = 0; round < 3000; ++round) {
        Bytes damaged = whole;
        for (int i = 0; i < 2; ++i) {
            dice = dice * 1664525 + 1013904223;
            // The place comes from the upper 24 bits and the new byte from the top 8.
            damaged[(dice >> 8) % damaged.size()] = std::uint8_t(dice >> 24);
        }
        // The result is ignored on purpose, as some damage still leaves a readable file. The test
        // fails on a crash or on an exception other than Error.
        faultOf(damaged);
    }
}

}  // namespace brinvale::scene_test
