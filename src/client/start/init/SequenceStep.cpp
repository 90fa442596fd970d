/*
 * Ends a step: the last work and the callbacks of then() run first, and a throw from either
 * becomes a failure.
 */
#include "client/start/init/SequenceStep.h"

#include <utility>

namespace brinvale {

SequenceStep& SequenceStep::then(const Callback<>& callback) {
    _after.push_back(callback);
    return *this;
}

void SequenceStep::success() {
    finishWith([] {});
}

void SequenceStep::finishWith(const std::function<void()>& work) {
    try {
        work();
        for (const auto& callback : _after) callback();
    } catch (Error& error) {
        return fail(error);
    } catch (...) {
        return fail(Error::of(std::current_exception()));
    }
    // Outside the try, so what following steps throw isn't taken for this step's failure.
    std::exchange(_onSuccess, {})(*this);
}

void SequenceStep::fail(Error& error) { std::exchange(_onFailure, {})(*this, error); }

}  // namespace brinvale
