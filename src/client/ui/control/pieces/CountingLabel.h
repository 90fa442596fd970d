#pragma once

#include <optional>

#include "base/Object.h"
#include "tween/Easing.h"

namespace brinvale {

class IHaveText;

/// Keeps an amount in a label, and counts to each new one within a second, for as long as it is held.
class CountingLabel : public Object {
public:
    /// Without an amount to begin with, the first one is there at once.
    explicit CountingLabel(Ref<IHaveText> label, std::optional<double> first = {}, Easing easing = easing::linear)
        : _label(std::move(label)), _easing(easing), _shown(first) {}

    /// Tells whether the amount is another than the last.
    bool countTo(double amount);

private:
    void write() const;

    const Ref<IHaveText> _label;
    const Easing _easing;
    std::optional<double> _shown, _target;
};

}  // namespace brinvale
