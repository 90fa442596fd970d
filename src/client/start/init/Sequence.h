#pragma once

#include <memory>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "client/outer_ui/IShowSequence.h"
#include "client/start/init/SequenceStep.h"
#include "platform/Timers.h"

namespace brinvale {

class SequenceGraph;
struct SequenceNode;

/// The two ends of a sequence, for what should happen there.
class BorderNode {
public:
    /// Runs when the sequence gets here. What it throws fails the sequence.
    BorderNode& then(const Callback<>& callback);
    /// Runs in any case; at the tail also after a failure or when the sequence is cancelled.
    BorderNode& always(const Callback<>& callback);

private:
    friend class Sequence;
    std::vector<Callback<>> _then;
    std::vector<Callback<>> _always;
};

/// Runs steps, each as soon as all that it waits for have succeeded, and ends once: with one call of success or
/// failure, or with none when it is cancelled. A step that succeeds at once starts its followers inside that same call.
class Sequence : public Object {
public:
    using Failed = Callback<const Error&>;

    Sequence();
    ~Sequence() override;

    /// Adds a step of that class. Each class, callback and step counts once; the second time adds nothing and gives
    /// nothing.
    template <class Step>
    SequenceStep* addStep() {
        for (const auto& step : _steps)
            if (std::type_index(typeid(*step)) == typeid(Step)) return nullptr;
        return addStep(make<Step>());
    }
    SequenceStep* addStep(const Ref<SequenceStep>& step);
    SequenceStep* addStep(const Callback<>& callback);

    BorderNode& head() { return _head; }
    BorderNode& tail() { return _tail; }
    SequenceContext& context() { return _context; }

    /// From now on progress counts, and so does the time after which the display is told that it is late.
    void setShowTarget(std::shared_ptr<IShowSequence> target);

    void start(const Callback<>& onSuccess, const Failed& onFailure);
    void cancel();
    bool running() const { return !_finished && !_running.empty(); }

    /// How many milliseconds each finished step took, by its name.
    std::vector<std::pair<std::string, int>> times() const;

protected:
    void onDispose() override { cancel(); }

private:
    void launch(SequenceNode& node);
    void unlockAfter(SequenceNode& node);
    void reachTail();
    void onStepSuccess(SequenceStep& step);
    void onStepFailure(SequenceStep& step, Error& error);
    void watch();
    void onTimeout();
    SequenceNode* takeOut(const SequenceStep& step);
    std::string runningNames() const;

    void succeed();
    void fail(const Error& error);
    void clear();

    BorderNode _head;
    BorderNode _tail;
    std::vector<Ref<SequenceStep>> _steps;
    std::vector<Callback<>> _callbacks;
    std::unique_ptr<SequenceGraph> _graph;
    std::vector<SequenceNode*> _running;
    SequenceContext _context;
    std::shared_ptr<IShowSequence> _showTarget;
    Callback<> _onSuccess;
    Failed _onFailure;
    std::int64_t _startTime = 0;
    TimerId _watchdog = 0;
    bool _finished = false;
};

}  // namespace brinvale
