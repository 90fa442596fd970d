#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

/// The HUD's trait that keeps what hangs over the world in its place below it: a bubble fades as it slides under a bar
/// or a knob, where nobody could press it.
class BubblesBelowHud : public BaseViewController {
public:
    void start() override;
    void stop() override;

private:
    void markDue() { _isDue = true; }
    void onFrame();
    void arrange() const;

    bool _isDue = true;
};

}  // namespace brinvale
