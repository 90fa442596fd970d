/*
 * Keeps a sale's choice in two forms: as indices into _offer, which hold for one listing, and as a
 * pointer in the marketplace, which outlasts a relisting. select() writes both, and
 * setInputOutput() gets the indices back from the pointer. The popup class is separate and is
 * handed the exchange it should explain.
 */
#pragma once

#include "client/ui/control/send/BaseSendShip.h"
#include "client/ui/control/send/MarketOffer.h"

namespace brinvale {

class ListControl;
class MarketplaceModel;

/// Sells a shipload: the player picks a material, then what it is paid in. The marketplace remembers the choice.
class MarketplaceSendShip : public BaseSendShip {
public:
    MarketplaceSendShip() : BaseSendShip({.openSound = FxKey::MARKETPLACE_OPEN, .clicksOnSend = true}) {}
    void init() override;
    void start() override;

private:
    // Stands for no pick in both indices, which are either both NONE or both real.
    static constexpr int NONE = -1;

    MarketplaceModel& marketplace() const;
    const MarketplaceOutputDefinition* exchange() const;
    Trip tripFor(const MarketplaceOutputDefinition& exchange) const;

    // Ship and captain stay those of the last listing.
    void onCaptainChanged() override {}
    void onSendShipChanged() override {}

    void showPlace() override;
    void setInputOutput();
    void onOfferChanged();
    void onEventsDeactivated();
    bool isLocked(const MarketOffer::Input& input) const;
    void explain(const MarketplaceOutputDefinition& locked);
    // Takes indices into the present _offer and doesn't redraw; the callers refresh afterwards.
    void select(int inputIndex, int outputIndex);
    void setInputIndex(const Value& index);
    void setOutputIndex(const Value& index);
    void onBtnBack();
    void rememberScrolling();

    Trip updateView() override;
    void listInputs();
    void listOutputs();
    void showExchange(const MarketplaceOutputDefinition& exchange, const Trip& trip);
    void castOff(ShipModel& ship, const Trip& trip) override;

    void onBtnInfo();
    void onStageClick();

    MarketOffer _offer;
    // Read once per listing and used for all trips of this window, in place of the captain that
    // means() returns.
    CaptainBonus _captain;
    int _inputIndex = NONE, _outputIndex = NONE;
    // Set by whichever explanation comes first, a tapped one included; after that, relisting no
    // longer opens the popup by itself.
    bool _hasExplained = false;
    std::int64_t _infoOpenedAt = 0;  // the machine's millisecond

    Component<ListControl> _lstMaterials, _lstProfit;
    Component<IHaveText> _lblMaterial, _lblMaterialNumber, _lblProfit, _lblProfitNumber, _lblInfo, _lblRatio;
    Component<Image> _imgMaterial, _imgProfit, _imgCaptain;
    Component<IBaseControl> _grpInfo;
    Component<IHaveInteraction> _btnInfo, _btnBack;
};

/// Tells of a material that a marketplace doesn't buy yet.
class MarketplaceMaterialInfo : public ViewController<const MarketplaceOutputDefinition*> {
public:
    void init() override;

private:
    void setData(const MarketplaceOutputDefinition* const& exchange) override;

    Component<Image> _imgMaterial;
    Component<IHaveText> _lblText;
};

}  // namespace brinvale
