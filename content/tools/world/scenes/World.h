#pragma once

#include "../kit/Description.h"
#include "Definitions.h"

namespace brinvale::tools {

/// All that the world is drawn from: content/world and content/definitions.
struct World {
    explicit World(const std::filesystem::path& content)
        : definitions(content / "definitions"),
          buildings(content / "world/buildings.txt"),
          landmarks(content / "world/landmarks.txt"),
          town(content / "world/town.txt"),
          chart(content / "world/chart.txt") {}

    Definitions definitions;
    Descriptions buildings, landmarks, town, chart;
};

/// The description of the picture that a definition names.
inline const Description& described(const Definitions::Look& look, const Descriptions& among) {
    const Description* description = among.find(look.texture);
    if (!description) look.origin.refuse("the picture \"" + look.texture + "\" isn't described in " + among.file());
    return *description;
}

/// The width and height that a source gives in its line "size".
inline Area sizeOf(const Descriptions& screen) {
    const Arguments size(screen["size"].heading, "size width height");
    return {0, 0, size.get<double>(0), size.get<double>(1)};
}

}  // namespace brinvale::tools
