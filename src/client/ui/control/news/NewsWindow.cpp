/*
 * Shows the news page in a web view, or hands its address to the browser where there is none.
 * setData() builds the address and openPage() loads it; from then on the web view's signals drive
 * the window. The first completed load puts the page in place of the placeholder, an error brings
 * the placeholder back. The page's own navigations are stopped and read as messages by
 * onLocationChanging(). closeWebView() ends all this and may be called more than once.
 */
#include "client/ui/control/news/NewsWindow.h"

#include <charconv>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/player/PlayerModel.h"
#include "client/outer_ui/OuterUI.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "platform/Extension.h"
#include "platform/Platform.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

// Cuts the value and keeps the key, at each place where it occurs: "a=1&session_id=abc&pid=2"
// becomes "a=1&session_id=&pid=2". Used for what goes into the log.
std::string withoutSessionId(std::string text) {
    constexpr std::string_view KEY = "session_id=";
    for (auto at = text.find(KEY); at != std::string::npos; at = text.find(KEY, at)) {
        at += KEY.size();
        // Without a delimiter the find gives npos, and erase() then cuts to the end of the text.
        // The next search starts behind the key, so the same one isn't found twice.
        text.erase(at, text.find_first_of("& \n\"'", at) - at);
    }
    return text;
}

void takeNewsCount(int count) {
    if (!GameContext::exists()) return log.info("onLocationChanging() - GameContext not exists");
    auto* player = context().find<PlayerModel>();
    if (!player) return log.info("onLocationChanging() - GameContext.playerModel is null. ");
    player->setNewsCount(count);
}

}  // namespace

std::optional<int> NewsWindow::newsCountIn(std::string_view address) {
    const auto word = address.find("updateNewsCount");
    if (word == std::string_view::npos) return std::nullopt;
    // The sign is looked for behind the word, so that an earlier parameter's value isn't taken for
    // the count.
    if (const auto sign = address.find('=', word); sign != std::string_view::npos) address.remove_prefix(sign + 1);
    if (!address.starts_with("0x")) return parseLeadingInt(address);
    int count = 0;
    // from_chars() doesn't accept the "0x" itself, hence the two characters skipped. It stops at
    // the first character that is no hex digit: "0x1F&a=2" gives 31. With no digits, or too many
    // for an int, the count stays 0.
    std::from_chars(address.data() + 2, address.data() + address.size(), count, 16);
    return count;
}

void NewsWindow::init() {
    bind("grpNewsPlaceholder", _grpNewsPlaceholder);
    addTrait(KeyboardTrait::closing({"btnOk"}));
}

void NewsWindow::stop() {
    // The web view goes first, while the signals can still be unmapped from it.
    closeWebView();
    ViewController::stop();
}

void NewsWindow::setData(const NewsWindowData& data) {
    // A web view would lie on top of the error screen.
    if (OuterUI* outer = OuterUI::instance()) mapSignal(outer->showErrorSignal, on<&NewsWindow::close>(this));

    const SessionData& session = context().sessionData();
    // All parameters are joined with "&", so newsURL() has to bring the "?" and a first parameter
    // itself.
    const std::string address = session.newsURL() + "&pid=" + toText(session.pid()) +
                                "&session_id=" + session.sessionId() +
                                (data.defId.empty() ? "" : "&def_id=" + data.defId);
    try {
        openPage(address);
    } catch (const Error& error) {
        log.fatal("Starting the web view failed: {0}\n{1} (made: {2}, supported: {3}) at {4} in {5}",
                  {error.id(), error.trace(), _webView != nullptr, extension<WebViewExtension>() != nullptr,
                   withoutSessionId(address), session.toString()});
    }
}

void NewsWindow::openPage(const std::string& address) {
    const auto& webViews = extension<WebViewExtension>();
    if (!webViews) {
        // Mapped before the address is opened, so that a failure reported later still changes the
        // state.
        mapSignal(platform().onAddressUnopened, on(this, "unopened", [this] { setState("NO_BROWSER"); }));
        return setState(platform().openAddress(address) ? "IN_BROWSER" : "NO_BROWSER");
    }

    setState("PAGE");
    _webView = webViews->open();
    // The handlers are in place before load(), or an early event would be missed.
    mapSignal(_webView->onComplete, on<&NewsWindow::onComplete>(this));
    mapSignal(_webView->onLocationChanging, on<&NewsWindow::onLocationChanging>(this));
    mapSignal(_webView->onError, on<&NewsWindow::onError>(this));
    _webView->load(address);
}

void NewsWindow::onComplete() {
    UIControl& place = *_grpNewsPlaceholder;
    // The visible placeholder marks that the page isn't placed yet. Later loads return here, and
    // so does a call after the web view is gone.
    if (!_webView || !place.visible()) return;
    place.setVisible(false);
    const UIPoint corner = place.localToGlobal({0, 0});
    const double scale = place.framework().deviceScale();
    // The viewport is in device pixels, the layout in its own units: a corner at x = 100 with a
    // scale of 2 goes to 200.
    _webView->setViewport(corner.x * scale, corner.y * scale, place.width() * scale, place.height() * scale);
}

void NewsWindow::onLocationChanging(WebView::Navigation& navigation) {
    if (!navigation.location) return log.error("onLocationChanging() - event.location is null");
    // The page itself stays where it is, whatever the address says. The count is tried first, so
    // an address that holds both "updateNewsCount" and "close" doesn't close the window.
    navigation.isPrevented = true;
    const std::string& address = *navigation.location;
    if (const auto count = newsCountIn(address))
        takeNewsCount(*count);
    else if (address.find("close") != std::string::npos)
        close();
    else
        platform().openAddress(address);
    // Android tells of no first load when the page navigates before that has ended.
    if (_webView && (appConfig().GOOGLE_PLAY || appConfig().AMAZON)) onComplete();
}

void NewsWindow::onError(const Error& error) {
    const Error cause(withoutSessionId(error.message()), error.id());
    log.warnVerbose("News error: {0}", {cause.message()}, {}, &cause);
    closeWebView();
    // onComplete() may have hidden it for the page, which is gone now.
    _grpNewsPlaceholder->setVisible(true);
    setState("FAILED");
}

void NewsWindow::closeWebView() {
    // The member is emptied before anything else, so a second call finds nothing to do, and
    // onComplete() sees that there is no page.
    const auto page = std::exchange(_webView, nullptr);
    if (!page) return;
    // Unmapped before dispose(), so that nothing the page still sends reaches this window.
    unmapSignal(page->onComplete, on<&NewsWindow::onComplete>(this));
    unmapSignal(page->onLocationChanging, on<&NewsWindow::onLocationChanging>(this));
    unmapSignal(page->onError, on<&NewsWindow::onError>(this));
    page->dispose();
}

}  // namespace brinvale
