/*
 * Times a signal with ten listeners against a plain vector of ten function objects. Both sides end
 * in the same add on the same counters, so what differs is the cost of dispatching.
 */
#include "base/Signal.h"
#include "benches/Bench.h"

using namespace brinvale;

void baseFigures(Bench& bench) {
    struct Counter : Object {
        void add(int value) { sum += value; }
        int sum = 0;
    };
    constexpr int LISTENERS = 10, ROUNDS = 1000;
    std::vector<Ref<Counter>> counters;
    std::vector<std::function<void(int)>> functions;
    UISignal1<int> signal;
    for (int i = 0; i < LISTENERS; ++i) {
        auto counter = make<Counter>();
        signal.add(on<&Counter::add>(counter.get()));
        // The captured raw pointer stays valid because counters holds a reference until both sides
        // are measured.
        functions.push_back([counter = counter.get()](int value) { counter->add(value); });
        counters.push_back(counter);
    }
    bench.compare(
        "signal", "plain function objects", 3,
        [&] {
            for (int i = 0; i < ROUNDS; ++i) signal.dispatch(i);
        },
        [&] {
            for (int i = 0; i < ROUNDS; ++i)
                for (auto& function : functions) function(i);
        });
}
