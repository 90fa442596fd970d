#pragma once

#include <cstdint>
#include <string>

#include "base/Numbers.h"
#include "base/Object.h"
#include "client/game/rules/map/FogGrid.h"
#include "client/model/IInteractable.h"

namespace brinvale {

/// One cloud of the fog over the world map.
class FogModel : public Object, public IInteractable {
public:
    static constexpr std::int32_t WIDTH = FogGrid::WIDTH;
    static constexpr std::int32_t HEIGHT = FogGrid::HEIGHT;

    FogModel(FogGrid::Cell cell, std::int32_t orderId) : _cell(std::move(cell)), _orderId(orderId) {}

    const std::string& key() const { return _cell.key; }
    /// Clouds are drawn in this order.
    std::int32_t orderId() const { return _orderId; }

    // Its centre, its size and its edges.
    double isoX() const { return _cell.centre.x; }
    double isoY() const { return _cell.centre.y; }
    std::int32_t width() const { return WIDTH; }
    std::int32_t height() const { return HEIGHT; }
    std::int32_t left() const { return toInt32(isoX() - WIDTH / 2.0); }
    std::int32_t right() const { return toInt32(isoX() + WIDTH / 2.0); }
    std::int32_t top() const { return toInt32(isoY() - HEIGHT / 2.0); }
    std::int32_t bottom() const { return toInt32(isoY() + HEIGHT / 2.0); }

    /// An outpost has lifted it.
    bool isUnlocked() const { return _isUnlocked; }
    void setUnlocked(bool isUnlocked) { _isUnlocked = isUnlocked; }
    /// The map editor's switch.
    bool visible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }

    ObjectType objectType() const override { return ObjectType::FOG; }
    /// Its size, at its centre.
    Rect bounds() const override { return {isoX(), isoY(), WIDTH, HEIGHT}; }

private:
    FogGrid::Cell _cell;
    std::int32_t _orderId;
    bool _isUnlocked = false;
    bool _visible = true;
};

}  // namespace brinvale
