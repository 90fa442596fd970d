#pragma once

#include "content/tools/models/Mesh.h"

namespace brinvale::tools {

/// The lines of a hull: how wide and how high it is `along` the way from the stem (0) to the stern (1). Lengths are
/// world units at a scale of 1.
struct Lines {
    float length, beam, height;  ///< height: of the rail above the water, midships
    /// How much higher the rail is at the ends, in heights.
    float bowSheer = 0.75f, sternSheer = 0.5f;
    float entry = 0.42f;   ///< the share of the length over which the bow narrows
    float transom = 0.7f;  ///< the share of the beam that is left at the stern
    float tumblehome = 0;  ///< the share of the beam by which the sides lean in
    /// How high the castles at the ends stand above the rail.
    float forecastle = 0, poop = 0;

    float y(float along) const { return (along - 0.5f) * length; }
    float along(float y) const { return y / length + 0.5f; }
    float halfBeam(float along) const;
    float rail(float along) const;
    float deck(float along) const { return rail(along) - height * 0.28f; }
    /// The rail, or the castle that stands on it.
    float top(float along) const;
    /// A point on the planks of a side (−1 or 1), `up` from the water (0) to the rail (1).
    glm::vec3 planks(float along, float up, int side) const;
};

struct Paint {
    Colour hull, stripe;
    Colour rail = TIMBER_LIGHT, bottom = KEEL;
    float stripeWidth = 0.22f;  ///< of the height of the side
};

/// With its deck, castles and rudder, and the foam around it.
void addHull(Mesh& mesh, const Lines& lines, const Paint& paint);

/// A row of openings in the stripe of each side: round ones with a brass rim, or square ones.
void addPorts(Mesh& mesh, const Lines& lines, int count, bool areRound);

/// A low house with a roof that reaches over its walls.
void addCabin(Mesh& mesh, glm::vec3 low, glm::vec3 high, Colour walls, Colour roof, Colour windows = WINDOW);

/// A flat disc that looks to one side.
void addDisc(Mesh& mesh, glm::vec3 middle, float radius, Colour colour);

}  // namespace brinvale::tools
