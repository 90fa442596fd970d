#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/model/vessels/VesselsModelEvent.h"
#include "client/model/vessels/Voyage.h"

namespace brinvale {

class BoatDock;
class CaptainDefinition;
class EventModel;
class ShipCargoModel;
class ShipDock;
class SynchronizedTime;

/// The ship that the player has chosen to send.
struct SendShipData {
    Ref<ShipModel> ship;
    bool isFromCity = false;  ///< the game returns there after the send
};

/// A ship as the server knows it. What is left out is that of a new one.
struct ShipRecord {
    std::int32_t capacityLevel = 0, capacityLastLevel = 0;  ///< in effect, and bought
    std::int32_t sailorsLevel = 0, sailorsLastLevel = 0;
    std::string objectId{};
    bool dispatchAdded = true;
    bool activate = true;  ///< if its slots are free
};

/// The same for a boat.
struct BoatRecord {
    std::int32_t level = 1;            ///< 0 for the level that boats have now
    std::int32_t cargoCountTaken = 0;  ///< turns whose catch the player has already
    std::int64_t productionStart = 0;
    std::string objectId{};
    bool dispatchAdded = true;
};

/// The same for a captain.
struct CaptainRecord {
    std::int32_t charges = -1;     ///< -1 for those of the definition
    std::int32_t bonusAmount = 0;  ///< 0 for that of the player's level
    std::string objectId{};
    std::string shipId = "0";
    std::int64_t created = 0;  ///< 0 for now
    bool dispatchAdded = true;
};

/// The player's fleet: ships, fishing boats and captains, their berths, and what they bring home. An id that names
/// nothing of the fleet changes nothing.
class VesselsModel : public ContextEventDispatcher {
public:
    void init() override;

    // Filling, in this order. Ships need the places that they sail to.
    void initCaptains(const XmlNode& reply);
    void initBoatDocks();
    void initBoats(const XmlNode& reply);
    void initShipDocks();
    void initShips(const XmlNode& reply);

    /// Nothing, and a warning, when the game data doesn't know the ship.
    Ref<ShipModel> addShip(std::string_view defId, std::string_view sourceType, const ShipRecord& record = {});
    void removeShip(std::string_view objectId);
    Ref<ShipModel> getShip(std::string_view objectId) const;
    Ref<ShipModel> getShipByDefId(std::string_view defId) const;
    /// Those that come home first stand first. With a slot usage, only the ships of that size.
    std::vector<Ref<ShipModel>> getShips(bool onlyActive = false, std::int32_t slotUsage = 0) const;
    std::int32_t totalShips() const { return static_cast<std::int32_t>(_ships.size()); }
    std::int32_t getInActiveShipsCount() const;
    std::int32_t getSlotUsage(bool onlyActive = true) const;
    /// With a list, only those that came from one of these sources.
    std::int32_t getShipDefIdCount(std::string_view defId,
                                   const std::optional<std::vector<std::string>>& sourceTypes = {}) const;
    struct ShipsData {
        std::int32_t pendingCount = 0;
        std::int32_t arrivingCount = 0;
    };
    ShipsData getShipsData() const;
    // By capacity, among the ships of one size.
    Ref<ShipModel> getWeakestActiveShip(std::int32_t slotUsage) const;
    Ref<ShipModel> getStrongestInactiveShip(std::int32_t slotUsage) const;

    /// Does nothing when its slots aren't free.
    void activateShip(std::string_view objectId);
    void deactivateShip(std::string_view objectId, bool immediatelly = false);
    /// The level takes effect at once, or when the ship's voyage has ended and its cargo is claimed.
    void upgradeShipToLevel(std::string_view objectId, std::int32_t level, ShipLevelDefinition::Type type);
    /// Without an id no ship has the focus.
    void setFocusOnShip(std::string_view objectId = {});

    const std::optional<SendShipData>& getSendShipData() const { return _sendShipData; }
    void setSendShipData(ShipModel* ship = nullptr, bool fromCity = false);

    /// False, and a warning, while the ship still has the cargo of its last voyage.
    static bool maySend(const ShipModel& ship);
    void sendShipToMapLocation(std::string_view objectId, Voyage voyage);
    // Both bring the ship home at once; what is paid or given back is the command's business.
    void cancelShip(std::string_view objectId);
    void speedupShip(std::string_view objectId);

    /// The crates that wait at the berths.
    std::vector<Ref<CargoModel>> getShipCargo() const;
    Ref<ShipCargoModel> getShipCargoByObjectId(std::string_view objectId) const;
    /// Takes the cargo off the ship and answers it; whoever calls books its gain.
    Ref<ShipCargoModel> claimShipCargo(std::string_view shipObjectId, bool instant = false);
    /// How much of a material the ships will bring; without an id, how much will take room in the storage.
    double countCommoditiesOnTheWay(std::string_view materialId = {}) const;

    std::vector<Ref<BoatDock>> getFreeBoatDocks() const;
    /// `boatLevel` is the level that boats have now.
    void addBoat(std::string_view defId, BoatDock& dock, std::int32_t boatLevel, const BoatRecord& record = {});
    std::vector<Ref<BoatModel>> getBoats() const;
    Ref<BoatModel> getBoat(std::string_view objectId) const;
    std::int32_t getBoatCount() const { return static_cast<std::int32_t>(_boats.size()); }
    void setBoatForSail(std::string_view objectId, std::int64_t timenow, std::int64_t startTime,
                        bool dispatchStarted = false);
    /// Raises the boats that lie idle.
    void setBoatLevel(std::int32_t boatLevel);
    /// Raises this one whatever it does, and tells whether it was below.
    bool setBoatLevelForObjectId(std::int32_t boatLevel, std::string_view objectId);

    /// Puts the catch of so many turns into the boat's crate.
    void addBoatCargo(BoatModel& boat, std::int32_t count);
    std::vector<Ref<BoatCargoModel>> getBoatCargo() const;
    Ref<BoatCargoModel> getBoatCargoByObjectId(std::string_view boatObjectId) const;
    Ref<BoatCargoModel> claimBoatCargo(std::string_view boatObjectId);

    /// Nothing, and a warning, when the game data doesn't know the captain.
    Ref<CaptainModel> addCaptain(std::string_view defId, std::string_view sourceType, const CaptainRecord& record = {});
    Ref<CaptainModel> sellCaptain(std::string_view captainId);
    Ref<CaptainModel> getCaptain(std::string_view captainId) const;
    /// By their kind of bonus, the best first. With a list, those of these ships; "0" stands for none.
    std::vector<Ref<CaptainModel>> getMyCaptains(const std::optional<std::vector<std::string>>& shipIds = {}) const;
    std::int32_t captainCount() const { return static_cast<std::int32_t>(_myCaptains.size()); }
    std::int32_t unassignedCaptainCount() const;
    /// Frees neither the ship's captain nor the captain's ship.
    void assignCaptainToShip(std::string_view shipId, std::string_view captainId);
    /// With `consume` the captain leaves for good.
    void unassignCaptainFromShip(std::string_view shipId, std::string_view captainId, bool consume = false);
    /// Spends a charge; with the last one the captain leaves.
    void chargeCaptain(std::string_view shipId, std::string_view captainId);

    /// Draws the tavern's offer anew when that is due, and waits for the next time.
    void updateRotatedCaptains();
    /// The rarest first.
    const std::vector<Ref<CaptainDefinition>>& rotatedCaptains() const { return _rotatedCaptains; }
    /// The same in the order of the draw, as the server keeps them.
    const std::vector<std::string>& cptNewDefIds() const { return _cptNewDefIds; }
    std::int32_t cptSeed() const { return _cptSeed; }
    /// Prices and bonuses stay those of the level at which the offer was drawn.
    std::int32_t cptRotPlayerLevel() const { return _cptRotPlayerLevel; }
    std::int64_t cptRotTime() const { return _cptRotTime; }
    std::int64_t cptRotTimeOffset() const { return _cptRotTimeOffset; }
    std::int64_t cptRotInterval() const { return _cptRotInterval; }
    /// The server second of the next draw.
    std::int64_t nextRotationTime() const { return _cptRotTime + _cptRotTimeOffset + _cptRotInterval; }

    /// Lists the captains of the events that run.
    void updateEventCaptains();
    const std::vector<Ref<CaptainDefinition>>& eventCaptains() const { return _eventCaptains; }
    std::int32_t totalEventCaptains() const { return static_cast<std::int32_t>(_eventCaptains.size()); }
    /// The event of the first of them.
    const Ref<EventModel>& captainEvent() const { return _captainEvent; }

    // A captain who asks for a material can be hired once in a rotation; one of an event, again when they have left.
    const std::vector<std::string>& cptSoldOutRotatedDefIds() const { return _cptSoldOutRotatedDefIds; }
    const std::vector<std::string>& cptSoldOutEventDefIds() const { return _cptSoldOutEventDefIds; }
    void markSoldOut(const CaptainDefinition& captain);

protected:
    void onDispose() override;

private:
    void resume(ShipModel& ship, std::int64_t now);
    void loadCargo(ShipModel& ship);
    void applyBoughtLevels(ShipModel& ship);
    void updateCargoOnTheWayStruct(const ShipCargoModel& cargo, int sign);
    bool hasSlotsFor(const ShipModel& ship) const;
    void sortChronologicaly();
    void listenTo(ShipModel& ship, bool listens);
    void onShipStateChanged(const Event& event);
    void onShipHalfwayPassed(const Event& event);
    void onSailingOnSeaFinished(const Event& event);
    void onSailingToDocksFinished(const Event& event);
    void freeBerth(const ShipModel& ship);
    void tell(std::string_view type, ShipModel& ship, Ref<MapLocationModel> mapLocation = {});
    void tell(std::string_view type, const Ref<ShipCargoModel>& cargo);

    void onBoatAtDockingSpot(const Event& event);

    void sortMyCaptains();
    void drawRotation();
    void updateCaptains();
    void tell(std::string_view type, Ref<CaptainModel> captain, Ref<ShipModel> ship);

    Ref<SynchronizedTime> _clock;
    // The ids that the next new ones get; the server counts along.
    std::int64_t _shipId = 0, _boatId = 0, _captainId = 0;

    std::vector<Ref<ShipModel>> _ships;
    std::vector<Ref<ShipDock>> _shipDocks;
    bool _isResuming = false;                                 // the ships of the login take their places
    OrderedMap<std::string, Ref<ShipCargoModel>> _shipCargo;  // by the id of its ship
    OrderedMap<std::string, double> _cargoOnTheWayStruct;     // by material
    std::optional<SendShipData> _sendShipData;

    OrderedMap<std::string, Ref<BoatModel>> _boats;
    std::vector<Ref<BoatDock>> _boatDocks;
    OrderedMap<std::string, Ref<BoatCargoModel>> _boatCargo;  // by the id of its boat

    std::vector<Ref<CaptainModel>> _myCaptains;
    std::int32_t _cptSeed = 0;
    std::int64_t _cptRotTime = 0, _cptRotTimeOffset = 0, _cptRotInterval = 86400;
    std::int32_t _cptRotPlayerLevel = 0;
    std::vector<Ref<CaptainDefinition>> _rotatedCaptains, _eventCaptains;
    std::vector<std::string> _cptNewDefIds, _cptSoldOutRotatedDefIds, _cptSoldOutEventDefIds;
    Ref<EventModel> _captainEvent;
};

}  // namespace brinvale
