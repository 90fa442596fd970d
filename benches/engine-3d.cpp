/*
 * Compares the engine's 3D ships with hand-written OpenGL, and its particles with as many rotating
 * sprites. For the ships, both sides get the same generated hull, texture, places and camera, and
 * a pixel is read back at the end so that the drawing itself is timed. The particles are timed
 * only up to the batcher, without waiting for the picture. Each of the two figures sets up a test
 * engine of its own, whose graphics context has to exist before textures or buffers are made.
 */
#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "benches/Bench.h"
#include "doubles/TestEngine.h"
#include "engine/Graphics.h"
#include "engine/display/BitmapSprite.h"
#include "engine/display/Stage.h"
#include "engine/particles/Emitter.h"
#include "engine/scene3d/Scene3D.h"

using namespace brinvale;

namespace {

constexpr int WIDTH = 1366, HEIGHT = 768, SHIPS = 30, SPRITES = 500, PARTICLES = 2000;
constexpr int RINGS = 20, SIDES = 50;  // two thousand triangles

/// A hull as round as a bottle, in four parts.
std::vector<Model3D::Shape> hull() {
    std::vector<Model3D::Shape> parts(4);
    for (int ring = 0; ring < RINGS; ++ring) {
        // Twenty rings over four parts: rings 0 to 4 go to the first, 5 to 9 to the second, and so
        // on.
        auto& [positions, normals, texels, triangles] = parts[std::size_t(ring * 4 / RINGS)];
        // Indices count from the start of the part, so the ring's own corners begin after those
        // already there.
        const auto first = std::uint32_t(positions.size());
        // Each ring brings both of its edges, so neighbours share no corners. An edge has 51
        // corners for 50 sides: the last lies on the first but has the texel 1 instead of 0, which
        // closes the texture at the seam.
        for (const int end : {ring, ring + 1})
            for (int side = 0; side <= SIDES; ++side) {
                const float along = float(end) / RINGS, angle = 6.2831853f * float(side) / SIDES;
                // The sine runs from 0.3 to 2.8, so the radius is about 7 at one end, 25 near the
                // middle and 8 at the other.
                const float radius = 25 * std::sin(0.3f + 2.5f * along);
                positions.push_back({radius * std::cos(angle), along * 150 - 75, radius * std::sin(angle)});
                normals.push_back({std::cos(angle), 0, std::sin(angle)});
                texels.push_back({along, float(side) / SIDES});
            }
        for (std::uint32_t side = 0; side < SIDES; ++side) {
            // a lies on the ring's first edge and b straight across on the second, 51 corners
            // later. With a + 1 and b + 1 they form a four-sided patch, cut into two triangles
            // along the line from a to b + 1.
            const std::uint32_t a = first + side, b = a + SIDES + 1;
            triangles.insert(triangles.end(), {a, b, b + 1, a, b + 1, a + 1});
        }
    }
    return parts;
}

struct Place {
    glm::mat4 matrix;
    double x, y;
};

// Six columns and five rows. Ship 7 falls in column 1 and row 1, which gives x = 340 and y = 230.
// It is turned by its number in radians before it is moved, so it spins about its own middle.
std::vector<Place> places() {
    std::vector<Place> all;
    for (int i = 0; i < SHIPS; ++i) {
        const double x = 120 + i % 6 * 220, y = 80 + i / 6 * 150;
        const glm::mat4 moved = glm::translate(glm::mat4(1), {x, -2 * y, 0});
        all.push_back({glm::rotate(moved, float(i), {0, 0, 1}), x, y});
    }
    return all;
}

// Reading a pixel back makes OpenGL finish the drawing before it. Without this, only the handing
// over of commands would be timed.
void waitForPicture() {
    std::uint32_t pixel = 0;
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
}

/// What a program without an engine would write: one buffer, and for each ship a matrix and a single call.
class PlainShips {
public:
    PlainShips(const std::vector<Model3D::Shape>& parts, const Bitmap& picture) {
        std::vector<float> corners;
        std::vector<std::uint32_t> indices;
        for (const auto& part : parts) {
            // A corner takes eight floats, so this is the number of corners so far. The parts
            // count their indices from zero and are shifted by it to share one buffer.
            const auto first = std::uint32_t(corners.size() / 8);
            for (std::size_t i = 0; i < part.positions.size(); ++i) {
                const auto &p = part.positions[i], &n = part.normals[i];
                corners.insert(corners.end(), {p.x, p.y, p.z, n.x, n.y, n.z, part.texels[i].x, part.texels[i].y});
            }
            for (const std::uint32_t corner : part.triangles) indices.push_back(first + corner);
        }
        _count = int(indices.size());
        glGenVertexArrays(1, &_layout);
        // Bound before the buffers, because it records the index buffer and the attribute
        // pointers; draw then has to bind nothing but this.
        glBindVertexArray(_layout);
        unsigned buffers[2];
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(corners.size() * 4), corners.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
        // A corner is 32 bytes long: the position at 0, the normal at 12 and the texel at 24. The
        // first two have three floats, the texel has two.
        for (const unsigned place : {0, 1, 2}) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, place == 2 ? 2 : 3, GL_FLOAT, false, 32,
                                  reinterpret_cast<const void*>(std::size_t(place) * 12));
        }
        glGenTextures(1, &_texture);
        glBindTexture(GL_TEXTURE_2D, _texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, picture.width(), picture.height());
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, picture.width(), picture.height(), GL_RGBA, GL_UNSIGNED_BYTE,
                        picture.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

        // A normal that points along z after turning gets the full light, 1; one at a right angle
        // to it or facing away gets 0.5. The result is opaque whatever the picture's alpha.
        _program = linkProgram(R"(
            uniform mat4 place;
            uniform mat3 turn;
            layout(location = 0) in vec3 position;
            layout(location = 1) in vec3 normal;
            layout(location = 2) in vec2 texel;
            out vec2 uv;
            out float light;
            void main() {
                gl_Position = place * vec4(position, 1);
                light = 0.5 + 0.5 * max(0.0, (turn * normal).z);
                uv = texel;
            })",
                               R"(
            uniform sampler2D picture;
            in vec2 uv;
            in float light;
            out vec4 result;
            void main() { result = vec4(texture(picture, uv).rgb * light, 1); })");
    }

    // The engine draws in the same context between these calls, so the states needed here are set
    // anew each time rather than once in the constructor.
    void draw(const std::vector<Place>& places, const glm::mat4& camera) {
        glViewport(0, 0, WIDTH, HEIGHT);
        glDisable(GL_BLEND);
        glDisable(GL_SCISSOR_TEST);
        glEnable(GL_CULL_FACE);
        glEnable(GL_DEPTH_TEST);
        glDepthMask(true);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, _texture);
        glUseProgram(_program);
        glBindVertexArray(_layout);
        glm::mat4 toStage(1);
        // Maps stage coordinates to OpenGL's range, with y turned over: 0, 0 becomes -1, 1 and the
        // middle of the stage, 683, 384, becomes 0, 0. Depths from 0 to 5000 become -1 to 1. glm
        // stores columns, so the last one holds the shift.
        toStage[0][0] = 2.f / WIDTH, toStage[1][1] = -2.f / HEIGHT, toStage[2][2] = 2.f / 5000;
        toStage[3] = {-1, 1, -1, 1};
        for (const Place& place : places) {
            glUniformMatrix4fv(glGetUniformLocation(_program, "place"), 1, false,
                               glm::value_ptr(toStage * camera * place.matrix));
            // The upper left part of the matrix is a pure rotation here, so it can turn the
            // normals as it is, without an inverse.
            glUniformMatrix3fv(glGetUniformLocation(_program, "turn"), 1, false,
                               glm::value_ptr(glm::mat3(place.matrix)));
            glDrawElements(GL_TRIANGLES, _count, GL_UNSIGNED_INT, nullptr);
        }
        // Otherwise an index buffer that is bound later would be recorded in this layout.
        glBindVertexArray(0);
    }

private:
    unsigned _layout = 0, _texture = 0, _program = 0;
    int _count = 0;
};

Ref<Bitmap> planks() {
    auto bitmap = make<Bitmap>(64, 64, 0xFFB4773F);
    for (int y = 0; y < 64; y += 8) bitmap->fill({0, y, 64, 2}, 0xFF7A4A28);
    return bitmap;
}

void shipFigures(Bench& bench) {
    TestEngine machine(WIDTH, HEIGHT);
    Engine& engine = Engine::instance();
    Batcher& batcher = engine.batcher();
    const auto texture = engine.textures().create("planks", planks());
    const auto shapes = hull();
    std::vector<Ref<Model3D>> parts;
    for (const auto& shape : shapes) parts.push_back(make<Model3D>("hull", shape, 0, false));
    const auto scene = make<Scene3D>(std::move(parts), std::vector{Scene3D::TextureNode{"planks"}});
    scene->finalise();
    const auto ships = places();
    // Tilting by 120 degrees multiplies y by -0.5, which undoes the -2 * y of the places: a ship
    // at -160 appears at 80. The tilt also gives them negative depths, and the shift by 5000
    // brings these into the range that the plain matrix expects.
    const glm::mat4 camera = glm::rotate(glm::translate(glm::mat4(1), {0, 0, 5000}), glm::radians(120.f), {1, 0, 0});
    PlainShips plain(shapes, *texture->bitmap());

    // The harbour is drawn once; only the ships on it are measured.
    batcher.start(WIDTH, HEIGHT, 0x1E7FA8);
    for (int i = 0; i < SPRITES; ++i) batcher.draw(*texture, i * 53 % WIDTH, i * 31 % HEIGHT);
    const auto measured = [&](const std::function<void()>& drawShips) {
        // The function is captured as a copy: the parameter is gone once measured returns, while
        // the lambda runs later.
        return [&, drawShips] {
            // Each call draws the same ships in the same places, so the depths of the call before
            // have to go first.
            Scene3D::clearDepth(batcher);
            drawShips();
            waitForPicture();
        };
    };
    bench.compare("ships", "one plain call a ship", 1.1, measured([&] {
                      for (const Place& ship : ships) {
                          scene->setMatrix(ship.matrix);
                          scene->draw(batcher, camera);
                      }
                  }),
                  measured([&] { plain.draw(ships, camera); }));
}

void particleFigures(Bench& bench) {
    TestEngine machine(WIDTH, HEIGHT);
    Engine& engine = Engine::instance();
    Batcher& batcher = engine.batcher();
    const auto smoke = make<Bitmap>(32, 32, 0x80FFFFFF);

    class Drifting : public EmitterModule {
    public:
        void onBirth(Emitter&, Particle& particle) override {
            // The same scattering as for the sprites below, by number, so that both sides fill the
            // screen alike.
            particle.x = particle.number * 53 % WIDTH;
            particle.y = particle.number * 31 % HEIGHT;
            particle.rotation = particle.number;
        }
        void onFrame(Emitter&, Particle& particle, double ms) override { particle.rotation += ms / 1000; }
    };
    const auto emitter = make<Emitter>();
    emitter->addModule(make<Drifting>());
    emitter->setTexture(engine.textures().create("smoke", smoke));
    emitter->setLooping(true);
    emitter->setEmitting(true);
    // At this rate the single update of 1000 ms stands for the birth of all the particles.
    // Emitting is then switched off, so that the timed updates move particles without adding new
    // ones.
    emitter->setRate(PARTICLES);
    emitter->update(1000);
    emitter->setEmitting(false);

    const auto stage = make<Stage>(machine.window);
    std::vector<Ref<BitmapSprite>> sprites;
    for (int i = 0; i < PARTICLES; ++i) {
        sprites.push_back(make<BitmapSprite>(smoke));
        sprites.back()->setX(i * 53 % WIDTH);
        sprites.back()->setY(i * 31 % HEIGHT);
        stage->addChild(sprites.back());
    }

    // Up to where the graphics processor takes over: from there on, the two are the same quads.
    double turn = 0;
    bench.compare(
        "particles", "as many sprites that turn", 1,
        [&] {
            batcher.start(WIDTH, HEIGHT, 0x1E7FA8);
            emitter->update(16);
            emitter->draw(batcher);
        },
        [&] {
            batcher.start(WIDTH, HEIGHT, 0x1E7FA8);
            turn += 0.9;
            // turn grows with each call, so every sprite gets a new rotation, just as the
            // particles' rotation grows by 16 / 1000 = 0.016 in onFrame.
            for (int i = 0; i < PARTICLES; ++i) sprites[i]->setRotation(i + turn);
            engine.overlay()->render(batcher);
        });
}

}  // namespace

void sceneFigures(Bench& bench) {
    if (bench.wants("ships")) shipFigures(bench);
    if (bench.wants("particles")) particleFigures(bench);
}
