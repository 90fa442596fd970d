#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// Seconds. An offer with less than this left isn't shown, and a vintage ship sets out so much before its time.
inline constexpr std::int64_t OFFER_TIME_GAP = 120;

/// A ship that a merchant offers once, for a while.
class MerchantOfferDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    bool enabled() const { return _enabled; }
    std::int32_t reqLevel() const { return _reqLevel; }
    /// -1 for no limit.
    std::int32_t maxLevel() const { return _maxLevel; }
    bool fits(std::int32_t level) const { return _reqLevel <= level && (_maxLevel == -1 || level <= _maxLevel); }
    const std::string& shipDefId() const { return _shipDefId; }
    /// Seconds from its start to its end.
    std::int32_t offerTime() const { return _offerTime; }

private:
    bool _enabled = false;
    std::int32_t _reqLevel = 0;
    std::int32_t _maxLevel = 0;
    std::string _shipDefId;
    std::int32_t _offerTime = 0;
};

/// A ship of a vintage offer, and the players who are offered it.
struct VintageOfferItemDefinition {
    explicit VintageOfferItemDefinition(const Item& item);

    std::string defId;
    ObjectType objectType;
    std::uint32_t minLevel = 0;
    std::uint32_t maxLevel = 0;  ///< the -1 of "no limit" reads as the largest number

    bool fits(std::int64_t level) const { return minLevel <= level && level <= maxLevel; }
};

/// Ships that are for sale between two dates. Times are seconds of the server's clock.
class VintageOfferDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    bool enabled() const { return _enabled; }
    std::int64_t startTime() const { return _startTime; }
    std::int64_t endTime() const { return _endTime; }
    const std::vector<VintageOfferItemDefinition>& items() const { return _items; }
    /// The one ship that a player of this level is offered, or nullptr.
    const VintageOfferItemDefinition* itemFor(std::int32_t level) const;

private:
    std::string _nameLoc;
    bool _enabled = false;
    std::int64_t _startTime = 0;
    std::int64_t _endTime = 0;
    std::vector<VintageOfferItemDefinition> _items;
};

}  // namespace brinvale
