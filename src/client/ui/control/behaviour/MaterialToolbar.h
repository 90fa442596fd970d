#pragma once

#include <array>
#include <string_view>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class CountingLabel;

/// Shows the player's stock in "lblMatFish", "lblMatWood", "lblMatStone", "lblMatIron", "lblMatCoin" and "lblMatGem",
/// as far as the window has them, in itself or in its nested view "grpMaterials". A change is counted up or down.
class MaterialToolbar : public BaseViewController {
public:
    MaterialToolbar();

    void setView(const Ref<IView>& view, const Ref<UIView>& id) override;
    void start() override;
    void stop() override;

private:
    struct Counter {
        std::string_view material;
        Component<IHaveText> label;
        Ref<CountingLabel> amount;
    };

    void refresh();

    std::array<Counter, 6> _counters;
};

}  // namespace brinvale
