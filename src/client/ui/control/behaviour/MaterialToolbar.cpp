/*
 * Keeps a window's material labels in step with the material model. The constructor ties six
 * materials to optional labels, start() gives a counting label to those that were found, and each
 * model update sends the counters to the new stock.
 */
#include "client/ui/control/behaviour/MaterialToolbar.h"

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/material/MaterialModel.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CountingLabel.h"

namespace brinvale {

MaterialToolbar::MaterialToolbar() {
    // Needs as many entries as _counters has, since the loop below runs over that array and reads
    // the same index here.
    const std::pair<std::string_view, const char*> labels[] = {
        {Material::FISH, "lblMatFish"}, {Material::WOOD, "lblMatWood"}, {Material::STONE, "lblMatStone"},
        {Material::IRON, "lblMatIron"}, {Material::COIN, "lblMatCoin"}, {Material::GEM, "lblMatGem"}};
    for (std::size_t i = 0; i < _counters.size(); ++i) {
        _counters[i].material = labels[i].first;
        bindOptional(labels[i].second, _counters[i].label);
    }
}

// The nested group, if there is one, becomes the whole view of this controller, so the labels are
// sought inside it.
void MaterialToolbar::setView(const Ref<IView>& view, const Ref<UIView>& id) {
    const auto bar = view->componentsMap()->itemFor<IView>("grpMaterials");
    BaseViewController::setView(bar ? bar : view, id);
}

void MaterialToolbar::start() {
    BaseViewController::start();
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&MaterialToolbar::refresh>(this));
    for (Counter& counter : _counters)
        if (counter.label) counter.amount = make<CountingLabel>(counter.label, std::nullopt, easing::quadOut);
    refresh();
}

void MaterialToolbar::stop() {
    for (Counter& counter : _counters) counter.amount = nullptr;
    BaseViewController::stop();
}

void MaterialToolbar::refresh() {
    for (const Counter& counter : _counters)
        if (counter.amount) counter.amount->countTo(stockOf(counter.material));
}

}  // namespace brinvale
