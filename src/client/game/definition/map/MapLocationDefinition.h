#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/game/definition/Definition.h"
#include "client/game/definition/INotification.h"

namespace brinvale {

class MapLocationPath;

using DefIds = std::vector<std::string>;

/// A place that must be finished before another one appears.
struct RequiredLocationDefinition {
    std::string uniqueId;
    ObjectType objectType;
};

/// Places of one kind that appear when another one is finished.
struct UnlockedLocationsDefinition {
    /// Reads "type" and "ids".
    explicit UnlockedLocationsDefinition(const Item& locations);

    ObjectType objectType;
    DefIds ids;
};

/// The "points" and "controls" of an item. They become a path when somebody first asks for it.
class RouteDefinition {
public:
    RouteDefinition() = default;
    explicit RouteDefinition(const Item& item);

    /// nullptr when there is no route; also when its texts are faulty, which is told once, with the owner's name.
    const MapLocationPath* getPath(const Definition& owner) const;

private:
    mutable std::string _points, _controls;
    mutable std::shared_ptr<const MapLocationPath> _path;
};

/// What every place on the world map has. The home town and the map editor's placeholder have nothing more.
class MapLocationDefinition : public Definition, public INotification {
public:
    /// In place of the id of an event, a parent or an equation. An empty text is an id, and names nothing that exists.
    static constexpr std::string_view NONE = "0";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// What a voyage costs.
    virtual std::int32_t getSailors(std::int32_t level = 1) const;
    /// Seconds of a voyage.
    virtual std::int32_t getTravelTime(std::int32_t level = 1) const;
    bool speedupable() const { return _speedupable; }
    /// A ship that takes fewer slots can't sail there.
    std::int32_t slots() const { return _slots; }

    /// The server's second until which the place is locked.
    std::int32_t unlockTime() const { return _unlockTime; }
    /// Seconds after which a finished place begins anew; 0 for never.
    std::int32_t refreshTime() const { return _refreshTime; }

    /// The place is shown only while this event runs.
    const std::string& eventId() const { return _eventId; }
    // Its parents, which must be finished first.
    const std::string& contractorId() const { return _contractorId; }
    const std::string& globalContractorId() const { return _globalContractorId; }
    const std::string& outpostId() const { return _outpostId; }
    /// One of these must be finished, if there are any.
    const std::vector<RequiredLocationDefinition>& requiredOne() const { return _requiredOne; }
    /// All of these must be finished.
    const std::vector<RequiredLocationDefinition>& requiredLocations() const { return _requiredLocations; }
    const std::vector<UnlockedLocationsDefinition>& unlockedLocations() const { return _unlockedLocations; }

    // The upper left corner and the route. Only wrecks have several spots.
    virtual std::int32_t getMapX(std::int32_t spot = 0) const;
    virtual std::int32_t getMapY(std::int32_t spot = 0) const;
    virtual const MapLocationPath* getPath(std::int32_t spot = 0) const;
    std::int32_t isoWidth() const { return _isoWidth; }
    std::int32_t isoHeight() const { return _isoHeight; }

    const std::string& nameLoc() const { return _nameLoc; }
    /// For windows.
    const std::string& picture() const { return _picture; }
    // For the map.
    const std::string& atlas() const { return _atlas; }
    const std::string& texture() const { return _texture; }

    ObjectType objectType() const override { return Definition::objectType(); }
    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    std::int32_t versionId() const override { return _versionId; }
    std::int32_t notifEventId() const override;

protected:
    /// A list of <location> with "unique_id" and "type".
    static std::vector<RequiredLocationDefinition> getRequirements(const Item& item, FieldName field);

    // Each kind reads those that it has.
    std::int32_t _sailors = 0;
    std::int32_t _travelTime = 0;
    std::string _eventId{NONE}, _contractorId{NONE}, _globalContractorId{NONE}, _outpostId{NONE};
    std::vector<RequiredLocationDefinition> _requiredOne, _requiredLocations;
    std::vector<UnlockedLocationsDefinition> _unlockedLocations;

private:
    std::int32_t _unlockTime = 0;
    std::int32_t _refreshTime = 0;
    std::string _nameLoc, _picture, _atlas, _texture;
    std::int32_t _mapX = 0, _mapY = 0, _isoWidth = 0, _isoHeight = 0;
    bool _speedupable = false;
    std::int32_t _slots = 0;
    std::int32_t _versionId = 0;
    RouteDefinition _route;
};

}  // namespace brinvale
