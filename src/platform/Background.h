#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

#include "base/Promise.h"

namespace brinvale {

/// Work beside the loop: files, archives, pictures, the network. What it finds comes back to the main thread in a later
/// turn, in the order in which the work finished. With the stepped clock it comes in the order in which it was started,
/// so that two runs are the same.
class Background {
public:
    explicit Background(bool inOrder = false);
    ~Background();

    /// Work on files is done one after the other, so that what was written last stays. For long work the
    /// stepped clock waits only when nothing else is left to do, so that as much of it as possible goes side by side.
    enum class Kind { ANY, FILES, LONG };

    /// Runs the work on another thread; it may hold no objects. What it throws fails the promise.
    template <class Work, class Result = std::invoke_result_t<Work>>
    Promise<Result> run(Work work, Kind kind = Kind::ANY) {
        Deferred<Result> deferred;
        auto result = std::make_shared<std::optional<Result>>();
        start([result, work = std::move(work)] { result->emplace(work()); },
              [result, deferred](std::exception_ptr error) mutable {
                  if (error)
                      deferred.reject(Error::of(error));
                  else
                      deferred.resolve(std::move(**result));
              },
              kind);
        return deferred.promise();
    }

    using Task = std::function<void()>;
    using Finished = std::function<void(std::exception_ptr)>;
    /// The same without a promise: `finished` runs on the main thread.
    void start(Task work, Finished finished, Kind kind = Kind::ANY);

    /// A conversation with a thread that somebody else runs. It reports until its last word, or until the line is
    /// closed.
    using Line = std::uint64_t;
    Line openLine();
    /// From any thread: runs the call on the main thread, in a later turn. The call may hold no objects.
    void report(Line line, Task call, bool last = false);
    /// What is still on its way will not be heard.
    void closeLine(Line line);

    /// Whether anything has been started whose last word hasn't been heard.
    bool isBusy() const;

private:
    friend class Loop;
    /// Runs what has come back.
    void deliver();
    /// Sleeps until something comes back, at most that long.
    void wait(std::int64_t millis);
    /// Sleeps until all but the long work has come back, and keeps that out of the next delivery. With nothing else to
    /// wait for or to do, it sleeps until the long work has.
    void waitForAll(bool hasElseToDo);

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace brinvale
