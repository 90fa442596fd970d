/*
 * Makes reward copies whose amounts can climb, and drives them with one tween. Each step writes
 * the factor into every item and then signals the rows, which can read the new amounts.
 */
#include "client/ui/control/rewards/AnimatedReward.h"

#include <algorithm>

#include "client/game/rules/Chests.h"
#include "tween/Tweens.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

AnimatedReward::List AnimatedReward::createAnimatedItemsList(std::span<const Ref<GeneratedRewardData>> rewards) {
    List list;
    for (const auto& reward : rewards) list.push_back(createFrom(*reward));
    return list;
}

std::array<AnimatedReward::List, 2> AnimatedReward::createAnimatedItemsListSplit(
    std::span<const Ref<GeneratedRewardData>> rewards) {
    // Three rewards are split 3 and 0, four 2 and 2, five 3 and 2. The minimum keeps first()
    // within a shorter span.
    const std::size_t first = rewards.size() == 4 ? 2 : std::min<std::size_t>(rewards.size(), 3);
    return {createAnimatedItemsList(rewards.first(first)), createAnimatedItemsList(rewards.subspan(first))};
}

// Computed from the untouched base amount each time, so successive steps do not compound.
std::int32_t AnimatedReward::amount() const { return Chests::multiplied(_baseAmount, tweenedProperty); }

void AnimateDataProvider::start(Ref<ListProvider> provider, double seconds, double target, Ref<ListSignal> signal) {
    _provider = std::move(provider);
    _signal = std::move(signal);
    tweens().to(tweened(this, "factor", _tweenedProperty), target, seconds, easing::linear,
                {.onUpdate = on<&AnimateDataProvider::update>(this)});
}

void AnimateDataProvider::update() {
    for (int i = 0; i < _provider->length(); ++i)
        _provider->getItemAt(i).asObject<AnimatedReward>()->tweenedProperty = _tweenedProperty;
    // Dispatched after the loop, so that no row is told before all items have the new factor.
    _signal->dispatch({});
}

}  // namespace brinvale
