/*
 * Builds the task that tells the server what happened to a rewarded video: the action, then the
 * fields that identify the video.
 */
#include "client/command/player/AppCommands.h"

#include "client/model/video_rewards/VideoRewardsModel.h"

namespace brinvale {

VideoRewardsTrackingTask::VideoRewardsTrackingTask(std::string_view action, const VideoRewardData& video)
    : Task("video_rewards_tracking") {
    set("action_type", action);
    set("placement", video.placement());
    set("video_ad_id", video.hash());
    set("def_id", video.defId());
    set("inst_id", video.instId());
}

}  // namespace brinvale
