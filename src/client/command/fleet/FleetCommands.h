#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "client/command/BaseCommand.h"
#include "client/game/definition/fleet/ShipDefinition.h"

// What the player does to the fleet outside a voyage.

namespace brinvale {

class BoatDefinition;
class BoatDock;
class ShipModel;

/// For the shop's price in gems or in materials. The ship goes into service if its slots are free.
struct BuyShipCommand : BaseCommand {
    BuyShipCommand(const ShipDefinition& ship, bool isGemBuy);
};

/// With a gem price above 0 the gems are paid, otherwise the materials.
struct UpgradeShipCommand : BaseCommand {
    UpgradeShipCommand(std::string_view objectId, std::int32_t level, std::int32_t xp,
                       std::span<const PriceData> materialPrice, std::int32_t gemPrice, ShipLevelDefinition::Type type);
};

struct ActivateShipCommand : BaseCommand {
    explicit ActivateShipCommand(const ShipModel& ship);
};

/// Takes a ship out of service. Its captain is free again.
struct SendShipToDepotCommand : BaseCommand {
    SendShipToDepotCommand(const ShipModel& ship, bool immediatelly)
        : SendShipToDepotCommand("SendShipToDepotCommand", ship, immediatelly) {}

protected:
    SendShipToDepotCommand(const char* name, const ShipModel& ship, bool immediatelly);
};

/// The same without fading, to make room for a stronger ship.
struct DeactivateShipCommand : SendShipToDepotCommand {
    explicit DeactivateShipCommand(const ShipModel& ship)
        : SendShipToDepotCommand("DeactivateShipCommand", ship, true) {}
};

/// For the price of the player's next boat.
struct BuyBoatCommand : BaseCommand {
    BuyBoatCommand(const BoatDefinition& boat, BoatDock& dock);
};

/// The sailors that a voyage lacks.
struct BuySailorsCommand : BaseCommand {
    BuySailorsCommand(std::int32_t sailors, std::int32_t gemsSpent);
};

/// The sailors that fill the houses.
struct BuyMoreSailorsCommand : BaseCommand {
    BuyMoreSailorsCommand(std::int32_t sailorsAmount, std::int32_t gemAmount);
};

/// A window has shown that so many sailors are missing.
struct OpenWindowPurchaseSailorsTask : Task {
    explicit OpenWindowPurchaseSailorsTask(std::int32_t amount) : Task("open_window_purchase_sailors") {
        set("amount", amount);
    }
};

}  // namespace brinvale
