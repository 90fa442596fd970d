/*
 * Runs a set of steps to a single end. start() builds the graph and opens the edges behind the
 * head. A node whose last lock opens is launched, its success comes back through onStepSuccess()
 * and opens the edges behind it, until the tail is reached. Success, failure and cancelling all
 * pass through clear(), and _finished makes whatever a step reports after that count for nothing.
 * A watchdog runs beside this and tells the display, if there is one, that the start is late; it
 * doesn't end the sequence.
 */
#include "client/start/init/Sequence.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Uncaught.h"
#include "client/start/init/SequenceGraph.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

// Two minutes, counted anew from start(), from the moment a running sequence gets a display, and
// after each timeout that finds the window inactive.
constexpr int WATCHDOG_MS = 120'000;

/// A callback as a step.
class SyncStep : public SequenceStep {
public:
    explicit SyncStep(Callback<> callback) : SequenceStep("sync"), _callback(std::move(callback)) {}
    void start() override {
        _callback();
        success();
    }

private:
    Callback<> _callback;
};

std::int64_t now() { return platform().clock().millis(); }

/// Runs the call and hands what it throws to the other one, as the very error that was thrown.
template <class Call, class OnError>
bool attempt(Call&& call, OnError&& onError) {
    try {
        call();
        return true;
    } catch (Error& error) {
        onError(error);
    } catch (...) {
        // What isn't an Error is wrapped in one, so handlers deal with a single type.
        Error error = Error::of(std::current_exception());
        onError(error);
    }
    return false;
}

/// Notes what goes wrong.
void cancelStep(SequenceStep& step, std::string& errors) {
    log.info("Cancel step: {0}", {step.name()});
    const auto note = [&](Error& error) { errors += (errors.empty() ? "" : "; ") + error.message(); };
    // Two separate attempts, so a step whose cancel() throws is still disposed of.
    attempt([&] { step.cancel(); }, note);
    attempt([&] { step.dispose(); }, note);
}

}  // namespace

BorderNode& BorderNode::then(const Callback<>& callback) {
    _then.push_back(callback);
    return *this;
}

BorderNode& BorderNode::always(const Callback<>& callback) {
    _always.push_back(callback);
    return *this;
}

// Defined here because the header just declares SequenceGraph, and the unique_ptr needs the whole
// type to delete it.
Sequence::Sequence() = default;
Sequence::~Sequence() = default;

SequenceStep* Sequence::addStep(const Ref<SequenceStep>& step) {
    if (std::ranges::find(_steps, step) == _steps.end()) _steps.push_back(step);
    return step.get();
}

SequenceStep* Sequence::addStep(const Callback<>& callback) {
    // Callbacks are remembered apart from the steps: each call would make a new SyncStep, which a
    // comparison of steps couldn't recognise as a repetition.
    if (std::ranges::find(_callbacks, callback) != _callbacks.end()) return nullptr;
    _callbacks.push_back(callback);
    return addStep(make<SyncStep>(callback));
}

void Sequence::setShowTarget(std::shared_ptr<IShowSequence> target) {
    _showTarget = std::move(target);
    if (!_showTarget) return;
    _showTarget->maxValue(_graph ? _graph->longestTime() : 0);
    _showTarget->setValue(_graph ? _graph->progress() : 0);
    if (running()) watch();  // until now, the player may have been the slow one
}

void Sequence::start(const Callback<>& onSuccess, const Failed& onFailure) {
    // A sequence that has ended doesn't run again, and one cancelled before its start calls
    // neither callback.
    if (_finished) return;
    _onSuccess = onSuccess;
    _onFailure = onFailure;
    watch();
    _startTime = now();

    const auto failed = [this](Error& error) { fail(error); };
    // Steps that wait in a circle throw here, which fails the sequence before a head callback or a
    // step has run.
    if (!attempt([this] { _graph = std::make_unique<SequenceGraph>(_steps); }, failed)) return;
    if (_showTarget) _showTarget->maxValue(_graph->longestTime());
    log.info("Construction took {0} ms.", {now() - _startTime});
    _startTime = now();

    for (const auto& callback : _head._then)
        if (!attempt(callback, failed)) return;
    for (const auto& callback : _head._always) attempt(callback, [](Error&) {});
    unlockAfter(_graph->head());
}

// Opens the edges behind a node that is done. A follower with two predecessors has two locks: the
// first to finish leaves one, the second leaves none and launches it. A launched step may succeed
// or fail inside the call and so come back here or end the sequence, which is why _finished is
// asked before and after each launch.
void Sequence::unlockAfter(SequenceNode& node) {
    for (SequenceEdge* edge : node.after) {
        if (_finished) return;
        edge->isUnlocked = true;
        if (--edge->end.locks == 0) _graph->isTail(edge->end) ? reachTail() : launch(edge->end);
        if (_finished) return;
        // The head has no step, so passing it doesn't move the display.
        if (edge->isOnLongestPath && _showTarget && node.step) _showTarget->setValue(_graph->progress());
    }
}

void Sequence::launch(SequenceNode& node) {
    SequenceStep& step = *node.step;
    log.info("Step start: {0} - {1}", {step.name(), now()});
    step._context = &_context;
    step._onSuccess = on<&Sequence::onStepSuccess>(this);
    step._onFailure = on<&Sequence::onStepFailure>(this);
    // Entered before start(), because a step may report inside that call, and takeOut() has to
    // find it then; otherwise its followers would never be unlocked.
    _running.push_back(&node);
    node.time = now();
    attempt([&] { step.start(); }, [&](Error& error) { step.fail(error); });
}

void Sequence::onStepSuccess(SequenceStep& step) {
    if (_finished) return;
    // Out of the running list before the followers start: if one of them fails, clear() must not
    // cancel a step that has already succeeded.
    SequenceNode* node = takeOut(step);
    if (!node) return;
    log.info("Step success: {0}, running {1}", {step.name(), runningNames()});
    unlockAfter(*node);
}

void Sequence::onStepFailure(SequenceStep& step, Error& error) {
    if (_finished) return;
    log.info("Step failed: {0} {1}", {step.name(), error.message()});
    // Errors of the clean-up are dropped here, so that the one that failed the step is what gets
    // reported.
    std::string ignored;
    cancelStep(step, ignored);
    error.setMessage("Failed step " + step.name() + ": " + error.message());
    // Without this, clear() would cancel and dispose of the step a second time.
    takeOut(step);
    fail(error);
}

SequenceNode* Sequence::takeOut(const SequenceStep& step) {
    const auto found = std::ranges::find(_running, &step, &SequenceNode::step);
    if (found == _running.end()) {
        log.info("Unknown step finished: {0}", {step.name()});
        return nullptr;
    }
    SequenceNode* node = *found;
    _running.erase(found);
    // Until here the field held the start: begun at 5000 and taken out at 5883, the step is left
    // with 883.
    node->time = now() - node->time;
    log.info("Cleanup: {0} {1} ms.", {step.name(), node->time});
    return node;
}

// Every step leads to the tail, so none is running any more. The context is still filled while
// these callbacks run, and one that throws turns the end into a failure.
void Sequence::reachTail() {
    for (const auto& callback : _tail._then)
        if (!attempt(callback, [this](Error& error) { fail(error); })) return;
    succeed();
}

std::string Sequence::runningNames() const {
    std::string names;
    for (const SequenceNode* node : _running) names += (names.empty() ? "" : ",") + node->step->name();
    return names;
}

// Meant for when all steps have ended, as at the tail: a node that is still running holds its
// start time instead of a duration, and one that never started holds 0.
std::vector<std::pair<std::string, int>> Sequence::times() const {
    std::vector<std::pair<std::string, int>> times;
    if (_graph)
        for (const SequenceNode& node : _graph->nodes())
            times.emplace_back(node.step->name(), static_cast<int>(node.time));
    return times;
}

void Sequence::watch() {
    platform().timers().cancel(_watchdog);
    _watchdog = platform().timers().after(WATCHDOG_MS, on<&Sequence::onTimeout>(this));
}

void Sequence::onTimeout() {
    // Nothing is loaded in the background, so nothing is late there.
    if (const Window* window = platform().window(); window && !window->isActive()) return watch();
    log.warn("Timeout: {0}", {runningNames()});
    if (_showTarget) _showTarget->late();
}

void Sequence::succeed() {
    if (_finished) return;
    log.info("Sequence finished in {0} ms.", {now() - _startTime});
    // Copied, because clear() empties the member. The callback runs last and finds the sequence
    // already ended.
    const Callback<> onSuccess = _onSuccess;
    clear();
    onSuccess();
}

void Sequence::fail(const Error& error) {
    if (_finished) return;
    log.info("Sequence fail - clearing");
    const Failed onFailure = _onFailure;
    clear();
    onFailure(error);
}

void Sequence::cancel() {
    if (_finished) return;
    log.info("Sequence cancel - clearing");
    clear();
}

void Sequence::clear() {
    // Set first, so that what the steps report while they are being cancelled is ignored.
    _finished = true;
    platform().timers().cancel(_watchdog);

    std::string errors;
    for (const SequenceNode* node : std::exchange(_running, {})) cancelStep(*node->step, errors);
    if (!errors.empty()) log.warn("Cancel failed with errors: {0}", {errors});

    _context.clear();
    for (const auto& callback : std::exchange(_tail._always, {})) attempt(callback, [](Error&) {});
    _onSuccess = {};
    _onFailure = {};
    if (const auto target = std::exchange(_showTarget, nullptr)) target->stop();
}

}  // namespace brinvale
