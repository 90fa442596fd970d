/*
 * Counts watched videos per placement and decides whether another may be offered. The server's
 * reply sets the limits and the counts so far, setSeenFor opens a window of time with the first
 * video, and isAvailable closes it once it has run out.
 */
#include "client/model/video_rewards/VideoRewardsModel.h"

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// A placement may contain underscores itself, so the result is for comparing, not for splitting.
std::string VideoRewardData::hash() const { return _placement + "_" + _defId + "_" + _instId + "_" + toText(_time); }

void VideoRewardsModel::initialize(const XmlNode& reply) {
    const XmlNode block = reply.child("video_rewards");
    if (!block) return;
    _enabled = reply::flag(block, "enabled");
    _cooldown = reply::integer(block, "cooldown");
    _globalLimit = reply::integer(block, "max_watchable_times");
    _firstSeen = reply::time(block, "cooldown_time");
    // Stored even when videos are disabled, so reward multipliers can still be looked up.
    for (const auto& definition : context().definitions().listOf<VideoRewardDefinition>(ObjectType::VIDEOREWARD))
        _defs.set(definition->placementType(), definition);
    if (!_enabled) return;
    for (const XmlNode placement : block.children("placement"))
        _items.set(reply::text(placement, "type"), parseLeadingInt(placement.textOf("times_seen")));
}

// With a first video at 1000 and a cooldown of 3600, both limits hold up to 4599; from 4600 the
// counts are cleared and videos are free again. Inside the window a placement without a definition
// has a limit of 0.
bool VideoRewardsModel::isAvailable(std::string_view placementType) {
    if (!_enabled) return false;
    if (context().synchronizedTime().timestamp() < _firstSeen + _cooldown) {
        const auto* definition = _defs.find(placementType);
        return getSeen() < _globalLimit &&
               getSeenFor(placementType) < (definition ? (*definition)->maxWatchableTimes() : 0);
    }
    if (std::exchange(_firstSeen, 0) != 0) _items.clear();
    return true;
}

double VideoRewardsModel::getRewardMultiplierFor(std::string_view placementType) const {
    const auto* definition = _defs.find(placementType);
    return definition ? (*definition)->rewardMultiplier() : 1;
}

std::int32_t VideoRewardsModel::getSeen() const {
    double seen = 0;
    for (const auto& [placement, count] : _items) seen += count;
    return toInt32(seen);
}

std::int32_t VideoRewardsModel::getSeenFor(std::string_view placementType) const {
    const std::int32_t* count = _items.find(placementType);
    return count ? *count : 0;
}

void VideoRewardsModel::setSeenFor(std::string_view placementType) {
    // Later videos do not extend the window.
    if (_firstSeen == 0) _firstSeen = context().synchronizedTime().timestamp();
    _items.set(std::string(placementType), toInt32(getSeenFor(placementType) + 1.0));
}

}  // namespace brinvale
