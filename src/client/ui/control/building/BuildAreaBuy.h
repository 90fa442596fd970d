#pragma once

#include <optional>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"

namespace brinvale {

struct BuildareaDTO;

/// Sells a piece of land, for materials or for gems. Beginners pay gems for it, too.
class BuildAreaBuy : public ViewController<BuildAreaBuyData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const BuildAreaBuyData& data) override;
    /// As things stand now; nothing when the land isn't for sale.
    std::optional<BuildareaDTO> offer() const;
    void onBuy();
    void onGemBuy();
    void buy(bool forGems);

    Component<IHaveText> _lblGem, _lblReward;
    Component<IHaveInteraction> _btnBuy, _btnGemBuy;
    Component<IBaseControl> _btnBuyDisabled;
};

}  // namespace brinvale
