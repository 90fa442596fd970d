/*
 * Declares two windows: one lists captains according to a state string, the other is a popup that
 * confirms parting with one of them. The list window receives its opening state, and perhaps a
 * ship, in TavernData. A card of that list opens the popup and passes its captain along in
 * SellCaptainData.
 */
#pragma once

#include <array>
#include <map>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/tavern/TavernData.h"
#include "client/ui/control/tavern/TavernRules.h"

namespace brinvale {

class Countdown;
class ListControl;
class PageButtons;
class Thumbnail;
class ToggleGroup;
struct VesselsModelEvent;

/// The captains who are for hire, those of an event, and the player's own. Opened for a ship, it closes as soon as that
/// has a captain, chosen or freshly hired.
class Tavern : public ViewController<TavernData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const TavernData& data) override;
    void onSelectedTabChanged(int index);
    void onSelectedFilterChanged();
    void onCaptainAdded(const VesselsModelEvent& event);
    void onRotation();
    void leave();

    // True for the two states that put captains up for hire; MY_CAPTAINS and CHOOSE_CAPTAIN give
    // false.
    bool isOffering() const { return _state == TavernState::CAPTAINS || _state == TavernState::EVENT_CAPTAINS; }
    void redraw();
    void redrawOffers();
    void listOffers();
    void listOwnCaptains();
    void showShip(const ShipModel& ship);
    void updateTime();
    void updateNotifications();
    void turnToFirstBadge();

    // A view owns no text. The TavernState constants last for the whole run, so a view of one
    // stays valid, while a view of a temporary string would dangle.
    std::string_view _state;
    // The keys are views too, compared by their characters, so their text must outlive the map.
    std::map<std::string_view, int> _badgeCounts;  // by state
    Ref<ToggleGroup> _tabs, _filters;
    Ref<Thumbnail> _shipPicture;
    Ref<Countdown> _countdown;

    Component<ListControl> _lstCaptains;
    Component<ICanBeSelected> _btnCaptains, _btnMyCaptains, _btnEvent;
    std::array<Component<ICanBeSelected>, 5> _filterButtons;
    Component<IHaveText> _lblTitle, _lblCountdownText, _lblCountdownValue;
    Component<IHaveText> _lblShipName, _lblTax, _lblCapacity, _lblSlotUsage;
    Component<IHaveText> _lblAlertCount, _lblAlertEvent, _lblInfoCount;
    Component<IBaseControl> _grpCountdownRibbon, _grpAlertCaptains, _grpAlertEvent, _grpInfoCaptains;
    Component<IBaseControl> _grpNoCaptains, _grpFestival;
    Component<Image> _imgShip;
    Ref<PageButtons> _pageButtons;
};

struct SellCaptainData {
    Ref<CaptainModel> captain;
};

/// Asks before a captain leaves for good.
class SellCaptain : public ViewController<SellCaptainData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const SellCaptainData& data) override;
    void onBtnSell();

    Component<IHaveText> _lblCaptainName;
    Component<Image> _imgCaptain;
    Component<IHaveInteraction> _btnSell;
    Ref<Thumbnail> _portrait;
};

}  // namespace brinvale
