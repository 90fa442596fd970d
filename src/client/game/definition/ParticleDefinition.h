#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// A particle effect of the city and the map.
class ParticleDefinition : public Definition {
public:
    static constexpr std::string_view WIND_SHIP_TRAIL = "ws_trail";
    static constexpr std::string_view STEAM_SHIP_TRAIL = "ss_trail";
    static constexpr std::string_view STEAM_SHIP_SMOKE = "ss_smoke";
    static constexpr std::string_view BARREL_WAVE = "barrel_wave";
    static constexpr std::string_view BOAT_TRAIL = "boat_trail";
    static constexpr std::string_view WATER_CLICK = "water_click";
    static constexpr std::string_view BUILDING_SMOKE = "building_smoke";
    static constexpr std::string_view BUILDING_IDLE = "building_idle";

    static constexpr std::string_view TOP_LAYER = "top";
    static constexpr std::string_view BOTTOM_LAYER = "bottom";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// One of the effects above.
    const std::string& particleType() const { return _particleType; }
    /// TOP_LAYER; anything else is the lower one.
    const std::string& layer() const { return _layer; }
    /// Where the picture's pivot sits: "center", "left", "right", "top" or "bottom".
    const std::string& align() const { return _align; }
    /// What follows "particles_new_" in the picture's name.
    const std::string& texture() const { return _texture; }
    const std::string& data() const { return _data; }

private:
    std::string _particleType;
    std::string _layer;
    std::string _align;
    std::string _texture;
    std::string _data;
};

/// One use of a particle effect, with a parameter for it, such as a place on its owner.
struct ParticleData {
    explicit ParticleData(std::string defId) : defId(std::move(defId)) {}
    /// Reads "particle_id" and "data".
    explicit ParticleData(const Item& particle);

    std::string defId;
    std::optional<std::string> data;
};

/// The particles in a list of an item; no list when there are none.
std::optional<std::vector<ParticleData>> particlesOf(const Item& item, FieldName list);

}  // namespace brinvale
