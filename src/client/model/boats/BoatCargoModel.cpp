/*
 * Sets a crate's place and expected catch when it is made, then gathers portions and tells
 * listeners about them.
 */
#include "client/model/boats/BoatCargoModel.h"

#include "base/Numbers.h"
#include "client/model/boats/BoatModel.h"

namespace brinvale {

// The other members read _boat, not the moved parameter. With 20 fish a turn and 3 turns,
// _toCollect is 60.
BoatCargoModel::BoatCargoModel(Ref<BoatModel> boat)
    : _boat(std::move(boat)),
      _isoX(_boat->dockPosition().x + 100),
      _isoY(_boat->dockPosition().y - 30),
      _toCollect(toInt32(static_cast<double>(_boat->outputAmount()) * _boat->turnsCount())) {}

const std::string& BoatCargoModel::boatObjectId() const { return _boat->objectId(); }

std::int32_t BoatCargoModel::collected() const {
    double total = 0;
    for (const MaterialAmount& portion : _cargo) total += portion.amount;
    return toInt32(total);
}

void BoatCargoModel::addCargo(const std::string& materialId, std::int32_t materialAmount, std::int32_t count) {
    for (std::int32_t turn = 0; turn < count; ++turn)
        _cargo.push_back({materialId, static_cast<double>(materialAmount)});
    // Goes out once for the whole batch.
    dispatch(BoatCargoModelEvent::CARGO_ADDED);
}

}  // namespace brinvale
