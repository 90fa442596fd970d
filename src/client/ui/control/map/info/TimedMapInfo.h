#pragma once

#include <cstdint>

#include "client/ui/control/map/info/MapLocationInfo.h"

namespace brinvale {

class SynchronizedTime;

/// An overlay whose place may be locked until a time, or last only as long as its event. It counts that down in
/// "lblTime".
class TimedMapInfo : public MapLocationInfo {
public:
    void init() override;
    void stop() override;

protected:
    using MapLocationInfo::MapLocationInfo;

    /// 0 when the place has no event that the player knows of.
    std::int64_t eventEnd() const;
    /// The unlock time while the place is locked, else the event's end.
    std::int64_t nextEnd() const;
    std::int64_t now() const;
    std::int64_t secondsLeft() const { return _endTime - now(); }

    /// Ticks every second from now on; with an end of 0 there is no countdown. The name's colour tells which it is.
    void setCountdown(std::int64_t endTime);
    void startTicking(std::int64_t endTime);
    void stopTicking();
    bool isTicking() const { return _endTime != 0; }
    std::int64_t endTime() const { return _endTime; }

    /// From an unlock time it goes on to the event's end, and there it stops at one second.
    virtual void tick();
    void showTime(std::int64_t seconds);

    void update() override;
    bool hasNews() const override { return isTicking() || MapLocationInfo::hasNews(); }
    /// The place has opened; its event may still end.
    void onUnlocked();

private:
    Component<Label> _lblTime;
    Ref<SynchronizedTime> _clock;
    std::int64_t _endTime = 0;
};

}  // namespace brinvale
