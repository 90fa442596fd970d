#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <string>
#include <string_view>

#include "base/EventDispatcher.h"
#include "client/model/ChangeData.h"
#include "client/model/IInteractable.h"

namespace brinvale {

class MapLocationModel;
class ShipModel;

struct CargoModelEvent : Event {
    static constexpr std::string_view SINK = "CargoModelEvent.SINK";

    CargoModelEvent(std::string_view type, bool instantSink) : Event(type), instantSink(instantSink) {}
    bool instantSink;  ///< it is gone at once, without sinking
};

/// A crate that floats beside a moored ship until the player takes it.
class CargoModel : public EventDispatcher, public IInteractable {
public:
    explicit CargoModel(ShipModel& ship);

    /// nullptr once the ship has gone.
    ShipModel* ship() const { return _ship.lock().get(); }

    virtual std::string modelName() const = 0;
    virtual glm::vec3 minBounds() const = 0;
    virtual glm::vec3 maxBounds() const = 0;
    double scale() const { return 1; }

    double isoX() const { return _isoX; }
    double isoY() const { return _isoY; }
    /// Puts it beside the ship.
    virtual void updatePosition();

    bool interactable() const { return !_claimed; }
    void claim(bool instant);

    ObjectType objectType() const override { return ObjectType::NULL_TYPE; }
    Rect bounds() const override { return {_isoX, _isoY, 30, 30}; }

protected:
    double _isoX = 0, _isoY = 0;

private:
    Weak<ShipModel> _ship;
    bool _claimed = false;
};

/// What a voyage yields. That is settled when the ship is sent, and the claim grants exactly this.
class ShipCargoModel : public CargoModel {
public:
    ShipCargoModel(ShipModel& ship, Ref<MapLocationModel> mapLocation, std::int32_t playerLevel,
                   ShipCargoChangeData gain, bool chargeCaptain);

    /// Where the ship has been; the ship itself forgets it when it moors.
    MapLocationModel* mapLocation() const { return _mapLocation.get(); }
    /// For which the experience was reckoned.
    std::int32_t playerLevel() const { return _playerLevel; }
    /// The claim uses up one of the captain's charges.
    bool chargeCaptain() const { return _chargeCaptain; }

    /// All that follows, as ResourcesAndXpChangeCommand takes it.
    const ShipCargoChangeData& gain() const { return _gain; }
    /// NULL_TYPE where there are no goods to be had.
    ObjectType outputType() const { return _gain.objectType; }
    const std::string& outputId() const { return _gain.defId; }
    std::int32_t cargo() const { return _gain.amount; }
    std::int32_t cargoBonus() const { return _gain.cargoBonus; }
    std::int32_t xpForSail() const { return _gain.xpForSail; }
    std::int32_t xpBonusForSail() const { return _gain.xpBonusForSail; }
    std::int32_t xpMultiplier() const { return _gain.xpMultiplier; }

    std::string modelName() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;
    ObjectType objectType() const override { return ObjectType::SHIP_CARGO; }

private:
    Ref<MapLocationModel> _mapLocation;
    std::int32_t _playerLevel;
    ShipCargoChangeData _gain;
    bool _chargeCaptain;
};

}  // namespace brinvale
