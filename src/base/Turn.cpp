#include "base/Turn.h"

#include <memory>
#include <vector>

#include "base/Object.h"
#include "base/Uncaught.h"

namespace brinvale {

namespace {

// Objects retire until the very end of the process, so this stands outside ProcessState.
struct Pending {
    std::vector<std::function<void()>> calls;
    std::vector<std::unique_ptr<Object>> retired;
};

Pending& pending() {
    static Pending* const value = new Pending;
    return *value;
}

}  // namespace

void Turn::later(std::function<void()> call) { pending().calls.push_back(std::move(call)); }

bool Turn::hasLater() { return !pending().calls.empty(); }

void Turn::runLater() {
    std::vector<std::function<void()>> calls;
    calls.swap(pending().calls);
    for (auto& call : calls) guarded(call);
}

void Turn::end() {
    // Freeing one object may let go of the next.
    while (!pending().retired.empty()) {
        std::vector<std::unique_ptr<Object>> retired;
        retired.swap(pending().retired);
    }
}

void Turn::retire(Object* object) { pending().retired.emplace_back(object); }

}  // namespace brinvale
