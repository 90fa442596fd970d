#pragma once

#include <memory>
#include <typeindex>
#include <vector>

namespace brinvale {

/// The one place for values that live as long as the process. Each room keeps its own in a small struct and asks for it
/// here; tests put everything back to the start with reset().
class ProcessState {
public:
    template <class T>
    static T& of() {
        static Slot slot;
        if (!slot.value) {
            slot.value = std::make_shared<T>();
            slots().push_back(&slot);
        }
        return *static_cast<T*>(slot.value.get());
    }

    /// Forgets every value, the last one made first.
    static void reset();

private:
    struct Slot {
        std::shared_ptr<void> value;
    };
    static std::vector<Slot*>& slots();
};

}  // namespace brinvale
