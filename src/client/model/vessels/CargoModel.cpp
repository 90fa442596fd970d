/*
 * Keeps a crate beside its ship, announces its claim, and takes the look of a voyage's cargo from
 * the place visited. The ship is held weakly and the place by a counted reference, so the cargo
 * can still name its model after the ship has let go of the place.
 */
#include "client/model/vessels/CargoModel.h"

#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

CargoModel::CargoModel(ShipModel& ship) : _ship(weakOf(&ship)) {}

void CargoModel::updatePosition() {
    // Without a ship the crate keeps its last position.
    if (!ship()) return;
    _isoX = ship()->isoX();
    _isoY = ship()->isoY() + 50;
}

void CargoModel::claim(bool instant) {
    // Set before the event goes out, so listeners already find interactable() false.
    _claimed = true;
    dispatchEvent(CargoModelEvent(CargoModelEvent::SINK, instant));
}

ShipCargoModel::ShipCargoModel(ShipModel& ship, Ref<MapLocationModel> mapLocation, std::int32_t playerLevel,
                               ShipCargoChangeData gain, bool chargeCaptain)
    : CargoModel(ship),
      _mapLocation(std::move(mapLocation)),
      _playerLevel(playerLevel),
      _gain(std::move(gain)),
      _chargeCaptain(chargeCaptain) {}

std::string ShipCargoModel::modelName() const { return _mapLocation->cargoModelName(); }

glm::vec3 ShipCargoModel::minBounds() const { return _mapLocation->cargoMinBounds(); }

glm::vec3 ShipCargoModel::maxBounds() const { return _mapLocation->cargoMaxBounds(); }

}  // namespace brinvale
