#include "client/ui/control/pieces/MuseumUpgrade.h"

#include <cstdlib>

#include "client/game/utils/Utils.h"
#include "client/model/shop/UpgradeDTOs.h"
#include "ui/UIFactory.h"

namespace brinvale {

void showMuseumUpgrade(IView& view, const UpgradeMuseumDTO& upgrade) {
    const auto label = [&](const char* id) { return view.componentsMap()->itemFor<IHaveText>(id); };
    const auto show = [&](const char* id, const std::string& text, bool visible = true) {
        if (const auto found = label(id)) {
            found->setText(text);
            found->setVisible(visible);
        }
    };
    const auto showGain = [&](const char* id, std::int32_t gain) {
        show(id, "+ " + Utils::formatNumber(gain), gain != 0);
    };

    show("lblLimitNumber", Utils::formatNumber(upgrade.currentSlots));
    showGain("lblLimitLevelNumber", upgrade.newSlots - upgrade.currentSlots);
    show("lblProfitNumber", Utils::formatNumber(upgrade.currentProfit));
    showGain("lblProfitLevelNumber", upgrade.newProfit - upgrade.currentProfit);
    show("lblProfitDurationNumber", Utils::createTimeString(0, upgrade.currentTime));

    if (const auto change = label("lblProfitDurationNumberAdd")) {
        const std::int32_t seconds = upgrade.newTime - upgrade.currentTime;
        change->setVisible(seconds != 0);
        view.updateLocalizedProperty(std::dynamic_pointer_cast<Object>(change), "text",
                                     {seconds > 0 ? "+" : "-", Utils::createTimeString(0, std::abs(seconds))});
    }
}

}  // namespace brinvale
