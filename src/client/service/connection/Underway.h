#pragma once

#include <type_traits>
#include <vector>

#include "base/Promise.h"

namespace brinvale {

/// Holds work that goes on whether or not anybody waits for it, and joins one piece of it to the next. All of it ends,
/// unheard, with this object.
class Underway : public Object {
public:
    /// Holds a request, or anything else with a promise(), until that is settled.
    template <class Work>
    auto hold(const Ref<Work>& work) {
        _work.push_back(work);
        return work->promise().always(on(this, "done", [this, done = work.get()] {
            std::erase_if(_work, [done](const Ref<Object>& held) { return held.get() == done; });
        }));
    }

    /// The promise of what `next` makes of the value: a result, or another promise of one. An error of either, thrown
    /// or promised, is passed on.
    template <class Result, class First, class Next>
    Promise<Result> then(Promise<First> first, Next next) {
        Deferred<Result> result;
        const auto resolve = on(this, "resolve", [result](const Result& value) { Deferred(result).resolve(value); });
        const auto reject = on(this, "reject", [result](const Error& error) { Deferred(result).reject(error); });
        first.failed(reject).then(on(this, "next", [=](const First& value) {
            try {
                if constexpr (std::is_same_v<decltype(next(value)), Promise<Result>>)
                    next(value).then(resolve).failed(reject);
                else
                    resolve.call(next(value));
            } catch (const Error& error) {
                reject.call(error);
            }
        }));
        return result.promise();
    }

protected:
    void onDispose() override { _work.clear(); }

private:
    std::vector<Ref<Object>> _work;
};

/// A promise that has already failed.
template <class T>
Promise<T> rejected(const Error& error) {
    Deferred<T> result;
    result.reject(error);
    return result.promise();
}

}  // namespace brinvale
