#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/OrderedMap.h"
#include "base/Value.h"

namespace brinvale {

/// What the steps of one sequence hand to each other. It is empty again when the sequence has ended.
class SequenceContext {
public:
    void setValue(const std::string& key, Value value) { _values.set(key, std::move(value)); }
    /// None for a key that was never set.
    Value getValue(std::string_view key) const {
        const Value* value = _values.find(key);
        return value ? *value : Value();
    }
    void clear() { _values.clear(); }

private:
    OrderedMap<std::string, Value> _values;
};

/// One step of a start-up. A derived class names the steps that it waits for in its constructor, does its work from
/// start() on, and reports success() or fail() once.
class SequenceStep : public Object {
public:
    using Succeeded = Callback<SequenceStep&>;
    using Failed = Callback<SequenceStep&, Error&>;

    const std::string& name() const { return _name; }
    /// The step's weight on the progress display, in milliseconds.
    int expectedTime() const { return _expectedTime; }

    /// Runs after the step has succeeded and before the next ones start. What it throws fails the step.
    SequenceStep& then(const Callback<>& callback);

    virtual void start() = 0;
    /// Stops the work that is still going on, also after a failure. The step is disposed of right after, so it hears
    /// nothing more.
    virtual void cancel() {}

protected:
    explicit SequenceStep(std::string name, int expectedTime = 1)
        : _name(std::move(name)), _expectedTime(expectedTime) {}

    /// Waits for the first step of that class, or of one derived from it. Without such a step there is nothing to wait
    /// for.
    template <class Step>
    void waitFor() {
        _classBlocks.push_back([](const SequenceStep& step) { return dynamic_cast<const Step*>(&step) != nullptr; });
    }

    void success();
    void fail(Error& error);
    void fail(Error&& error) { fail(error); }

    /// For work in a later turn: the step succeeds when it returns, and fails with what it throws.
    void finishWith(const std::function<void()>& work);

    SequenceContext& shared() const { return *_context; }

private:
    friend class Sequence;
    friend class SequenceGraph;
    using IsOfClass = bool (*)(const SequenceStep&);

    std::string _name;
    int _expectedTime;
    std::vector<IsOfClass> _classBlocks;
    std::vector<Callback<>> _after;
    SequenceContext* _context = nullptr;
    Succeeded _onSuccess;
    Failed _onFailure;
};

}  // namespace brinvale
