#pragma once

#include <algorithm>

#include "client/game/rules/map/TripRules.h"
#include "client/model/map/MapLocationModel.h"
#include "client/service/sounds/FxKey.h"
#include "client/ui/BaseViewController.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/send/SendData.h"

namespace brinvale {

class OpensBuySailors;
class PositionToMapLocation;
class ShipModel;

/// The base of the windows that send the chosen ship to a place. Each draws the trip that TripRules gives for its kind
/// of place, and names its command; while no ship is chosen it only informs.
class BaseSendShip : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;
    void close() override;

    /// For the guide, who points at it and presses it.
    const Ref<IHaveInteraction>& btnSend() const { return _btnSend.ref(); }

protected:
    struct Manner {
        std::string_view openSound = FxKey::UI_OPEN;
        std::string_view closeSound = FxKey::UI_CLOSE;
        bool isBesidePlace = false;
        bool isClosedByOk = false;
        bool clicksOnSend = false;
    };

    explicit BaseSendShip(const Manner& manner) : _manner(manner) {}

    /// Fills what stays the same while the window is open.
    virtual void showPlace() = 0;
    /// Draws all the rest, and answers the trip that it shows.
    virtual Trip updateView() = 0;
    /// The window has closed by now.
    virtual void castOff(ShipModel& ship, const Trip& trip) = 0;

    virtual void onCaptainChanged() { checkReach(); }
    virtual void onSendShipChanged() { followChoice(); }

    void refresh();
    /// With a sound, and before the command that the press stands for.
    void closeWith(std::string_view sound);

    MapLocationModel& location() const { return *data().location; }
    template <class Model>
    Model& locationAs() const {
        return dynamic_cast<Model&>(location());
    }
    template <class Places>
    bool isAmong(const Places& places) const {
        return std::ranges::any_of(places, [this](const auto& place) { return place == data().location; });
    }
    bool isOutOfReach() const;

    /// With the stock of that material.
    TripMeans means(std::string_view materialId = {}) const;
    TripGoal goal() const;
    static TripStorage storage();

    /// The sailors who leave; none hides their chip.
    void showCrew(const std::string& amount, bool isMissing);
    /// The same for the material that leaves.
    void showLoad(std::string_view materialId, const std::string& amount, bool isMissing);
    /// Their icons, the sailors first.
    void showMissing(const Trip& trip, std::string_view materialId);
    /// What "btnBuy" offers.
    void offerSailors(int missing);
    /// Marks the crew or the load, if the captain helps a player who has so much to deliver.
    void showCaptainUsage(double available = 0);
    /// So many times its hold a ship carries; told only when that is more than once.
    void showFactor(std::int32_t koef);
    void showTravelTime(std::int32_t level = 1);

    Component<IHaveText> _lblTitle, _lblTime;

private:
    void setData(const PlaceData& data) final;
    void showSlots();
    void readChosenShip();
    void followChoice();
    void checkReach();
    void chooseShip();
    void onBtnSend() { send(false); }
    void send(bool forceSetSail);

    const Manner _manner;
    Ref<OpensBuySailors> _opensBuySailors;
    Ref<PositionToMapLocation> _position;
    Ref<ShipModel> _ship;
    Trip _trip;
    bool _isChoosingShip = false;
    Ref<Thumbnail> _placePicture;

    Component<IHaveInteraction> _btnSend, _btnSendDisabled;
    Component<IHaveText> _lblCostAmount, _lblCost2Amount, _lblSlots, _lblBonusAmount;
    Component<IBaseControl> _grpCost, _grpCost2, _grpSlots, _grpBonus;
    Component<Image> _imgCost2, _imgMissing, _imgMissing2, _imgPlace;
};

}  // namespace brinvale
