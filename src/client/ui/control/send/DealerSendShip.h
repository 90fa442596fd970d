/*
 * Declares the dealer window and the row of its trade list. The window passes an Item down to each
 * row, and a row sends back nothing but its index, which setIndex() turns into the current trade.
 */
#pragma once

#include "client/ui/control/send/BaseSendShip.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class DealerModel;
class ListControl;
struct DealerTradeDefinition;

/// A dealer's trades, and what the chosen ship makes of one. The trade that was picked last at any dealer is picked
/// again.
class DealerSendShip : public BaseSendShip {
public:
    DealerSendShip() : BaseSendShip({.isClosedByOk = true}) {}
    void init() override;
    void start() override;

private:
    // Lies below every valid position, so the check against the number of trades in showPlace()
    // lets it through unchanged.
    static constexpr int NO_TRADE = -1;
    // The type itself is the key under which ProcessState finds the value, so all dealer windows
    // read and write the same one.
    struct LastTrade {
        int index = NO_TRADE;
    };

    DealerModel& dealer() const;
    const DealerTradeDefinition& trade() const;
    void showPlace() override;
    Trip updateView() override;
    void listTrades();
    Trip showChoice();
    Trip showTrade();
    void castOff(ShipModel& ship, const Trip& trip) override;
    void setIndex(const Value& index);
    void onBtnBack();

    // Position in the dealer's list of trades, or NO_TRADE while the player has yet to choose.
    int _index = NO_TRADE;
    Ref<Thumbnail> _portrait;

    Component<ListControl> _lstMaterials;
    Component<IHaveText> _lblMaterial, _lblMaterialNumber, _lblProfit, _lblProfitNumber, _lblRatio;
    Component<Image> _imgMaterial, _imgProfit, _imgDealer;
    Component<IHaveInteraction> _btnBack;
};

/// One trade of the list.
class DealerRenderer : public BaseListController {
public:
    struct Item {
        // Not owned; points into the dealer's trades.
        const DealerTradeDefinition* trade;
        bool storageExist;
        // True if the captain's bonus adds to what the ship can carry on this trade.
        bool usesCaptain;
        bool isSelected;
    };

    DealerRenderer();
    void create() override;
    void setData(const Value& item) override;

private:
    Component<IHaveInteraction> _btnMaterial;
    Component<Image> _imgInput, _imgMaterial, _imgCaptain;
};

}  // namespace brinvale
