#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/game/definition/live/ItemsOfferDefinition.h"
#include "client/game/rules/GeneratedReward.h"

namespace brinvale {

class DailyQuestLineDefinition;
struct DailyQuestDefinition;
struct LostTreasureChestDefinition;

/// One thing that came out of an offered chest.
struct ItemsOfferRewardData {
    ItemsOfferRewardDefinition definition;
    std::int32_t amount = 0;

    const std::string& defId() const { return definition.defId; }
    ObjectType objectType() const { return definition.objectType(); }
    /// The kind as the definition writes it.
    const std::string& objectTypeStr() const { return definition.type; }
};

/// What is in the chests of quests, lost treasures and offers. The server rolls the same, so the order of the draws is
/// part of each rule. `xpNext` is the experience that completes the player's level.
class Chests {
public:
    using Rewards = std::vector<Ref<GeneratedRewardData>>;

    /// The seed of a quest for which the server has named none.
    static double questSeed(const DailyQuestLineDefinition& line, const DailyQuestDefinition& quest,
                            std::string_view pid, std::int32_t questlinesFinished);
    static Rewards rollQuest(const DailyQuestDefinition& quest, double seed, std::int32_t playerLevel,
                             std::int32_t xpNext);

    /// The seed of a lost treasure's first chest.
    static double lostTreasureSeed(std::string_view defId, std::string_view pid);
    /// What a chest or an opening leaves for the next.
    static double seedAfter(double seed);
    /// Leaves the seed at that of the next chest.
    static Rewards rollLostTreasure(const LostTreasureChestDefinition& chest, double& seed, std::int32_t playerLevel,
                                    std::int32_t xpNext);

    /// What an offer's openings leave behind for the next one.
    struct Draws {
        double seed = 0;
        std::map<std::string, std::int32_t> rewardCounts{};  ///< by the id of the reward's line
    };
    /// The seed of an offer's first opening.
    static double itemsOfferSeed(std::string_view defId, std::string_view pid);
    static std::vector<ItemsOfferRewardData> rollItemsOffer(const ItemsOfferDefinition& offer, Draws& draws,
                                                            std::int32_t playerLevel, std::int32_t xpNext);

    /// What is left of an amount times the multiplier of a watched video.
    static std::int32_t multiplied(std::int32_t amount, double multiplier);
};

}  // namespace brinvale
