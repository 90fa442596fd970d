/*
 * Carries out the testers' commands on the services of the current run. Reports come back as text
 * or go to the log, switches act on the models and services straight away, and the payment
 * commands call the payment service's own handlers. Commands that look a service up with
 * serviceOfRun do nothing, or say so, when there is none; many others go through context().
 * Restarting and throwing wait for a timer, so the command returns before they happen.
 */
#include "client/ui/debug/DebugLayer.h"

#include <algorithm>
#include <ctime>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/logging/MemoryUtil.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/payment/IPaymentService.h"
#include "client/service/screens/ICityView.h"
#include "client/service/screens/IGame.h"
#include "client/ui/UIService.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/gpu/GpuFonts.h"
#include "ui/pkg/UIPackage.h"
#include "ui/utils/ColorUtils.h"

namespace brinvale {

namespace {

constexpr int TEST_ERROR_ID = 2000;

// The newline goes in only once there is text, so no lines give an empty text and none is left
// over at the end.
std::string oneALine(const std::vector<std::string>& lines) {
    std::string text;
    for (const auto& line : lines) text += (text.empty() ? "" : "\n") + line;
    return text;
}

}  // namespace

// Looking

std::string DebugLayer::testSessionData() const {
    const auto* session = serviceOfRun<SessionData>();
    return session ? session->toString() : "unknown";
}

// testLeaks and testAllObjects read the same list and differ only in the words for an empty one.
// Leaks are logged as one warning, a line each.
void DebugLayer::reportLeaks(std::string_view none) {
    std::vector<std::string> leaks;
    for (const auto& leak : MemoryUtil::getLeaks()) leaks.push_back(leak.toString());
    leaks.empty() ? log.info(none) : log.warn(oneALine(leaks));
}

std::string DebugLayer::testAllModels() const {
    auto* factory = serviceOfRun<UIFactory>();
    if (!factory) return "No UI Factory";
    if (factory->uiPackage()->models().empty()) return "No models";
    std::vector<std::string> failures;
    for (const std::string& name : factory->uiPackage()->models()) {
        // A view that fails to build or to dispose is noted by name and the loop goes on, so one
        // run can name several. Only a std::exception is caught; anything else would break off the
        // loop.
        try {
            factory->generateView(name)->dispose();
        } catch (const std::exception& error) {
            failures.push_back(name + ": " + error.what());
        }
    }
    return failures.empty() ? "All UIs created and destroyed without problems." : oneALine(failures);
}

std::string DebugLayer::testRequestedFonts() const {
    std::vector<std::string> lines;
    for (const auto& [format, count] : GpuFonts::requiredTextFormats()) {
        const std::string digits = toText(count);
        // The width is the count's own length but at least 3: a count of 7 asks for 3, and 1234
        // for 4. The count comes first because the sort below compares text from the left.
        lines.push_back(formatNumber(digits, std::max<std::size_t>(digits.size(), 3)) + " " + format);
    }
    std::ranges::sort(lines);
    return "\n" + oneALine(lines);
}

std::string DebugLayer::testListNotifications() const { return context().notificationModel().listAllItems(); }

std::string DebugLayer::testDPI() const { return toText(platform().device().screen().dpi); }

void DebugLayer::printLoadersStats() const { context().assetStorage().printLoadersStats(); }

// Switching

void DebugLayer::testSettings() const {
    UIService& ui = context().ui();
    if (!ui.isAnyShown(UIView::TESTER_SETTINGS)) ui.show(UIView::TESTER_SETTINGS, WindowLayer::WINDOW);
}

void DebugLayer::restart() {
    // The game is looked up when the timer fires, not when the command is given, and nothing
    // happens if the run has none by then.
    platform().timers().after(1, on(this, "restart", [] {
                                  if (auto* game = serviceOfRun<IGame>()) game->start();
                              }));
}

void DebugLayer::testTweenData() const {
    const auto* factory = serviceOfRun<UIFactory>();
    if (!factory) return;
    UIFramework& framework = factory->framework();
    framework.setTweenDataEnabled(!framework.tweenDataEnabled());
    log.debug("Tweening enabled: {0}", {framework.tweenDataEnabled()});
}

void DebugLayer::testToggleUI() const { context().ui().toggleUIVisible(); }

void DebugLayer::testIsTester(bool isTester) const { context().sessionData().setTester(isTester); }

// The models take changes, so the difference to the current figure is passed: 100 wanted with 30
// in stock adds 70, and 10 wanted adds -20. The ids sailor and xp are tested before the materials,
// and an id that matches nothing is ignored.
void DebugLayer::testMaterialSet(const std::string& id, int amount) const {
    if (id == "sailor")
        context().sailorsModel().addSailors(amount - context().sailorsModel().sailorsCount());
    else if (id == "xp")
        context().playerModel().updateXp(toInt32(amount - context().playerModel().xp()));
    else if (const MaterialVO* stock = context().materialModel().getPlayerMaterial(id))
        context().materialModel().addMaterialPlayer(id, amount - stock->amount());
}

void DebugLayer::testCollectAllFish() const {
    if (ICityView* city = context().cityView())
        for (const auto& boat : context().vesselsModel().getBoats()) city->handleUp(*boat);
}

// Going wrong

void DebugLayer::testThrowError() {
    // Thrown from the timer's callback, the error doesn't pass through whoever gave the command.
    platform().timers().after(1, on(this, "throw", [] { throw Error("Test Error", TEST_ERROR_ID); }));
}

void DebugLayer::testThrowWarn() const { log.warn("Test Warning"); }

void DebugLayer::testServerError(int code) const {
    const ServerError cause(code);
    // The log gets a pointer to a local, which is good only until this method returns.
    log.errorVerbose("Test server error.", {}, {}, &cause);
}

void DebugLayer::testTimeout() {
    const std::time_t now = toTime(platform().clock().unixSeconds());
    std::tm local{};
    char date[32];
    // The format fills 19 characters for a four-digit year, which with the end mark fits the 32.
    // localtime_r writes into local and not into a buffer shared by the process.
    std::strftime(date, sizeof date, "%F %T", ::localtime_r(&now, &local));
    log.info("Starting in 3 seconds from: {0}", {date});
    // Nothing runs long here: after 3000 ms the error is simply thrown with the code for a script
    // that did.
    platform().timers().after(3000, on(this, "timeOut", [] {
                                  throw Error("A script has run for too long", ErrorCode::DISPLAY_SCRIPT_LONG_EXEC);
                              }));
}

void DebugLayer::testCommIOError(int count) const { context().communicationStack().fakeIOError(count); }

void DebugLayer::testCommTogglePause() const {
    context().communicationStack().synchroPaused = !context().communicationStack().synchroPaused;
}

// Paying

void DebugLayer::testPaymentStarted(const std::string& productId) const {
    context().paymentService().onPaymentStarted(productId);
}

void DebugLayer::testPaymentCancelled(const std::string& productId) const {
    context().paymentService().onPaymentCancelled(productId);
}

void DebugLayer::testPaymentConfirmation(const std::string& productId) const {
    context().paymentService().onPaymentConfirmation(productId);
}

}  // namespace brinvale
