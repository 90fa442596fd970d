#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// Where a wreck may lie.
struct ShipwreckSpotDefinition {
    explicit ShipwreckSpotDefinition(const Item& spot);

    std::int32_t mapX = 0;
    std::int32_t mapY = 0;
    std::string outpostId;  ///< must be on the map before the spot is used
    RouteDefinition route;
};

/// A kind of wreck. The server makes the wrecks themselves, with their rewards.
class ShipwreckDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// All kinds lie on the spots of the first one; the database sees to that.
    void takeSpotsOf(const ShipwreckDefinition& first) { _spots = first._spots; }

    const std::string& chest() const { return _chest; }
    bool enabled() const { return _enabled; }
    /// Wrecks of this kind come from this level on.
    std::int32_t playerLevel() const { return _playerLevel; }

    // A spot that isn't there lies at the origin and has no route.
    std::int32_t totalSpots() const { return static_cast<std::int32_t>(_spots->size()); }
    std::int32_t getMapX(std::int32_t spot = 0) const override;
    std::int32_t getMapY(std::int32_t spot = 0) const override;
    const MapLocationPath* getPath(std::int32_t spot = 0) const override;
    std::string_view getSpotOutpostId(std::int32_t spot = 0) const;

private:
    const ShipwreckSpotDefinition* spotAt(std::int32_t index) const;

    std::string _chest;
    bool _enabled = false;
    std::int32_t _playerLevel = 0;
    std::shared_ptr<const std::vector<ShipwreckSpotDefinition>> _spots;
};

}  // namespace brinvale
