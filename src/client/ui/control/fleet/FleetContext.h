#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "base/Signal.h"
#include "base/Value.h"

namespace brinvale {

class ShipModel;

/// What the fleet bar shares with its cards: their order, the sums, the offer, the selection, and one clock.
class FleetContext : public Object {
public:
    /// The item of the card that adds a ship.
    static constexpr std::string_view EMPTY = "EMPTY";

    void init() override;

    /// The items of the cards as the fleet is now: the offer, the ships in service, and EMPTY unless the ships take
    /// more slots than there are. Those that are seen already keep their places. The figures below are those of the
    /// last call.
    Value::List newItems(const Value::List& seen);
    const std::vector<Ref<ShipModel>>& activeShips() const { return _activeShips; }
    /// "4/6": those that are used, of those that the player has.
    std::string slotsText() const;

    const Ref<ShipModel>& selected() const { return _selected; }
    void setSelected(const Ref<ShipModel>& ship);

    bool isAnyCancelable() const { return _isAnyCancelable; }
    static bool showCaptainBar();
    /// Opens the shop, on the player's own ships when one of them lies in the depot.
    static void addShip();

    BrinvaleSignal<> onSelected, onSortNeeded, onTick, onCaptain, onWidthChange;

private:
    void tick();
    void watchCancelable();
    void onCaptainsChanged();
    void chooseOffer();

    std::vector<Ref<ShipModel>> _activeShips;
    Ref<ShipModel> _offer, _selected;
    std::int32_t _usedSlots = 0, _availableSlots = 0;
    bool _isAnyCancelable = false;
};

}  // namespace brinvale
