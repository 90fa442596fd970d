#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "client/game/definition/live/VideoRewardDefinition.h"

namespace brinvale {

/// One request for a video, made by the window whose reward it is to multiply.
class VideoRewardData {
public:
    /// The time is the server's second.
    VideoRewardData(std::string_view placement, std::string_view defId, std::string_view instId, std::int64_t time)
        : _placement(placement), _defId(defId), _instId(instId), _time(time) {}

    const std::string& placement() const { return _placement; }
    const std::string& defId() const { return _defId; }
    const std::string& instId() const { return _instId; }
    /// "lost_treasure_7_0_1700000000": by this a request is known again.
    std::string hash() const;

private:
    std::string _placement;
    std::string _defId;
    std::string _instId;
    std::int64_t _time;
};

/// How many videos the player may still watch, and what they bring. The first video opens a window of time in which
/// every placement, and all of them together, have a limit. It belongs to the video service.
class VideoRewardsModel : public Object {
public:
    void initialize(const XmlNode& reply);

    bool isEnabled() const { return _enabled; }
    /// Whether a video may be offered there now. Closes a window that has run out.
    bool isAvailable(std::string_view placementType);
    double getRewardMultiplierFor(std::string_view placementType) const;

    std::int32_t getSeen() const;
    std::int32_t getSeenFor(std::string_view placementType) const;
    /// Counts a video that was watched to its end.
    void setSeenFor(std::string_view placementType);

private:
    bool _enabled = false;
    std::int32_t _globalLimit = 0;
    std::int32_t _cooldown = 0;   // seconds of a window
    std::int64_t _firstSeen = 0;  // server second; 0 while no window is open
    OrderedMap<std::string, std::int32_t> _items;
    OrderedMap<std::string, Ref<VideoRewardDefinition>> _defs;
};

}  // namespace brinvale
