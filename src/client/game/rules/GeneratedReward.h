#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Object.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {

struct GeneratedRewardDefinition;

/// One item of a reward, as reward windows show it.
class IShipWreckAndTreasureReward {
public:
    virtual ~IShipWreckAndTreasureReward() = default;
    virtual ObjectType objectType() const = 0;
    virtual const std::string& defId() const = 0;
    virtual std::int32_t amount() const = 0;
};

/// Something that is already there and must not come out of a roll again.
class IExcludedReward {
public:
    virtual ~IExcludedReward() = default;
    virtual ObjectType rewardType() const = 0;
    virtual const std::string& defId() const = 0;
};

/// One item that was rolled.
class GeneratedRewardData : public Object, public IShipWreckAndTreasureReward {
public:
    GeneratedRewardData(ObjectType objectType, std::string defId, std::int32_t amount)
        : _objectType(objectType), _defId(std::move(defId)), _amount(amount) {}

    ObjectType objectType() const override { return _objectType; }
    std::string_view objectTypeStr() const { return _objectType.toString(); }
    const std::string& defId() const override { return _defId; }
    std::int32_t amount() const override { return _amount; }

private:
    ObjectType _objectType;
    std::string _defId;
    std::int32_t _amount;
};

/// Rolls rewards as the server does.
class GeneratedReward {
public:
    /// Gives so many rewards, or more when more are guaranteed. The strength scales amounts that the candidates leave
    /// open. The caller sets the seed of PseudoRandom before.
    static std::vector<Ref<GeneratedRewardData>> generateRewards(std::int32_t rewardCount, double strength,
                                                                 std::int32_t xpNext,
                                                                 std::span<const GeneratedRewardDefinition> definitions,
                                                                 std::span<const IExcludedReward* const> excluded = {});
};

}  // namespace brinvale
