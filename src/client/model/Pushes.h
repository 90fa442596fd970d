#pragma once

#include <string_view>

namespace brinvale {

class XmlNode;

/// What a reply may push.
struct TagName {
    static constexpr std::string_view LEVEL_UP = "level_up";
    static constexpr std::string_view NEWS_COUNT = "news_count";
    static constexpr std::string_view WRECK = "wreck";
    static constexpr std::string_view NEXT_WRECK = "next_wreck";
    static constexpr std::string_view SHIPTREASURE = "treasure";
    static constexpr std::string_view SOCIAL_CONTRACT = "social_contract";
    static constexpr std::string_view SOCIAL_CONTRACT_REWARD = "social_contract_reward";
    static constexpr std::string_view NEXT_SOCIAL_CONTRACT = "next_social_contract";
    static constexpr std::string_view GLOBAL_CONTRACTS = "global_contracts";
    static constexpr std::string_view ACHIEVEMENT = "achievement";
    static constexpr std::string_view DAILY_QUEST = "quest";
    static constexpr std::string_view PUSH_ITEM = "items";
    static constexpr std::string_view CAPTAIN_MIGRATION = "captain_migration";
    static constexpr std::string_view SHOW_RATING = "show_rating_popup";
    static constexpr std::string_view GET_PUSH_NOTIFICATION_TOKEN = "get_push_notification_token";
    // The communication stack reads "sync_interval" itself, and compares "xp", "material" and "captain".
};

/// Hands each child of a reply's "push" to the model or window that it is for: the level first, then the others in
/// their order. What makes no sense is left out with a warning, and the rest counts.
void applyPush(const XmlNode& push);

}  // namespace brinvale
