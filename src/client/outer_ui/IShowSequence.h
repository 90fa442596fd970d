#pragma once

namespace brinvale {

/// Shows how far a sequence has come.
class IShowSequence {
public:
    virtual ~IShowSequence() = default;

    virtual void maxValue(int value) = 0;
    virtual void setValue(int value) = 0;
    /// The sequence takes so long that the player should be offered another way on. It goes on all the same.
    virtual void late() {}
    /// The sequence has ended. May come after the display was disposed of.
    virtual void stop() = 0;
};

}  // namespace brinvale
