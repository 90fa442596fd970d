#pragma once

#include <cstdint>

#include "client/service/screens/IHud.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class LighthouseHUDControl;
class LostTreasureHUDControl;
class ShipTokenUpgradeControl;
class SpecialPackHUDControl;
struct UIServiceEvent;

/// What always lies over city and map: the ways to the other screen and into the big windows, with their badges. All
/// else in its view belongs to its traits.
class MainHUDControl : public BaseViewController, public IHud {
public:
    /// nullptr while there is none.
    static MainHUDControl* current();

    void init() override;
    void start() override;
    void stop() override;

    void goToCity() override;
    void goToMap() override;
    bool isMapActive() const { return _isMapActive; }
    /// While the building menu is open.
    bool isPlacementStarted() const { return _isPlacementStarted; }
    /// What the bars and knobs leave free in the middle, in UI units.
    UIRectangle freeArea() const;
    /// Of what hangs over the world there: 1 beside the bars and knobs, 0 where one covers it.
    double opacityBelow(const UIRectangle& area) const;
    /// Lifts the way home above it.
    void makeRoomForFleetBar(bool isShown) { setState(isShown ? "FLEET_BAR" : "NO_FLEET_BAR"); }

    void showSpecialBox() override;
    void openSpecialBoxOnce() override;
    void markSpecialBox(std::string_view state) override;
    void hideSpecialBox() override;

    /// Sends away the windows that greet the player at the start: the special pack's and the lost treasure's.
    void dismissGreetings();

    /// The lost treasure's window may still open by itself.
    bool showBox = true;
    Ref<ShipTokenUpgradeControl> tokenUpgradeShipTrait;

private:
    /// A count on a button's corner; there is none for 0.
    struct Badge {
        void show(std::int64_t count) const;

        Component<IBaseControl> group;
        Component<IHaveText> label;
    };

    void bindBadge(const std::string& name, Badge& badge);
    void mapButtons();
    void listenToMap();
    void addSpecialPack();

    void findBars();
    void visitShop();
    void cancelPlacement();
    void onWindowCameOrWent(const UIServiceEvent& event);
    void onScreenChanged();
    void chooseLayout();

    void refreshBuildingButtons();
    void refreshBadges();
    void refreshMapInfo();

    Component<IHaveInteraction> _btnBuilding, _btnShip, _btnCaptains, _btnAchievements, _btnFriends;
    Component<IHaveInteraction> _btnMap, _btnHome, _btnFleet, _btnShop, _btnCancel;
    Component<IBaseControl> _grpShip, _grpCaptains, _grpFree, _imgAlertShop, _imgLightShop, _btnTest, _lblTest;
    Badge _alertBuilding, _alertShip, _infoShip, _alertTavern, _infoTavern, _alertAchievements, _alertMap, _infoMap;

    std::vector<UIRectangle> _bars;  // and knobs
    Ref<LighthouseHUDControl> _lighthouse;
    Ref<LostTreasureHUDControl> _lostTreasure;
    Ref<SpecialPackHUDControl> _specialPack;  // none before its time, and where nothing can be paid
    bool _isMapActive = false;
    bool _isPlacementStarted = false;
};

}  // namespace brinvale
