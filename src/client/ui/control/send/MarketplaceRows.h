#pragma once

#include <string>

#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

struct MarketplaceOutputDefinition;

/// A row of a marketplace's two lists. A tap tells the window its index; only the window selects.
class MarketplaceRow : public BaseListController {
public:
    void create() override;

protected:
    MarketplaceRow() { bind("btnMaterial", _btnMaterial); }

    void setSelected(bool isSelected);
    void showAmount(const Ref<IHaveText>& label, double amount);

private:
    void onTapped();

    bool _isSelected = false;
    Component<IHaveInteraction> _btnMaterial;
};

/// A material that the player can sell.
class MarketplaceInputRenderer : public MarketplaceRow {
public:
    struct Item {
        std::string materialId;
        double stock;
        bool isSelected, isLocked, usesCaptain;
    };

    MarketplaceInputRenderer();
    void setData(const Value& item) override;

private:
    Component<Image> _imgMaterial, _imgCaptain;
    Component<IHaveText> _lblName, _lblMaterialNumber;
};

/// What it can be paid in.
class MarketplaceOutputRenderer : public MarketplaceRow {
public:
    struct Item {
        const MarketplaceOutputDefinition* exchange;
        double amount;
        bool isSelected;
    };

    MarketplaceOutputRenderer();
    void setData(const Value& item) override;

private:
    Component<Image> _imgProfit;
    Component<IHaveText> _lblProfitNumber;
};

}  // namespace brinvale
