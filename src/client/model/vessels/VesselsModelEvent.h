/*
 * Carries news from the fleet to its listeners as a type text plus references to the models
 * concerned. A sender builds it with the type through the inherited constructor, fills the lists
 * that apply and then dispatches it, so a listener should check the type before it reads a list.
 */
#pragma once

#include <string_view>
#include <vector>

#include "base/EventDispatcher.h"

namespace brinvale {

// Declarations are enough here, as the event only holds references; code that looks into a model
// needs that model's own header.
class BoatCargoModel;
class BoatModel;
class CaptainModel;
class CargoModel;
class MapLocationModel;
class ShipModel;

/// What the fleet tells. The lists name whom it is about; the others are empty.
struct VesselsModelEvent : Event {
    static constexpr std::string_view CAPTAIN_ASSIGNED = "VesselsModelEvent.CAPTAIN_ASSIGNED";
    // The captain is still owned; one that is used up is told by CAPTAIN_CONSUMED instead.
    static constexpr std::string_view CAPTAIN_UNASSIGN = "VesselsModelEvent.CAPTAIN_UNASSIGN";
    static constexpr std::string_view CAPTAIN_ADDED = "VesselsModelEvent.CAPTAIN_ADDED";
    // Follows CAPTAIN_SOLD for the same captain, who has left the fleet by then; the ship is named
    // too.
    static constexpr std::string_view CAPTAIN_CONSUMED = "VesselsModelEvent.CAPTAIN_CONSUMED";
    static constexpr std::string_view CAPTAIN_SOLD = "VesselsModelEvent.CAPTAIN_SOLD";
    // Comes with empty lists: the new offer is to be read from the model. The same goes for
    // EVENT_CAPTAINS_UPDATE.
    static constexpr std::string_view ROTATED_CAPTAINS_UPDATE = "VesselsModelEvent.ROTATED_CAPTAINS_UPDATE";
    static constexpr std::string_view EVENT_CAPTAINS_UPDATE = "VesselsModelEvent.EVENT_CAPTAINS_UPDATE";

    static constexpr std::string_view BOAT_ADDED = "VesselsModelEvent.BOAT_ADDED";
    static constexpr std::string_view BOAT_CARGO_ADDED = "VesselsModelEvent.BOAT_CARGO_ADDED";
    static constexpr std::string_view BOAT_CARGO_CLAIMED = "VesselsModelEvent.BOAT_CARGO_CLAIMED";
    static constexpr std::string_view BOAT_FINISHED_TURN = "VesselsModelEvent.BOAT_FINISHED_TURN";

    static constexpr std::string_view SHIP_ADDED = "VesselsModelEvent.SHIP_ADDED";
    static constexpr std::string_view SHIP_REMOVED = "VesselsModelEvent.SHIP_REMOVED";
    static constexpr std::string_view SHIP_ACTIVATED = "VesselsModelEvent.SHIP_ACTIVATED";
    // The text is spelled HALF_WAY, unlike the constant, so compare with the constant and not with
    // a typed text.
    static constexpr std::string_view SHIP_HALFWAY_PASSED = "VesselsModelEvent.SHIP_HALF_WAY_PASSED";
    static constexpr std::string_view SHIP_CARGO_ADDED = "VesselsModelEvent.SHIP_CARGO_ADDED";
    static constexpr std::string_view SHIP_STATE_CHANGED = "VesselsModelEvent.SHIP_STATE_CHANGED";
    static constexpr std::string_view SHIP_LEVEL_CHANGED = "VesselsModelEvent.SHIP_LEVEL_CHANGED";
    static constexpr std::string_view SHIP_FOCUSED = "VesselsModelEvent.SHIP_FOCUSED";  ///< no ship: none has it
    static constexpr std::string_view SHIP_CANCELED = "VesselsModelEvent.SHIP_CANCELED";
    static constexpr std::string_view SHIP_SENT_TO_LOCATION = "VesselsModelEvent.SHIP_SENT_TO_LOCATION";
    static constexpr std::string_view SHIP_CARGO_CLAIMED = "VesselsModelEvent.SHIP_CARGO_CLAIMED";
    static constexpr std::string_view SEND_SHIP_CHANGED = "VesselsModelEvent.SEND_SHIP_CHANGED";

    using Event::Event;

    std::vector<Ref<ShipModel>> ships;
    std::vector<Ref<BoatModel>> boats;
    std::vector<Ref<BoatCargoModel>> boatCargo;
    std::vector<Ref<CargoModel>> shipCargo;
    std::vector<Ref<CaptainModel>> captains;
    Ref<MapLocationModel> mapLocation;  ///< of a voyage that begins or is called off
    bool shipWasActivated = false;      ///< a ship that is added finds its slots free
};

}  // namespace brinvale
