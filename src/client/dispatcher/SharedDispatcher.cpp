/*
 * Takes every listener off the shared signals when the dispatcher is disposed of.
 */
#include "client/dispatcher/SharedDispatcher.h"

namespace brinvale {

void SharedDispatcher::onDispose() {
    // A signal added to the class must join this list, or its listeners outlive the disposal.
    for (AnySignal* signal : std::initializer_list<AnySignal*>{
             &interactableClicked, &goToCity, &goToMap, &boatCargoCollect, &triggerBtnSend, &interactableOver,
             &interactableOut, &placementStarted, &placementFinished, &startZoomFinished})
        signal->removeAll();
    Object::onDispose();
}

}  // namespace brinvale
