#pragma once

#include <string_view>

#include "client/command/BaseCommand.h"

namespace brinvale {

class VideoRewardData;

struct RateBoxTrackingTask : Task {
    explicit RateBoxTrackingTask(std::string_view outcome) : Task("rate_box") { set("type", outcome); }
};

/// Tells the server how the player has left the window that asks for a rating.
struct RateBoxTrackingCommand : BaseCommand {
    static constexpr std::string_view HAVING_FUN_RATED_AT_SHOP = "having_fun_rated_at_shop";
    static constexpr std::string_view HAVING_FUN_REMIND_LATER = "having_fun_remind_later";
    static constexpr std::string_view NOT_HAVING_FUN_MANUAL = "not_having_fun_manual";
    static constexpr std::string_view NOT_HAVING_FUN_SUPPORT = "not_having_fun_support";
    static constexpr std::string_view NOT_HAVING_FUN_CLOSED = "not_having_fun_closed";
    static constexpr std::string_view CLOSED = "closed";  ///< without a star

    explicit RateBoxTrackingCommand(std::string_view outcome) : BaseCommand("RateBoxTrackingCommand") {
        addTask(RateBoxTrackingTask(outcome));
    }
};

struct VideoRewardsTrackingTask : Task {
    VideoRewardsTrackingTask(std::string_view action, const VideoRewardData& video);
};

/// Tells the server what has become of a rewarded video.
struct VideoRewardsTrackingCommand : BaseCommand {
    static constexpr std::string_view START = "start";
    static constexpr std::string_view FINISH = "finish";  ///< closed after its reward was granted
    static constexpr std::string_view CLOSE = "close";    ///< closed before
    static constexpr std::string_view ERROR = "error";

    VideoRewardsTrackingCommand(std::string_view action, const VideoRewardData& video)
        : BaseCommand("VideoRewardsTrackingCommand") {
        addTask(VideoRewardsTrackingTask(action, video));
    }
};

/// The token by which the server reaches this device with notifications.
struct SaveTokenTask : Task {
    SaveTokenTask(std::string_view platform, std::string_view deviceId, std::string_view token) : Task("save_token") {
        set("type", "push_notification").set("platform", platform).set("device_id", deviceId).setSecret("token", token);
    }
};

/// The guide has begun to show one of its tasks; it won't again.
struct FinishPersonalGuideTask : Task {
    explicit FinishPersonalGuideTask(std::string_view taskId) : Task("finish_personal_guide_task") {
        set("task_id", taskId);
    }
};

}  // namespace brinvale
