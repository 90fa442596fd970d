/*
 * Lists the filled slots and empties them, ending the turn before and after.
 */
#include "base/ProcessState.h"

#include "base/Turn.h"

namespace brinvale {

std::vector<ProcessState::Slot*>& ProcessState::slots() {
    static std::vector<Slot*> slots;
    return slots;
}

void ProcessState::reset() {
    Turn::end();
    while (!slots().empty()) {
        Slot* slot = slots().back();
        // Popped first, because a destructor may call of() and append a slot, which the loop then
        // empties too.
        slots().pop_back();
        slot->value.reset();
    }
    Turn::end();
}

}  // namespace brinvale
