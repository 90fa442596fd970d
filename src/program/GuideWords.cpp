/*
 * Lets a script ask what the personal guide is waiting for and tap where she points. The questions
 * and the "follow" action both look up the running task and its awaited button afresh at each
 * call, since these come and go between frames. Follower keeps its count of taps from frame to
 * frame and begins again at frame 0.
 */
#include "GuideWords.h"

#include "ControlFinder.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/ui/control/guide/PersonalGuideController.h"
#include "client/ui/control/guide/PersonalTaskController.h"
#include "engine/Rehearsal.h"

namespace brinvale {

namespace {

const PersonalTaskController* runningGuideTask() {
    // Null when there is no game, no guide or no active task; callers treat the three alike.
    const auto* guide = GameContext::exists() ? context().personalGuideController() : nullptr;
    return guide ? guide->activeTask() : nullptr;
}

Ref<IBaseControl> buttonOfGuide() {
    const auto* task = runningGuideTask();
    return task ? task->awaitedButton() : nullptr;
}

/// Presses where the guide asks for it, so many times, and leaves her a moment after each.
class Follower {
public:
    bool operator()(const std::string& taps, int frames) {
        // Setting the last tap 16 frames back lets the first tap fall in frame 0.
        if (frames == 0) _tapsLeft = parseLeadingInt(taps), _lastTap = -FRAMES_AFTER_TAP;
        if (frames == 0 && _tapsLeft <= 0) throw Error("it reads follow TAPS");
        if (frames < _lastTap + FRAMES_AFTER_TAP) return false;
        // Tested after the pause, so "follow 2" with a button always ready taps in frames 0 and 16
        // and ends in frame 32.
        if (_tapsLeft == 0) return true;
        const auto button = buttonOfGuide();
        if (!button && frames > _lastTap + FRAMES_OF_PATIENCE)
            throw Error("the guide asks for nothing, with " + toText(_tapsLeft) + " taps to go");
        if (!button) return false;
        tapAt(placeToPress(*button));
        --_tapsLeft, _lastTap = frames;
        return false;
    }

private:
    static constexpr int FRAMES_AFTER_TAP = 16, FRAMES_OF_PATIENCE = 300;

    int _tapsLeft = 0, _lastTap = 0;
};

}  // namespace

void teachGuideWords() {
    auto& words = RehearsalWords::instance();
    words.add("guide", [](RehearsalWords::Words) {
        const auto* task = runningGuideTask();
        return Value(task ? task->taskType() : "none");
    });
    words.add("asks", [](RehearsalWords::Words) {
        // A button implies a running task, so the second lookup can't be null here.
        return Value(!buttonOfGuide() ? "nothing" : runningGuideTask()->isSpeaking() ? "speech" : "hole");
    });
    words.addAction("follow", Follower());
}

}  // namespace brinvale
