#pragma once

#include <deque>
#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "platform/Bitmap.h"

namespace brinvale::tools {

/// The demo's colours, as docs/art.md names them. A model's picture holds each in all its shades.
enum Colour {
    TIMBER,
    TIMBER_DARK,
    TIMBER_LIGHT,
    DECK,
    DECK_SEAM,
    NAVY,
    SLATE,
    TERRACOTTA,
    CORAL,
    OCHRE,
    GREEN,
    TEAL,
    CREAM,
    WHITE,
    SAIL,
    SAIL_SEAM,
    BRASS,
    STONE,
    IRON,
    ROPE,
    KEEL,
    FISH,
    WINDOW,
    FOAM,
    BLACK,
    RED,
    RUST,
    MAHOGANY,
    TAN,
    GLOW,
    COLOURS
};

/// Red, green and blue up to 255, from the shadow at 0 to the full light at 1.
glm::vec3 shadeOf(Colour colour, float light);

/// The picture that all models share: a column a colour, from its shadow at the top to its full light.
Pixels palette();

/// A named part of a model, in the game's axes: the bow points to −y, z is up.
class Mesh {
public:
    struct Corner {
        glm::vec3 position, normal;
        Colour colour;
        float light = 1;  ///< how much of the sky it sees
    };
    using Grid = std::vector<std::vector<glm::vec3>>;

    explicit Mesh(std::string name) : name(std::move(name)) {}

    /// A flat face, whose corners run in order. It looks away from the given point.
    void face(const std::vector<glm::vec3>& corners, Colour colour, glm::vec3 inside);
    /// A softly bent surface through rows of points.
    void surface(const Grid& points, const std::function<Colour(int row, int column)>& colour, glm::vec3 inside);
    /// The same, seen from both sides.
    void cloth(const Grid& points, const std::function<Colour(int row, int column)>& colour);
    void box(glm::vec3 low, glm::vec3 high, Colour sides, Colour top);
    /// Round, and thinner or thicker at its end.
    void tube(glm::vec3 from, glm::vec3 to, float radius, float endRadius, Colour colour, int sides);
    /// A tube whose ends are closed.
    void beam(glm::vec3 from, glm::vec3 to, float radius, float endRadius, Colour colour, int sides = 6);
    /// Round, and as wide, long and high as the radii say.
    void ball(glm::vec3 middle, glm::vec3 radii, Colour colour, int sides = 8);
    void add(const Mesh& other) { corners.insert(corners.end(), other.corners.begin(), other.corners.end()); }

    /// Moves, turns (degrees about z) and resizes what is there.
    void place(glm::vec3 move, float turn = 0, float size = 1);

    const std::string name;
    std::vector<Corner> corners;  ///< three a triangle
};

/// The parts of one file.
class Model {
public:
    Mesh& add(std::string name) { return meshes.emplace_back(std::move(name)); }

    /// Darkens corners that other parts keep from the sky. Parts that are never shown together don't shade each other.
    void shade();

    /// All parts as one, but for those whose names begin like one of these.
    Mesh joined(std::initializer_list<std::string_view> without) const;

    /// As binary glTF, with its picture by name.
    Bytes toFile(const std::string& picture) const;

    std::deque<Mesh> meshes;  ///< they stay where they are while more are added
    /// Repeats the picture over the ground every so many units, in place of the colours.
    float repeat = 0;
};

}  // namespace brinvale::tools
