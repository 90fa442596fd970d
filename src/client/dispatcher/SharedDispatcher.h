#pragma once

#include "base/Signal.h"

namespace brinvale {

class BoatModel;
class IInteractable;
class ShipModel;

/// By these signals the screens, the main HUD and the windows of a run act together without knowing each other.
class SharedDispatcher : public Object {
public:
    BrinvaleSignal<IInteractable&> interactableClicked;  ///< before the city handles the click itself
    BrinvaleSignal<> goToCity;
    BrinvaleSignal<ShipModel*> goToMap;  ///< with the ship to send, or nullptr
    BrinvaleSignal<BoatModel&> boatCargoCollect;
    BrinvaleSignal<bool> triggerBtnSend;  ///< true sends the ship although sailors are missing
    BrinvaleSignal<IInteractable&> interactableOver;
    BrinvaleSignal<IInteractable&> interactableOut;
    BrinvaleSignal<> placementStarted;
    BrinvaleSignal<> placementFinished;
    BrinvaleSignal<> startZoomFinished;  ///< also when the player cut the opening zoom short

protected:
    void onDispose() override;
};

}  // namespace brinvale
