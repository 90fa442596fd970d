/*
 * Lets the player retry a lost connection. The button switches the view to its connecting state
 * and asks the communication stack to reconnect; another loss brings the default state back, so
 * the player can try again.
 */
#include "client/ui/control/common/ConnectionInfo.h"

#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

void ConnectionInfo::start() {
    BaseViewController::start();
    CommunicationStack& stack = context().communicationStack();
    mapListener(stack, CommunicationStackEvent::RESPONSE_PARSED, on<&ConnectionInfo::onAnswer>(this));
    mapListener(stack, CommunicationStackEvent::LOST_CONNECTION, on<&ConnectionInfo::onLost>(this));
    mapButton(_btnOk, on<&ConnectionInfo::reconnect>(this));
    playFx(FxKey::UI_OPEN);
}

void ConnectionInfo::reconnect() {
    playFx(FxKey::UI_CLICKED);
    setState("CONNECTING");
    context().communicationStack().tryToReconnect();
}

// One parsed answer isn't enough: the window stays while the stack still holds something.
void ConnectionInfo::onAnswer() {
    if (context().communicationStack().stackEmpty()) close();
}

}  // namespace brinvale
