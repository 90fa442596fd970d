#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/model/IInteractable.h"
#include "client/model/vessels/Voyage.h"

namespace brinvale {

class CaptainModel;
class MapLocationPath;
class ShipCargoModel;
class ShipDock;
class Tween;
struct PathLeg;

/// What a ship tells; the ship is the event's target.
namespace ShipModelEvent {
inline constexpr std::string_view STATE_CHANGED = "ShipModelEvent.STATE_CHANGED";
inline constexpr std::string_view LEVEL_CHANGED = "ShipModelEvent.LEVEL_CHANGED";
inline constexpr std::string_view UPGRADE_LEVEL_CHANGED = "ShipModelEvent.UPGRADE_LEVEL_CHANGED";
inline constexpr std::string_view HALFWAY_PASSED = "ShipModelEvent.HALF_WAY_PASSED";
inline constexpr std::string_view SAILING_TO_DOCKS_FINISHED = "ShipModelEvent.SAILING_TO_DOCKS_FINISHED";
inline constexpr std::string_view SAILING_ON_SEA_FINISHED = "ShipModelEvent.SAILING_ON_SEA_FINISHED";
inline constexpr std::string_view SELECTED = "ShipModelEvent.SELECTED";
inline constexpr std::string_view CARGO_ADDED = "ShipModelEvent.CARGO_ADDED";
inline constexpr std::string_view CARGO_CLAIMED = "ShipModelEvent.CARGO_CLAIMED";
}  // namespace ShipModelEvent

/// Where a ship is in the harbour, and the last step that it made on each axis: from those its view takes the heading.
class VesselPosition {
public:
    double x() const { return _x; }
    double y() const { return _y; }
    double distanceX() const { return _distanceX; }
    double distanceY() const { return _distanceY; }

    /// A step; one of no length changes nothing.
    void setX(double x);
    void setY(double y);
    /// A jump.
    void setPosition(double x, double y, bool resetDistance = false);
    void setDistance(double x, double y);

private:
    double _x = 0, _y = 0;
    double _distanceX = 0, _distanceY = 0;
};

/// One ship: of the fleet, of an offer, or in the museum. It sails the leg that its owner tells it to and says when
/// that is over; what comes next is the owner's business.
///
/// A voyage of T seconds: 10 s FROM_DOCKS, AT_SEA until T, half way at T / 2 + 1, then 10 s TO_DOCKS as soon as a berth
/// is free. A leg that is over already when it is started ends inside the starting call.
class ShipModel : public ContextEventDispatcher, public IInteractable, public INotification {
public:
    using UpgradeType = ShipLevelDefinition::Type;

    enum State : std::uint8_t {
        IDLE,        ///< in the depot
        PENDING,     ///< in service, waits for a berth
        TO_DEPOT,    ///< fades out
        FROM_DOCKS,  ///< sails out of the harbour
        TO_DOCKS,    ///< sails to its berth
        AT_DOCKS,
        AT_SEA,
    };
    enum Focus : std::uint8_t { NONE_FOCUS, FOCUS };

    static constexpr std::int32_t TIME_TO_CANCEL = 30;  // seconds, like the next
    static constexpr double FADEOUT_DELAY = 1.5;

    ShipModel(Ref<ShipDefinition> definition, std::string objectId, std::int32_t capacityLevel,
              std::int32_t sailorsLevel, std::string_view sourceType);

    const std::string& objectId() const { return _objectId; }
    /// One of SourceType.
    const std::string& sourceType() const { return _sourceType; }
    const ShipDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    /// Of that kind and, with a list, from one of these sources.
    bool isOf(std::string_view defId, const std::optional<std::vector<std::string>>& sourceTypes) const;
    const std::string& nameLoc() const { return _definition->nameLoc(); }
    const std::string& modelName() const { return _definition->texture(); }
    std::string modelNameMap() const { return _definition->modelNameMap(); }
    std::string textureShop() const { return _definition->textureShop(); }
    std::int32_t slotUsage() const { return _definition->slotUsage(); }
    std::int32_t totalLevels() const { return _definition->totalLevels(); }

    // A level is bought first (the upgrade level), and takes effect once the ship has nothing to do.
    std::int32_t level() const;
    std::int32_t upgradeLevel() const;
    std::int32_t sailorsLevel() const { return _sailorsLevel; }
    std::int32_t sailorsUpgradeLevel() const { return _sailorsUpgradeLevel; }
    std::int32_t capacityLevel() const { return _capacityLevel; }
    std::int32_t capacityUpgradeLevel() const { return _capacityUpgradeLevel; }
    // What one track would reach if every step that is left went to it.
    std::int32_t capacityMaxLevel() const { return _capacityUpgradeLevel + (totalLevels() - upgradeLevel()); }
    std::int32_t sailorsMaxLevel() const { return _sailorsUpgradeLevel + (totalLevels() - upgradeLevel()); }
    void setUpgradeLevel(std::int32_t value, UpgradeType type, bool dispatchChanged = false);
    void setLevel(std::int32_t level, UpgradeType type, bool dispatchChanged = false);

    std::int32_t sailors() const { return _sailors; }
    std::int32_t capacity() const { return _capacity; }
    std::int32_t maxSailors() const { return getSailors(totalLevels()); }
    std::int32_t maxCapacity() const { return getCapacity(totalLevels()); }
    std::int32_t getSailors(std::int32_t level) const { return _definition->getSailors(level); }
    std::int32_t getCapacity(std::int32_t level) const { return _definition->getCapacity(level); }
    const PriceDefinition* getPrice(std::int32_t level, UpgradeType type) const {
        return _definition->getPrice(level, type);
    }

    /// Takes on a voyage; nothing moves yet.
    void setMapLocation(Voyage voyage);
    const Voyage& voyage() const { return _voyage; }
    /// nullptr from the moment when the ship has moored again.
    MapLocationModel* mapLocation() const { return _voyage.destination.get(); }
    /// NULL_TYPE without a destination.
    ObjectType mapLocationType() const;
    std::int32_t mapLocationLevel() const { return _voyage.level; }
    /// The way on the map; nullptr without a destination.
    const MapLocationPath* getPath() const;
    /// Seconds there and back; 0 without a destination.
    std::int32_t travelTime() const;
    std::int64_t sentTimestamp() const { return _voyage.sentTimestamp; }
    /// Of the latest voyage, as it was planned.
    std::int64_t arrivalTime() const { return _arrivalTime; }
    bool halfwayPassed() const { return _voyage.halfwayPassed; }
    std::int32_t capacityUsed() const { return _voyage.capacityUsed; }
    std::int32_t sailorsUsed() const { return _voyage.sailorsUsed; }
    const MarketplaceOutputDefinition* mkpOutputDef() const { return _voyage.mkpOutputDef; }
    const DealerTradeDefinition* dealerTradeDef() const { return _voyage.dealerTradeDef; }
    std::int32_t tradeAmount() const { return _voyage.tradeAmount; }
    const std::string& socialContractorId() const { return _voyage.socialContractorId; }
    // The load and crew of the latest voyage, for the server's diagnosis.
    std::int32_t capacityUsedDebug() const { return _capacityUsedDebug; }
    std::int32_t sailorsUsedDebug() const { return _sailorsUsedDebug; }

    /// Whether the destination has the load already. Dealers and marketplaces take nothing half way.
    bool hasDelivered() const;
    /// Whether the windows offer to call the ship back at this server second.
    bool canCancel(std::int64_t now) const;

    /// Forgets where it went; the cargo stays.
    void setToDefault();
    /// Drops voyage and cargo and stands still; the state stays until it is given a berth.
    void cancel();
    /// The same for a voyage that counts as sailed at this server second, with its cargo.
    void speedup(std::int64_t timestamp);

    State state() const { return _state; }
    /// "ShipModel.AT_SEA"
    static std::string_view nameOf(State state);
    /// Tells of it even when it is the same.
    void setState(State state);
    /// In service: it takes its slots.
    bool isActive() const { return _state != IDLE && _state != TO_DEPOT; }
    /// Server second at which it was last put into service; 0 for never.
    std::int64_t activatedTimestamp() const { return _activatedTimestamp; }
    void setActivatedTimestamp(std::int64_t timestamp) { _activatedTimestamp = timestamp; }

    // The legs. Each begins so many seconds in; with fewer than 0 it waits first.
    void setPending();
    void setSailFromDocks(double timePassed = 0);
    void setSailOnSea(double timePassed = 0);
    void setSailToDocks(double timePassed = 0);
    void setSailToDepot(bool immediatelly);
    /// Waits for half way, so many seconds after the voyage began.
    void handleHalfway(double timePassed = 0);

    /// The berth that it was last given, also after it has left; nullptr before the first.
    ShipDock* dock() const { return _dock.get(); }
    void setDock(Ref<ShipDock> dock) { _dock = std::move(dock); }
    double dockingRotation() const;

    double isoX() const { return _position.x(); }
    double isoY() const { return _position.y(); }
    double distanceX() const { return _position.distanceX(); }
    double distanceY() const { return _position.distanceY(); }
    void setPosition(double x, double y) { _position.setPosition(x, y); }
    bool isMoving() const;
    double scale() const { return _scale; }
    void setScale(double scale) { _scale = scale; }
    double alpha() const { return _alpha; }
    void setAlpha(double alpha);
    /// The one who draws the ship.
    void onAlphaChanged(Callback<> callback) { _alphaChangedCallback = std::move(callback); }

    CaptainModel* captain() const { return _captain.get(); }
    void setCaptain(Ref<CaptainModel> captain) { _captain = std::move(captain); }
    /// Whether the captain's bonus counts on this voyage, for one of their charges.
    bool chargeCaptain() const;

    /// What the voyage yields, from the send until the claim; nullptr otherwise.
    ShipCargoModel* cargo() const { return _cargo.get(); }
    void addCargo(Ref<ShipCargoModel> cargo, bool dispatchAdded = false);
    void claimCargo();

    /// The offer that it stands for; "0" for any other ship.
    const std::string& offerId() const { return _offerId; }
    void setOfferId(std::string offerId) { _offerId = std::move(offerId); }
    bool isOffer() const { return _offerId != "0"; }
    std::int64_t offerCreated() const { return _offerCreated; }
    void setOfferCreated(std::int64_t timestamp) { _offerCreated = timestamp; }

    /// The screens follow the one ship that has the focus.
    Focus focusType() const { return _focusType; }
    void setFocusType(Focus focus) { _focusType = focus; }
    bool isFocusedIn() const { return _focusType == FOCUS; }
    void dispatchSelected() { dispatch(ShipModelEvent::SELECTED); }

    ObjectType objectType() const override { return ObjectType::SHIP; }
    Rect bounds() const override { return {isoX(), isoY(), 1, 1}; }
    NotificationType notifType() const override { return NotificationType::INFO; }
    std::int32_t notifId() const override;

    /// "Sloop; lvl 1; next 2; id 7; state ShipModel.AT_SEA"
    std::string toString() const;

protected:
    void onDispose() override;

private:
    bool isFast() const;
    void sail(const PathLeg& leg, double seconds, double timePassed, const Callback<>& then);
    void fade(double alpha, double seconds, double timePassed);
    void stopLeg();
    void cleanup();
    void stepX(double x) { _position.setX(x); }
    void stepY(double y) { _position.setY(y); }

    void onSailFromDocksFinished();
    void onHalfwayPassed();
    void onSailOnSeaFinished();
    void onSailToDocksFinished();
    void onSailingToDepotFinished() { setState(IDLE); }

    Ref<ShipDefinition> _definition;
    std::string _objectId;
    std::string _sourceType;
    std::int32_t _sailorsLevel = 0, _sailorsUpgradeLevel = 0;
    std::int32_t _capacityLevel = 0, _capacityUpgradeLevel = 0;
    std::int32_t _sailors = 0, _capacity = 0;

    Voyage _voyage;
    std::int64_t _arrivalTime = 0;
    std::int32_t _capacityUsedDebug = 0, _sailorsUsedDebug = 0;
    Ref<CaptainModel> _captain;
    Ref<ShipCargoModel> _cargo;

    State _state = IDLE;
    std::int64_t _activatedTimestamp = 0;
    Ref<ShipDock> _dock;
    VesselPosition _position;
    double _scale = 1;
    double _alpha = 1;
    Callback<> _alphaChangedCallback;
    Focus _focusType = NONE_FOCUS;
    Ref<Tween> _tween, _fade, _onSeaTimer, _halfWayTimer;

    std::string _offerId = "0";
    std::int64_t _offerCreated = 0;
};

}  // namespace brinvale
