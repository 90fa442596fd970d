#pragma once

#include "client/ui/control/fleet/FleetPieces.h"

namespace brinvale {

class FleetContext;
class NotchWatcher;
struct VesselsModelEvent;

/// The fleet bar: a card for each ship in service, along the lower edge of the map. Its close button merely hides it,
/// until the player leaves the map.
class FleetOverview2 : public FleetView {
public:
    void init() override;
    void close() override;

    void show();

private:
    void startOnMap() override;
    void hide();
    /// The HUD and an open window make room, and ships that nobody asks for hide.
    void tellMap(bool isShown) const;

    void updateList();
    void sortList();
    void showItems(Value::List items);
    void updateWidth();
    void fitStage();
    void onShipFocused(const VesselsModelEvent& event);
    void quickSend();

    Component<IHaveInteraction> _btnAddShip;
    Component<IHaveText> _slots, _lblShips;
    Ref<FleetContext> _fleet;
    Ref<NotchWatcher> _notch;
    Value::List _items;
};

}  // namespace brinvale
