#pragma once

#include <optional>

#include "client/ui/control/fleet/FleetManagers.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class FleetContext;
class Tween;
class UIControl;

/// A card of the fleet bar: a ship of the player's, a ship with an offer, or FleetContext::EMPTY, which adds a ship. It
/// tells its window when its ship has been chosen for sending.
class FleetRenderer2 : public BaseListController {
public:
    FleetRenderer2();
    void create() override;
    void setContext(const Value& context) override;
    /// A card that gets the same ship again keeps its display.
    void setData(const Value& item) override;
    void destroy() override;

private:
    struct Displays {
        explicit Displays(IView& card) : trip(card), captain(card), stats(card), offer(card) {}
        TripManager trip;
        CaptainManager captain;
        ShipStatsManager stats;
        OfferManager offer;
    };

    void follow(Ref<ShipModel> ship);
    void showShip();
    void updateTrip();
    void updateStats();
    void updateSelection();
    void updateWidth();
    void tick();

    void focus();
    void sail();
    void collect();
    void chooseCaptain();
    void slideToDepot();
    void toDepot();
    void viewOffer();

    Component<IHaveInteraction> _btnFocus, _btnSail, _btnCancel, _btnSpeedUp, _btnCollect, _btnCaptain, _btnDepot,
        _btnUpgrade, _btnAddShip, _btnView;
    Component<UIControl> _grpCard;
    Component<Image> _imgShip, _imgBox;
    std::optional<Displays> _displays;
    Ref<FleetContext> _fleet;
    Ref<ShipModel> _ship;
    Ref<Thumbnail> _picture, _chest;
    Ref<Tween> _slide;
};

}  // namespace brinvale
