#pragma once

#include "client/game/definition/RewardDefinition.h"
#include "client/game/definition/live/ProductDefinition.h"

namespace brinvale {

/// To whom a pack is offered. What switches a rule off stands beside it; a field that is missing reads as 0.
struct SpecialPackAudience {
    std::int32_t reqLevel = 0;     ///< 0
    std::int32_t maxLevel = 0;     ///< -1
    bool earlyLevelStart = false;  ///< at the required level at once, not only from its second half
    std::int32_t loginCount = 0;   ///< at most; 0
    std::optional<std::string> segment;

    // What they have paid, in US dollars.
    double paymentMax = 0;           ///< at most; -1
    double paymentAvgMin = 0;        ///< -1
    double paymentAvgMax = 0;        ///< -1
    double paymentTwm = 0;           ///< at most, lately; counts in place of the three above; 0
    std::int32_t transactions = 0;   ///< at least, lately; -1
    std::int32_t bigPackCount = -1;  ///< at least, lately; -1
};

/// Gems and a ship for real money, offered to some players for a while.
class SpecialPackDefinition : public StoreDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::string productId() const override { return "A" + defId(); }
    /// The localization key of a text that takes the ship's name.
    const std::string& description() const { return _description; }
    /// The state of the window that shows it.
    const std::string& packType() const { return _packType; }
    /// On the social network's canvas the window leads to the portal instead of selling.
    bool portalLink() const { return _portalLink; }
    const std::vector<RewardDefinition>& rewards() const { return _rewards; }
    const std::vector<PackPriceDefinition>& prices() const { return _prices; }

    const SpecialPackAudience& audience() const { return _audience; }
    /// Anything but "0" asks for that event.
    const std::string& eventId() const { return _eventId; }
    /// A player is offered one pack of a set; 0 for none.
    std::int32_t exclusiveSet() const { return _exclusiveSet; }
    /// Seconds from its activation; with 0 it lasts until its end time.
    std::int32_t duration() const { return _duration; }
    /// Seconds after its end in which no other pack begins.
    std::int32_t cooldown() const { return _cooldown; }
    /// Only those who have it already still see it.
    bool obsolete() const { return _obsolete; }

private:
    std::string _description;
    std::string _packType;
    bool _portalLink = false;
    std::vector<RewardDefinition> _rewards;
    std::vector<PackPriceDefinition> _prices;
    SpecialPackAudience _audience;
    std::string _eventId;
    std::int32_t _exclusiveSet = 0;
    std::int32_t _duration = 0;
    std::int32_t _cooldown = 0;
    bool _obsolete = false;
};

}  // namespace brinvale
