/*
 * Lets the player pick a language before the game starts, from a list that unfolds under a button.
 * The renderer's fill() turns the supported languages into rows of a code and a translated name,
 * and a pressed row sends its code back through the list's signal to choose(). That stores the
 * language, tells the login service and starts the game again. The control needs the outer factory
 * to be ready, since showLanguage() takes the flag from it.
 */
#include "client/outer_ui/login/LoginLanguageControl.h"

#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "client/service/app/IAppService.h"
#include "client/service/app/Languages.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/screens/IGame.h"
#include "ui/UIFactory.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

// A package without a flag for this code gives a plain quad, so the caller always has something to
// draw.
Ref<UITexture> flagOf(const std::string& code, const UIFactory& factory) {
    const auto flag = factory.getTexture("loca_" + code);
    return flag ? flag : factory.framework().quadFrom(0xFFFFFF);
}

}  // namespace

void LoginLanguageControl::init() {
    BaseViewController::init();
    bind("btnLanguage", _btnLanguage);
    bind("lblLanguage", _lblLanguage);
    bind("imgLanguage", _imgLanguage);
    bind("lstLanguages", _lstLanguages);
}

void LoginLanguageControl::start() {
    BaseViewController::start();
    showLanguage();
    mapButton(_btnLanguage, on<&LoginLanguageControl::toggleList>(this));

    _lstLanguages->setModelRenderer("loginLanguage");
    // With GOOGLE_PLAY set, the rows get no factory and therefore hide their flags.
    mapSignal(LoginLanguageRenderer::fill(*_lstLanguages, appConfig().GOOGLE_PLAY ? nullptr : OuterUIScreen::factory()),
              on<&LoginLanguageControl::choose>(this));

    if (appConfig().GOOGLE_PLAY) setState("HIDE_LANG_IMG");
    if (context().appService().isIPhoneX()) setState("IPHONE_X");
}

void LoginLanguageControl::toggleList() {
    setState(_lstLanguages->visible() ? "LANGUAGE_SELECTED" : "SELECT_LANGUAGE");
    // Comes after the change of state, because the caption depends on it: a prompt while the list
    // is open, otherwise the current language.
    showLanguage();
}

void LoginLanguageControl::showLanguage() {
    const auto key = Languages::code2Language(Languages::current());
    _imgLanguage->setSkin(flagOf(Languages::current(), *OuterUIScreen::factory()));
    _lblLanguage->setText(view()->isCurrentState("SELECT_LANGUAGE") ? localized("KTML017")
                          : key                                     ? localized(*key)
                                                                    : "Unknown");
}

void LoginLanguageControl::choose(const Value& code) {
    // Picking the current language changes nothing, not even the state, so the list stays open.
    if (code.asText() == Languages::current()) return;
    // Must precede showLanguage(), which reads the current language back.
    Languages::setCurrent(code.asText());
    KorvaneApp::login().setLanguage(code.asText());
    setState("LANGUAGE_SELECTED");
    showLanguage();
    view()->root()->setVisible(false);
    if (auto* game = context().game()) game->start();
}

LoginLanguageRenderer::LoginLanguageRenderer() {
    bind("imgLanguage", _imgLanguage);
    bind("btnLanguage", _btnLanguage);
}

ListSignal& LoginLanguageRenderer::fill(ListControl& list, const Ref<UIFactory>& flags) {
    Value::List rows;
    for (const std::string& entry : Languages::supportedLanguages()) {
        // Splits at the first space: in "de KEY" it is at 2, so key is 3 and the row becomes "de "
        // plus the translation of KEY. Without a space, npos + 1 wraps to 0 and the whole entry is
        // translated.
        const std::size_t key = entry.find(' ') + 1;
        rows.push_back(entry.substr(0, key) + localized(entry.substr(key)));
    }
    list.setRendererContext(flags);
    list.setControlSignal(std::make_shared<BrinvaleSignal<const Value&>>());
    list.setControlClass(rowOf<LoginLanguageRenderer>);
    // The rows come last, so that the context, the signal and the row class are in place when they
    // are needed.
    list.setDataProvider(ListProvider::of(rows));
    return *list.controlSignal();
}

void LoginLanguageRenderer::create() {
    // Reads _code at the press, so a row that has been given new data sends its present code.
    mapButton(_btnLanguage, on(this, "choose", [this] { tellWindow(_code); }));
}

void LoginLanguageRenderer::setData(const Value& data) {
    BaseListController::setData(data);
    if (data.isNone()) return;

    const std::string entry = data.asText();
    // Only the first space separates: "pt Portuguese (Brazil)" gives the code "pt" and the caption
    // "Portuguese (Brazil)".
    _code = entry.substr(0, entry.find(' '));
    if (const auto caption = std::dynamic_pointer_cast<IHaveText>(_btnLanguage.ref()))
        caption->setText(entry.substr(entry.find(' ') + 1));
    const auto factory = rowContext().asObject<UIFactory>();
    _imgLanguage->setVisible(factory != nullptr);
    if (factory) _imgLanguage->setSkin(flagOf(_code, *factory));
}

}  // namespace brinvale
