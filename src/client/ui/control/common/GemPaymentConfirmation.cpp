/*
 * Asks for consent and runs the caller's action only when the OK button is pressed. Closing by the
 * keyboard trait leaves the action unused.
 */
#include "client/ui/control/common/GemPaymentConfirmation.h"

#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"

namespace brinvale {

void GemPaymentConfirmation::init() {
    bind("lblText", _lblText);
    bind("btnOk", _btnOk);
    addTrait(KeyboardTrait::closing({"btnNo"}));
}

void GemPaymentConfirmation::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnOk, on<&GemPaymentConfirmation::confirm>(this));
}

void GemPaymentConfirmation::confirm() {
    // This reference keeps the object alive until the last close() has returned.
    const auto self = refOf(this);  // the action may close every window
    playFx(FxKey::UI_CLOSE);
    data().action();
    close();
}

}  // namespace brinvale
