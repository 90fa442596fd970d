/*
 * Serves two parts of the settings window: buttons that open web pages, and the choice of
 * language. The page addresses come from the configuration when the trait starts. The language
 * part shows the current flag and name, switches the view between two states to open and close the
 * list, and reloads the game after a new choice.
 */
#include "client/ui/control/behaviour/SettingsTraits.h"

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/outer_ui/login/LoginLanguageControl.h"
#include "client/service/app/IAppService.h"
#include "client/service/app/Languages.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "client/ui/UIService.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void LegalButtonsTrait::start() {
    BaseViewController::start();
    // The file names are appended as they stand, so the setting has to end with its own slash.
    const std::string host = appConfig().setting("game_page_url");
    link("btnTerms", host + "terms_of_service.html");
    link("btnKorvane", host + "privacy_policy.html");
    link("btnSupport", appConfig().setting("social_page_url"));
}

void LegalButtonsTrait::link(std::string_view button, const std::string& address) {
    // The address is captured by value, because the strings built in start() are gone by the time
    // of the press.
    mapButton(find<IHaveInteraction>(button), on(this, button, [address] { platform().openAddress(address); }));
}

LanguageButtonTrait::LanguageButtonTrait() {
    bindOptional("imgLanguage", _imgLanguage);
    bindOptional("lblLanguage", _lblLanguage);
    bindOptional("btnLanguage", _btnLanguage);
    bindOptional("lstLanguages", _lstLanguages);
}

void LanguageButtonTrait::start() {
    BaseViewController::start();
    showCurrent();
    // Without the button the trait just displays the language. A view with the button must have
    // the list too, as it is used from here on without a check.
    if (!_btnLanguage) return;
    mapButton(_btnLanguage, on<&LanguageButtonTrait::toggle>(this));
    mapSignal(LoginLanguageRenderer::fill(*_lstLanguages, refOf(&context().uiFactory())),
              on<&LanguageButtonTrait::choose>(this));
}

// The session's code goes before the general one, which serves while the session has none.
void LanguageButtonTrait::showCurrent() {
    const std::string& ofSession = context().sessionData().localizationCode();
    const std::string code = ofSession.empty() ? Languages::current() : ofSession;
    if (_imgLanguage) _imgLanguage->setSkin(context().uiFactory().getTexture("loca_" + code));
    const auto key = Languages::code2Language(code);
    if (_lblLanguage) _lblLanguage->setText(key ? localized(*key) : "Unknown");
}

void LanguageButtonTrait::toggle() {
    setState(_lstLanguages->visible() ? "LANGUAGE_SELECTED" : "SELECT_LANGUAGE");
    showCurrent();
}

// Choosing the current language changes nothing and leaves the window open. Otherwise the new code
// is stored and passed to the login before the reload, which comes last.
void LanguageButtonTrait::choose(const Value& code) {
    if (code.asText() == Languages::current()) return;
    Languages::setCurrent(code.asText());
    KorvaneApp::login().setLanguage(code.asText());
    context().ui().hide(id());
    context().appService().reload();
}

}  // namespace brinvale
