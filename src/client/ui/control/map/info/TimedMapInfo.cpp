/*
 * Runs the countdown that overlays of timed places share. _endTime is its whole state:
 * startTicking() sets it and hooks tick() to the clock, stopTicking() clears it and unhooks, and 0
 * means no countdown. init() has to come first, as it fetches the clock that the other methods
 * use.
 */
#include "client/ui/control/map/info/TimedMapInfo.h"

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/events/EventsModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void TimedMapInfo::init() {
    MapLocationInfo::init();
    bind("lblTime", _lblTime);
    addBadge();
    _clock = refOf(&context().synchronizedTime());
}

void TimedMapInfo::stop() {
    stopTicking();
    MapLocationInfo::stop();
}

std::int64_t TimedMapInfo::eventEnd() const {
    const auto event = context().eventsModel().getEvent(location().eventId());
    return event ? event->definition().endTime() : 0;
}

std::int64_t TimedMapInfo::nextEnd() const { return location().isLocked() ? location().unlockTime() : eventEnd(); }

std::int64_t TimedMapInfo::now() const { return _clock->timestamp(); }

void TimedMapInfo::setCountdown(std::int64_t endTime) {
    _lblText->setTextColor(endTime ? FLEETING_NAME : PLAIN_NAME);
    startTicking(endTime);
}

void TimedMapInfo::startTicking(std::int64_t endTime) {
    _endTime = endTime;
    if (endTime) return _clock->addTrigger(on<&TimedMapInfo::tick>(this), 1, true);
    // Also drops a trigger left from an earlier countdown, so the end can be taken away while one
    // is running.
    stopTicking();
    setState("N_TIME");
    showOnTag(_lblTime, "grpTime", "");
}

void TimedMapInfo::stopTicking() {
    _endTime = 0;
    _clock->removeTrigger(on<&TimedMapInfo::tick>(this));
}

void TimedMapInfo::tick() {
    if (const std::int64_t left = secondsLeft(); left > 0) {
        // The day format holds down to 172800 seconds left; one second less switches to hours.
        setState(left >= 2 * SynchronizedTime::ONE_DAY_IN_SECONDS ? "D_TIME" : "H_TIME");
        showTime(left);
    } else if (const std::int64_t end = eventEnd(); end && end != _endTime) {
        // The trigger stays as it is, and the next tick shows the time to the new end.
        _endTime = end;
    } else {
        // Written before stopping, so the label keeps this text.
        showTime(1);
        stopTicking();
    }
}

void TimedMapInfo::showTime(std::int64_t seconds) {
    showOnTag(_lblTime, "grpTime", Utils::createEventTimeString(0, seconds));
}

void TimedMapInfo::update() {
    if (isTicking()) tick();
    MapLocationInfo::update();
}

void TimedMapInfo::onUnlocked() {
    setLblText();
    setCountdown(nextEnd());
    update();
}

}  // namespace brinvale
