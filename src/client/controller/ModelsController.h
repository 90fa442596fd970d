#pragma once

#include "base/Object.h"
#include "client/dispatcher/EventMap.h"

namespace brinvale {

class Announcer;
class ProgressReactions;
class ShipModel;
struct VesselsModelEvent;

/// Ties the models together: when one tells of a change, the controller does what follows from it elsewhere, inside
/// that same call. It is made when all models are there and none is filled, so it also hears what happened while the
/// player was away.
class ModelsController : public Object {
public:
    void init() override;
    /// When every model is filled.
    void start();

    Announcer& announcer() const { return *_announcer; }

protected:
    void onDispose() override;

private:
    void onBoatLevelChanged();
    void onShipHalfwayPassed(const VesselsModelEvent& event);
    void onLostConnection();
    void applyAntialias();
    void goToCity();
    void goToMap(ShipModel* ship);

    EventMap _eventMap;
    Ref<Announcer> _announcer;
    Ref<ProgressReactions> _progress;
};

}  // namespace brinvale
