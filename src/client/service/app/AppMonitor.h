#pragma once

#include <cstdint>
#include <optional>

#include "client/service/app/ActivateController.h"

namespace brinvale {

/// Knows whether the game is in the foreground, and how long it has been away.
class AppMonitor : public Object {
public:
    void init() override;

    bool isActive() const { return _activity->isActive(); }
    /// The seconds of the absence that the last activation has ended.
    double deactivatedTime() const { return static_cast<double>(_absence) / 1000; }

    UISignal0 activate, deactivate;

protected:
    void onDispose() override { _activity->dispose(); }

private:
    void onActivate();
    void onDeactivate();

    Ref<ActivateController> _activity = make<ActivateController>();
    std::optional<std::int64_t> _awaySince;
    std::int64_t _absence = 0;
};

}  // namespace brinvale
