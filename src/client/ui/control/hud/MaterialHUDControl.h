#pragma once

#include <array>
#include <string_view>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class CountingLabel;
struct SailorsModelEvent;

/// The HUD's counters of materials and sailors, which count to each new amount, and the buttons that bring more.
class MaterialHUDControl : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    struct Counter {
        std::string_view key;  ///< the material's id
        Component<IHaveText> label;
        Component<IBaseControl> icon;
        Ref<CountingLabel> amount;
    };

    void bindCounter(Counter& counter, std::string_view key, const std::string& name);
    void countTo(Counter& counter, double amount, bool bumps);
    void refreshMaterials();
    void onSailors(const SailorsModelEvent& event);
    void refreshSailors(bool bumps);

    std::array<Counter, 6> _materials;
    Counter _sailors;
    Component<IHaveInteraction> _btnGems, _btnSailor;
    Component<IBaseControl> _imgSailorPlus, _imgBtnSailor;
    Component<IView> _tooltipSailors;
};

}  // namespace brinvale
