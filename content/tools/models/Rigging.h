#pragma once

#include "content/tools/models/Hull.h"

namespace brinvale::tools {

/// A sail with its spars, both taken in and set.
struct Sail {
    Mesh folded{"Model::folded"}, unfolded{"Model::unfolded"};
};

/// A ship on the slip: the parts that everything is added to.
struct Slip {
    const Lines& lines;
    Model& model;
    Mesh &hull, &ropes;
    std::vector<Sail>& sails;
    float brace;  ///< how far the yards are swung to the wind, in degrees

    void addRope(glm::vec3 from, glm::vec3 to) const;
};

/// The colours of a sail: of its strips in turn, and of a band across it.
struct Canvas {
    Colour cloth = SAIL, seam = SAIL_SEAM;
    Colour band = COLOURS;  ///< none
};

struct Mast {
    enum Rig {
        BARE,
        SQUARE,    ///< sails on yards across it, one above the other
        GAFF,      ///< a sail behind it between two spars, and with a second one a small sail above
        TRIANGLE,  ///< a sail behind it that reaches its top
        LATEEN,    ///< three corners below a long, slanting yard
        BATTENED,  ///< a fan of bamboo
    };
    float y, height;
    Rig rig;
    int sails = 1;
    Canvas canvas = {};
    float reach = 0;  ///< how far behind it a sail ends; on a mast with yards, that is one more
    float rake = 0;   ///< how far its top leans back, in heights
    Colour pennant = CORAL;

    glm::vec3 at(float z) const { return {0, y + rake * z, z}; }
};

/// With its shrouds, pennant and sails.
void addMast(const Slip& slip, const Mast& mast);

/// A bowsprit, and so many three-cornered sails between it and the first mast.
void addJibs(const Slip& slip, const Mast& first, int count, const Canvas& canvas);

}  // namespace brinvale::tools
