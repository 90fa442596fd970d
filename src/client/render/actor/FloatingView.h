#pragma once

#include <optional>

#include "client/render/actor/ActorView.h"

namespace brinvale {

/// Something that pops up out of the water, bobs and rocks, and in the end sinks.
class FloatingView : public ActorView {
public:
    double alpha() const override { return _alpha; }
    /// It has sunk, and may be taken away.
    bool endOfLifespan() const { return _endOfLifespan; }

protected:
    struct Range {
        int from, to;
    };
    struct Motion {
        double bottomPos, topPos;
        Range tilt;                 ///< degrees about x and y, to either side
        std::optional<Range> turn;  ///< the same about z
    };

    void animate(const Motion& motion);
    /// Stops all other motion. Seconds.
    void sink(double time = 1, double delay = 0);
    void end() { _endOfLifespan = true; }

private:
    void bob();
    void rock(double delay);

    Motion _motion{};
    double _alpha = 1;
    bool _isSinking = false;
    bool _endOfLifespan = false;
};

}  // namespace brinvale
