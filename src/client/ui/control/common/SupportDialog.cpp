/*
 * Opens the help desk's address in a web page once the player agrees, then closes. The keyboard
 * trait closes the window without opening the page.
 */
#include "client/ui/control/common/SupportDialog.h"

#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/WebPage.h"

namespace brinvale {

void SupportDialog::init() {
    bind("btnOk", _btnOk);
    addTrait(KeyboardTrait::closing());
}

void SupportDialog::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnOk, on<&SupportDialog::visit>(this));
}

void SupportDialog::visit() {
    playFx(FxKey::UI_CLOSE);
    openWebPage(data().address);
    close();
}

}  // namespace brinvale
