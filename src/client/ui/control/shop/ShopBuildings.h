#pragma once

#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class BuildingThumbnail;
class ListControl;
class NotchWatcher;
class PageButtons;
struct BuildingDTO;

/// All that can be built, as it stood when the window opened. Choosing a building closes it.
class ShopBuildings : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    Component<ListControl> _lstShopBuildings;
    Ref<NotchWatcher> _notch;
    Ref<PageButtons> _pageButtons;
};

/// A card of the building shop. Its button puts the building into the city, where it is paid for once it has a place.
/// Its item is a boxed Ref<BuildingDTO>, which keeps whether the card is turned to its description.
class ShopBuildingRenderer : public BaseListController {
public:
    ShopBuildingRenderer();
    void create() override;
    void setData(const Value& item) override;
    void destroy() override { _thumbnail = nullptr; }

    /// Empty for a card without a building.
    std::string getDefId() const;

private:
    void showDetailsAndMarks();
    void toggleDetails();
    void buy();

    Component<Image> _imgBuilding;
    Component<IHaveText> _lblName, _lblText, _lblAmount, _lblRequirement;
    Component<IBaseControl> _imgAmount, _imgNew, _imgNotificationRed;
    Component<IHaveInteraction> _btnBuy, _btnDetails;
    Ref<BuildingDTO> _itemDTO;
    Ref<BuildingThumbnail> _thumbnail;
};

}  // namespace brinvale
