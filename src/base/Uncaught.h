#pragma once

#include <exception>
#include <functional>
#include <utility>

namespace brinvale {

/// The one handler for whatever escapes a callback. Without one, the error is logged.
class Uncaught {
public:
    using Handler = std::function<void(std::exception_ptr)>;

    static void setHandler(Handler handler);
    static void report(std::exception_ptr error);
};

/// Runs the call; what it throws goes to the uncaught-error handler, and the caller goes on. Tells whether it returned.
template <class Call>
bool guarded(Call&& call) {
    try {
        std::forward<Call>(call)();
        return true;
    } catch (...) {
        Uncaught::report(std::current_exception());
        return false;
    }
}

}  // namespace brinvale
