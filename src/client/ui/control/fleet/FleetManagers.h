#pragma once

#include <cstdint>
#include <string>

#include "client/ui/control/pieces/FactSheet.h"

// The four displays of a card of the fleet bar. Each fills its own part of the card's view.

namespace brinvale {

class MapLocationModel;
class ShipModel;
class Thumbnail;

class FleetManager {
public:
    explicit FleetManager(IView& card) : _card(card), _sheet(card) {}

protected:
    IView& _card;
    const FactSheet _sheet;
};

/// The voyage: where it goes, what the ship carries, how long it takes, and whether it can be called off or hurried.
class TripManager : public FleetManager {
public:
    using FleetManager::FleetManager;

    /// No voyage, as on a card without a ship of the player's.
    void reset();
    void updateState(const ShipModel& ship);
    /// What changes with the time.
    void tick(const ShipModel& ship);

private:
    void updateDestination(const MapLocationModel* place);
    void updateCargo(const ShipModel& ship);

    Ref<Thumbnail> _picture;
    Weak<const MapLocationModel> _pictured;
};

class CaptainManager : public FleetManager {
public:
    using FleetManager::FleetManager;
    void update(const ShipModel* ship);

private:
    Ref<Thumbnail> _portrait;
};

/// Name, figures and stars, and whether the ship can be upgraded or put away.
class ShipStatsManager : public FleetManager {
public:
    using FleetManager::FleetManager;
    void update(const ShipModel& ship) const;
};

/// The card of a ship that brings an offer.
class OfferManager : public FleetManager {
public:
    using FleetManager::FleetManager;
    /// In gems.
    static std::int32_t getPrice(const ShipModel& ship);
    void update(const ShipModel& ship) const;
    void tick(const ShipModel& ship) const;
};

}  // namespace brinvale
