/*
 * Passes an error that escaped a callback to the handler kept in the process state, and logs it
 * when none is set or the handler throws.
 */
#include "base/Uncaught.h"

#include "base/Error.h"
#include "base/Log.h"
#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct UncaughtState {
    Uncaught::Handler handler;
};

}  // namespace

void Uncaught::setHandler(Handler handler) { ProcessState::of<UncaughtState>().handler = std::move(handler); }

void Uncaught::report(std::exception_ptr error) {
    // A handler that fails itself must not bring the loop down.
    if (auto handler = ProcessState::of<UncaughtState>().handler) {
        try {
            // The local copy of the handler lasts through the call, even if the handler sets
            // another.
            handler(error);
            return;
        } catch (const std::exception& failure) {
            log.warn("The handler of uncaught errors failed: {0}", {failure.what()});
        } catch (...) {
            log.warn("The handler of uncaught errors failed");
        }
    }
    // After a failed handler the original error is still logged here, behind the warning.
    const Error described = Error::of(error);
    log.errorVerbose("Uncaught error: {0}", {described.message()}, {"UNCAUGHT"}, &described);
}

}  // namespace brinvale
