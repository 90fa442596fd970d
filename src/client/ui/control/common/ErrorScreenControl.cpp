/*
 * Shows an error's title and text with one button, whose label and effect depend on whether the
 * app is to be reloaded. The button runs confirm(), which goes through the overridden close(), so
 * the outer UI hears of it either way.
 */
#include "client/ui/control/common/ErrorScreenControl.h"

#include "client/config/GameContext.h"
#include "client/outer_ui/OuterUI.h"
#include "client/service/app/IAppService.h"
#include "client/service/localization/Localization.h"
#include "ui/controls/Button.h"

namespace brinvale {

void ErrorScreenControl::init() {
    bind("btnReload", _btnReload);
    bind("lblTitle", _lblTitle);
    bind("lblText", _lblText);
}

void ErrorScreenControl::start() {
    ViewController::start();
    mapButton(_btnReload, on<&ErrorScreenControl::confirm>(this));
}

void ErrorScreenControl::setData(const ErrorScreenData& data) {
    _btnReload->setText(localized(data.reloadApp ? "KTCLMA013" : "KTCLMA022"));
    _lblTitle->setText(data.title);
    _lblText->setText(data.text);
}

void ErrorScreenControl::confirm() {
    // Read before close(), so the window's data isn't needed afterwards.
    const bool reloads = data().reloadApp;
    close();  // a restart may have something to say first
    if (reloads) context().appService().reload();
}

void ErrorScreenControl::close() {
    ViewController::close();
    // There may be no outer UI, and then nobody is told.
    if (auto* outer = OuterUI::instance()) outer->markErrorScreenAsClosed();
}

}  // namespace brinvale
