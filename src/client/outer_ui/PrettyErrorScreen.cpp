/*
 * Shows a title and a text on a plain outer screen with one button. It has to work early in the
 * start-up, so it checks for the game context before using it, and for the localization before
 * translating the caption.
 */
#include "client/outer_ui/PrettyErrorScreen.h"

#include "client/config/GameContext.h"
#include "client/service/app/IAppService.h"
#include "client/service/localization/Localization.h"
#include "engine/display/TextField.h"
#include "ui/controls/Button.h"
#include "ui/lists/ScrollText.h"

namespace brinvale {

PrettyErrorScreen::PrettyErrorScreen(std::string title, std::string text, bool reloadGame)
    : OuterUIScreen("error"), _title(std::move(title)), _text(std::move(text)), _reloadGame(reloadGame) {
    bind("lblTitle", _lblTitle);
    bind("lblText", _lblText);
    bind("btnReload", _btnReload);
}

void PrettyErrorScreen::start() {
    // So that the player can copy what support will ask for.
    const auto scrolling = std::dynamic_pointer_cast<ScrollText>(_lblText.ref());
    // The view may offer a scrolling text or a plain label; each reaches its native part in its
    // own way. If that part isn't a TextField, the text is shown but can't be selected.
    const auto native = scrolling ? scrolling->label()->nativePart() : _lblText->nativePart();
    if (const auto field = std::dynamic_pointer_cast<TextField>(native)) {
        field->setSelectable(true);
        field->setMouseEnabled(true);
    }

    // Without localization the button keeps the caption that the view gave it.
    if (GameContext::exists() && context().find<Localization>())
        _btnReload->setText(localized(_reloadGame ? "KTCLMA013" : "KTCLMA022"));
    _lblTitle->setText(_title);
    _lblText->setText(_text);
    mapButton(_btnReload, on<&PrettyErrorScreen::confirm>(this));
}

void PrettyErrorScreen::confirm() {
    if (_reloadGame && GameContext::exists()) context().appService().reload();
    dispose();
}

}  // namespace brinvale
