#include "client/ui/control/behaviour/MaterialToolbar.h"

#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/ui/control/pieces/Amounts.h"
#include "tween/Tweens.h"

namespace brinvale {

void MaterialToolbar::Counter::write() const { label->setText(Utils::formatNumber(std::trunc(shown))); }

MaterialToolbar::MaterialToolbar() {
    const std::pair<std::string_view, const char*> labels[] = {
        {Material::FISH, "lblMatFish"}, {Material::WOOD, "lblMatWood"}, {Material::STONE, "lblMatStone"},
        {Material::IRON, "lblMatIron"}, {Material::COIN, "lblMatCoin"}, {Material::GEM, "lblMatGem"}};
    for (std::size_t i = 0; i < _counters.size(); ++i) {
        _counters[i].material = labels[i].first;
        bindOptional(labels[i].second, _counters[i].label);
    }
}

void MaterialToolbar::setView(const Ref<IView>& view, const Ref<UIView>& id) {
    const auto bar = view->componentsMap()->itemFor<IView>("grpMaterials");
    BaseViewController::setView(bar ? bar : view, id);
}

void MaterialToolbar::start() {
    BaseViewController::start();
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&MaterialToolbar::refresh>(this));
    for (Counter& counter : _counters) {
        counter.shown = counter.target = stockOf(counter.material);
        if (counter.label) counter.write();
    }
}

void MaterialToolbar::stop() {
    tweens().stop(this);
    BaseViewController::stop();
}

void MaterialToolbar::refresh() {
    for (Counter& counter : _counters) {
        if (!started() || !counter.label || stockOf(counter.material) == counter.target) continue;
        counter.target = stockOf(counter.material);
        tweens().to(tweened(this, counter.material, counter.shown), counter.target, 1, easing::quadOut,
                    {.onUpdate = on(this, counter.material, [&counter] { counter.write(); })});
    }
}

}  // namespace brinvale
