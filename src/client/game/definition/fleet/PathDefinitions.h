#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/utils/BezierPath.h"

namespace brinvale {

/// A way through the harbour with one stop on it.
class HarbourPathDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// None when the item's numbers make no path or the stop isn't on it; a warning has said so.
    const std::optional<BezierPath>& path() const { return _path; }
    /// The segment that ends at the stop, counted from 0.
    std::int32_t dockIndex() const { return _dockIndex; }

private:
    std::optional<BezierPath> _path;
    std::int32_t _dockIndex = 0;
};

/// From the open sea to a ship's berth, and on to the open sea.
class ShipPathDefinition : public HarbourPathDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// The heading of a moored ship, in degrees.
    std::int32_t dockingRotation() const { return _dockingRotation; }

private:
    std::int32_t _dockingRotation = 0;
};

/// The same for the berth of a ship that is offered.
class ShipOfferPathDefinition : public ShipPathDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// The SourceType of the ships that may lie there.
    const std::string& offerType() const { return _offerType; }

private:
    std::string _offerType;
};

/// From a boat's berth to its fishing spot, and home again.
class BoatPathDefinition : public HarbourPathDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    // The boat's headings, in degrees.
    std::int32_t dockRotation() const { return _dockRotation; }
    std::int32_t spotRotation() const { return _spotRotation; }

private:
    std::int32_t _dockRotation = 0;
    std::int32_t _spotRotation = 0;
};

}  // namespace brinvale
