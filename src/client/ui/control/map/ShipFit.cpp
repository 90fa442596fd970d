/*
 * Finds the ship chosen for sending and works out the figures that canGo compares.
 */
#include "client/ui/control/map/ShipFit.h"

#include "client/config/GameContext.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

ShipModel* shipChosenToSend() {
    const auto& choice = context().vesselsModel().getSendShipData();
    return choice ? choice->ship.get() : nullptr;
}

// The captain helps on both sides: 8 sailors and a crewFlat of 2 make 10, which meets a need of 12
// less a sailorsFlat of 2.
ShipFit::ShipFit(const ShipModel& ship, const MapLocationModel& place)
    : crew(ship.sailors() + (ship.captain() ? ship.captain()->crewFlat() : 0)),
      sailorsNeeded(place.sailors() - (ship.captain() ? ship.captain()->sailorsFlat() : 0)),
      isLargeEnough(ship.slotUsage() >= place.slots()) {}

}  // namespace brinvale
