#pragma once

#include <optional>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class Model3D;
class Scene3D;

/// The sails of a ship's scene. Each is taken in to where it lies furled, and its yard is braced so that it shows.
class Sails {
public:
    explicit Sails(const Scene3D& scene);

    /// Before each drawing, as all ships of a kind share their scene. They are taken in from 0, when they are set,
    /// to 1. The yards swing round within a few frames.
    void show(double takenIn, double rotationZ);

private:
    struct Sail {
        Ref<Model3D> part;
        float height;  ///< at which it lies furled
    };
    std::vector<Ref<Model3D>> _folded;  // none on the map, where ships are always under sail
    std::vector<Sail> _unfolded;
    std::optional<double> _brace;  // none before the first drawing
};

}  // namespace brinvale
