/*
 * Holds the catch that a boat has brought and describes the crate for drawing and tapping.
 * Portions come in through addCargo(), and collected() sums them afresh on each call, while
 * toCollect() stays as the constructor set it.
 */
#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/IInteractable.h"
#include "client/model/material/MaterialModel.h"

namespace brinvale {

class BoatModel;

namespace BoatCargoModelEvent {
inline constexpr std::string_view CARGO_ADDED = "BoatCargoModelEvent.CARGO_ADDED";
}

/// The catch that waits beside a boat's berth.
class BoatCargoModel : public ContextEventDispatcher, public IInteractable {
public:
    // Counted from 1, so the later two are 2 and 3, and zero names no claimer.
    enum ClaimedBy : std::uint8_t { CLAIMED_BY_PLAYER = 1, CLAIMED_BY_LEVELUP, CLAIMED_BY_BOAT };

    explicit BoatCargoModel(Ref<BoatModel> boat);

    BoatModel& boat() const { return *_boat; }
    const std::string& boatObjectId() const;

    /// One portion for each turn.
    const std::vector<MaterialAmount>& cargo() const { return _cargo; }
    // Right only as long as addCargo() stores one entry for each turn.
    std::int32_t turns() const { return static_cast<std::int32_t>(_cargo.size()); }
    std::int32_t collected() const;
    /// What all the turns of the boat would bring, at the level that it had when the crate was new.
    std::int32_t toCollect() const { return _toCollect; }
    void addCargo(const std::string& materialId, std::int32_t materialAmount, std::int32_t count);

    ClaimedBy claimedBy() const { return _claimedBy; }
    void setClaimedBy(ClaimedBy claimedBy) { _claimedBy = claimedBy; }

    double isoX() const { return _isoX; }
    double isoY() const { return _isoY; }
    double scale() const { return 0.2; }
    std::string_view modelName() const { return "fish"; }
    glm::vec3 minBounds() const { return {-400, -400, 0}; }
    glm::vec3 maxBounds() const { return {400, 400, 320}; }

    ObjectType objectType() const override { return ObjectType::BOAT_CARGO; }
    // The box stands on the crate's point: at (200, 100) it spans 180 to 220 across and 65 to 100
    // down.
    Rect bounds() const override { return {_isoX - 20, _isoY - 35, 40, 35}; }

private:
    // Must stay declared before the coordinates and _toCollect, which are initialised from it in
    // declaration order.
    Ref<BoatModel> _boat;
    std::vector<MaterialAmount> _cargo;
    double _isoX, _isoY;
    std::int32_t _toCollect;
    ClaimedBy _claimedBy = CLAIMED_BY_PLAYER;
};

}  // namespace brinvale
