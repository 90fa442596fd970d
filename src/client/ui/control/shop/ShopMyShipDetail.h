#pragma once

#include <array>

#include "client/ui/control/pieces/LevelStars.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ModelRenderer;
class NotchWatcher;
class ShipGauge;
class ShipModel;
class Thumbnail;
struct PriceDefinition;

/// The page of one of the player's ships: what its next level brings and costs. Its item is the ShipModel. It tells
/// its window nothing in particular when there is no more to do there.
class ShopMyShipDetail : public BaseListController {
public:
    ShopMyShipDetail();
    void create() override;
    void setData(const Value& item) override;
    void destroy() override;

    /// None for a page without a ship.
    Ref<ShipModel> ship() const;

private:
    void clear();
    void showLevel();
    void showOffer();
    void showBerths();
    void chooseLikeness();
    /// Of the next level; nullptr when none is sold here.
    const PriceDefinition* price() const;

    void upgradeForMaterials();
    void upgradeForGems();
    /// The ship sailed with the numbers of that level before.
    void confirmUpgrade(int formerLevel);
    void upgradeByTokens();
    void use();
    void leadToShip();

    Component<Image> _imgShip;
    Component<ModelRenderer> _modelShip;
    Component<Group> _grpStars;
    Component<IHaveText> _lblShipName, _lblDefId, _lblSlotUsage, _lblGem;
    Component<IHaveInteraction> _btnUpgrade, _btnGemUpgrade, _btnTokenUpgrade, _btnUse, _btnView, _btnOk, _btnPreview,
        _btnNext;
    Component<ISpineUIControl> _spineUpgradeShip;
    std::array<Ref<ShipGauge>, 2> _gauges;
    LevelStars _stars;
    Ref<Thumbnail> _thumbnail;
    Ref<NotchWatcher> _notch;
};

}  // namespace brinvale
