#pragma once

#include <functional>

namespace brinvale {

class Object;

/// What happens between the turns of the loop: calls put off until later, and the release of retired objects. The loop
/// calls runLater() and end(); tests without a loop call them by hand.
class Turn {
public:
    /// Runs the call in a later turn, never inside this one.
    static void later(std::function<void()> call);

    /// Runs what was put off before this call began, in order.
    static void runLater();
    static bool hasLater();

    /// Frees the objects that nobody holds any more.
    static void end();

    static void retire(Object* object);
};

}  // namespace brinvale
