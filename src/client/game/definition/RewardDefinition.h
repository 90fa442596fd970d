#pragma once

#include <cstdint>
#include <string>

#include "client/game/definition/Item.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// One fixed line of a reward. Owners that know more than the thing and its amount fill the rest themselves.
struct RewardDefinition {
    RewardDefinition() = default;
    /// Reads "id", "type" and "amount".
    explicit RewardDefinition(const Item& reward);

    std::string defId;
    ObjectType objectType;
    std::int32_t amount = 0;
    std::int32_t portalBonus = 0;  ///< more of it on the portal
    std::int32_t bonus = 0;        ///< times a contract's difficulty, when there is no amount
    std::int32_t xpPct = 0;        ///< thousandths of the experience for the next level
    std::int32_t round = 0;        ///< step of a computed amount; 0 for none
    std::int32_t minLevel = 0;
    std::int32_t maxLevel = 0;  ///< -1 for no limit
};

/// One candidate of a reward that is rolled.
struct GeneratedRewardDefinition {
    std::string id;
    std::string defId;
    std::string type;         ///< the text of an ObjectType
    std::int32_t amount = 0;  ///< fixed when above 0
    double bonus = 0;         ///< times the strength of the roll, when there is no amount
    std::int32_t chance = 0;  ///< weight in the draw; from GUARANTEED on it is always given
    std::int32_t round = 0;   ///< step of a computed amount; 0 for none
    double minXpPct = 0;      ///< thousandths of the experience for the next level
    double maxXpPct = 0;

    static constexpr std::int32_t GUARANTEED = 1000;

    /// As quests and global contractors write it: "id" names the line, and "object_def_id" the thing.
    static GeneratedRewardDefinition ofContract(const Item& reward);
    /// As lost treasures and offers write it: "def_id" names the line, and "id" the thing.
    static GeneratedRewardDefinition ofChest(const Item& reward);
    /// The same without the fractions of its thousandths.
    GeneratedRewardDefinition withWholeXpPcts() &&;

    ObjectType objectType() const { return ObjectType::from(type).value_or(ObjectType::NULL_TYPE); }
    bool isGuaranteed() const { return chance >= GUARANTEED; }
    /// What is given for a computed amount.
    std::int32_t roundedUp(double computed) const;
};

}  // namespace brinvale
