#pragma once

#include <span>
#include <string_view>

#include "client/game/enum/ObjectType.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/GeneratedReward.h"

namespace brinvale {

/// How one source of rewards hands them to the player. Each source knows some kinds only, and passes over the others;
/// the server books exactly the same.
///
/// No id of a new ship or captain travels: both sides count them. So they are given as soon as it is known that the
/// server books them, and wait for no window; whatever the player bought meanwhile would take their id.
struct Grants {
    bool materials = true;
    bool xp = false;
    bool sailors = false;
    bool captains = false;
    bool ships = false;
    std::string_view shipSource = SourceType::REWARD;

    /// Of ships and captains it is one, whatever the amount.
    void give(ObjectType type, std::string_view defId, double amount) const;
    void give(std::span<const Ref<GeneratedRewardData>> rewards) const;
};

}  // namespace brinvale
