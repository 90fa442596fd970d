#pragma once

#include <array>
#include <span>
#include <vector>

#include "client/game/rules/GeneratedReward.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListProvider;

/// A copy of a reward whose amount follows a factor.
class AnimatedReward : public Object, public IShipWreckAndTreasureReward {
public:
    using List = std::vector<Ref<AnimatedReward>>;

    explicit AnimatedReward(const IShipWreckAndTreasureReward& source)
        : _objectType(source.objectType()), _defId(source.defId()), _baseAmount(source.amount()) {}

    static Ref<AnimatedReward> createFrom(const IShipWreckAndTreasureReward& source) {
        return make<AnimatedReward>(source);
    }
    static List createAnimatedItemsList(std::span<const Ref<GeneratedRewardData>> rewards);
    /// For a window with two lists: three go to the first, but four go two and two.
    static std::array<List, 2> createAnimatedItemsListSplit(std::span<const Ref<GeneratedRewardData>> rewards);

    ObjectType objectType() const override { return _objectType; }
    const std::string& defId() const override { return _defId; }
    std::int32_t amount() const override;

    double tweenedProperty = 1;

private:
    ObjectType _objectType;
    std::string _defId;
    std::int32_t _baseAmount;
};

/// Lets the amounts of a list of AnimatedReward climb, for as long as it is held.
class AnimateDataProvider : public Object {
public:
    /// The signal tells the rows of every step.
    void start(Ref<ListProvider> provider, double seconds, double target, Ref<ListSignal> signal);

private:
    void update();

    double _tweenedProperty = 1;
    Ref<ListProvider> _provider;
    Ref<ListSignal> _signal;
};

}  // namespace brinvale
