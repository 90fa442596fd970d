#pragma once

#include <array>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/shop/ShopData.h"

namespace brinvale {

class EventModel;
class ListControl;
class ListSlider;
class NotchWatcher;
class PageButtons;
class ToggleGroup;
struct ShipDTO;

/// The ships that are for sale, on three tabs, the player's own on a fourth, and a page for each of those.
class ShopShips : public ViewController<ShopShipsConfig> {
public:
    void init() override;
    void start() override;
    void close() override;

    /// Shows this ship's page, with no way back to the lists or on to other ships.
    void openDetails(const Ref<ShipModel>& ship);

    // For the pages.
    const std::vector<Ref<ShipModel>>& myShips() const { return _myShips; }
    bool canPageDetails() const { return _canPageDetails; }
    void goPreview() { turnDetails(-1); }
    void goNext() { turnDetails(1); }

private:
    struct Tab {
        std::string_view state;
        std::string name;  ///< as the ids of its components end
        Component<IBaseControl> group{}, badge{};
        Component<ICanBeSelected> button{};
        Component<IHaveText> count{};
    };
    enum TabIndex { MY_SHIPS_TAB, SHIPS_TAB, EVENT_TAB, NEW_TAB };

    void setData(const ShopShipsConfig& config) override;
    void setActiveEvent();

    /// Without a page the list opens where there is most to do.
    void enter(std::string_view state, std::optional<int> page = {});
    void listOffers(std::optional<int> page);
    void listMyShips(std::optional<int> page);
    std::vector<ShipDTO> offers() const;
    void sortMyShips();
    /// Without a page the list stays where it is.
    void showMyShips(int page = -1);
    template <class Test>
    void showDetails(Test isTheShip);
    void turnDetails(int step);
    ListControl& currentList() const;

    void setNotifications();
    void updateSlotUsage();

    void onTabChosen(int index);
    void onRowSignal(const Value& row);
    void onBack();
    void onFleetChanged();
    void onMaterialUpdate();

    std::array<Tab, 4> _tabs{{{ShopShipsState::MY_SHIPS, "MyShips"},
                              {ShopShipsState::SHIPS, "Ships"},
                              {ShopShipsState::EVENT_SHIPS, "Event"},
                              {ShopShipsState::NEW_SHIPS, "New"}}};
    Component<IBaseControl> _lblEmptyMyShips, _grpFestival;
    Component<IHaveText> _lblTitle, _lblAmount, _lblShips;
    Component<ListControl> _lstShopShips, _lstMyShips, _lstShopShipsDetails;
    Component<ListSlider> _sldShopShips;
    Component<IHaveInteraction> _btnBack;

    std::string_view _state;
    std::vector<Ref<ShipModel>> _myShips;
    Ref<EventModel> _activeEvent;  // the first that sells ships
    bool _canPageDetails = true;
    Ref<ToggleGroup> _toggleGroup;
    Ref<NotchWatcher> _notch;
    Ref<PageButtons> _pageButtons;
};

}  // namespace brinvale
