/*
 * Keeps the latest log lines and turns warnings and worse into reports, which go to the collector
 * as form posts. An entry passes from log() through isDue(), fill() and send(), and a severe one
 * ends in stopGame(). One record serves all reports: the setters fill in what stays the same,
 * fill() what changes with the entry. The log lines, the number of starts and the calls under way
 * belong to the process, while the keys already sent belong to one reporter.
 */
#include "client/logging/LogstashLogTarget.h"

#include <algorithm>
#include <cstdio>
#include <deque>

#include "base/ProcessState.h"
#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/MemoryUtil.h"
#include "client/service/connection/CommunicationStack.h"
#include "engine/Engine.h"
#include "platform/Codecs.h"
#include "platform/Platform.h"
#include "ui/base/UITrace.h"

namespace brinvale {

namespace {

constexpr std::size_t MAX_LINES = 200;
// Counted in characters, not in bytes.
constexpr std::size_t MAX_CONTEXT = 10'000;
constexpr std::string_view CUT = "[...]";
constexpr std::size_t MAX_DRIVER = 69;
constexpr std::size_t KEY_DIGITS = 7;
constexpr std::int64_t PAUSE_MS = 5'000;
constexpr std::int64_t LEAK_CHECK_MS = 60'000;

struct ReportState {
    std::deque<std::string> lines;  // the latest of the whole process, so a report shows what came before a restart
    int starts = 0;
    std::vector<Ref<HttpCall>> underWay;
};

ReportState& state() { return ProcessState::of<ReportState>(); }

/// The latest log lines, the newest last, cut at the front.
std::string recentLines() {
    // Goes from the newest line backwards and puts each older one in front. With 9,990 characters
    // gathered, a line of 50 no longer fits: the mark and a line break take 6, so its last 4
    // characters are kept and the text has exactly 10,000. When not even one character would fit,
    // the line is left out without a mark.
    std::string text;
    std::size_t length = 0;
    for (auto line = state().lines.rbegin(); line != state().lines.rend(); ++line) {
        const std::size_t lineLength = characterCount(*line);
        const std::string end = text.empty() ? "" : "\n" + text;
        if (lineLength + length + 1 >= MAX_CONTEXT) {
            const std::size_t taken = length + CUT.size() + 1;
            if (taken < MAX_CONTEXT)
                text = std::string(CUT).append(lastCharacters(*line, MAX_CONTEXT - taken)).append(end);
            break;
        }
        length += lineLength + (text.empty() ? 0 : 1);
        text = *line + end;
    }
    return text;
}

// With a cause, the trace, id and message together make the key; without one, the text alone does,
// so two texts that differ in a single digit are two reports.
std::string reportKey(const LogEntry& entry) {
    // One place may make errors for many reasons.
    if (const Error* cause = entry.cause)
        return md5Hex(cause->trace() + std::to_string(cause->id()) + cause->message()).substr(0, KEY_DIGITS);
    return "Msg: " + md5Hex(entry.text()).substr(0, KEY_DIGITS);
}

/// What the server refuses by its rules is no fault of the client, and isn't reported.
bool isOrdinaryRefusal(const ServerError* error) {
    // These refusals are the exception and do get reported, as they depend on the time. An error
    // that didn't come from the server arrives here as null and is no refusal.
    constexpr std::string_view OUT_OF_TIME[] = {ErrorCode::COLLECTION_IN_FUTURE, ErrorCode::COLLECTION_IN_PAST,
                                                ErrorCode::TASK_IN_PAST};
    return error && std::ranges::find(OUT_OF_TIME, error->serverCode()) == std::end(OUT_OF_TIME) &&
           error->message().find("Social contract is already done") == std::string::npos;
}

/// What was last said between game and server.
std::string connectionLog() {
    const auto* stack = serviceOfRun<CommunicationStack>();
    return stack ? "\n" + stack->commLog() : "";
}

std::string displayVersion() {
    const auto* engine = serviceOfRun<Engine>();
    const std::string driver = engine && !engine->driver().empty() ? engine->driver() : "NOT AVAILABLE";
    return platform().device().system() + " DRIVER " + std::string(firstCharacters(driver, MAX_DRIVER));
}

std::string joined(std::span<const std::string_view> tags) {
    std::string text;
    for (const auto tag : tags) text.append(text.empty() ? "" : ",").append(tag);
    return text;
}

}  // namespace

LogstashLogTarget::LogstashLogTarget(std::string url, std::string projectCode, std::string clientVersion)
    : _url(std::move(url)), _projectCode(std::move(projectCode)) {
    // Each new reporter counts as one start; reports show the number as InitCount.
    ++state().starts;
    _record.set("playerId", "0");
    _record.set("clientVersion", clientVersion);
    _record.set("userAgent", "UNKNOWN");
    _record.set("deviceId", "");
    // Only ever switches the watch on, so a watch that is already running stays on outside
    // development, too.
    if (appConfig().DEV) MemoryUtil::setEnabled(true);
}

void LogstashLogTarget::init() {
    _leakTimer = platform().timers().every(LEAK_CHECK_MS, on<&LogstashLogTarget::checkLeaks>(this));
}

// The timer belongs to the platform and not to the reporter, so it has to be cancelled here.
void LogstashLogTarget::onDispose() {
    platform().timers().cancel(_leakTimer);
    Object::onDispose();
}

void LogstashLogTarget::setTester(bool isTester) { MemoryUtil::setEnabled(isTester); }

void LogstashLogTarget::log(const LogEntry& entry) {
    auto& lines = state().lines;
    // Masked before it is kept, because recentLines() goes into the report as it stands.
    lines.push_back(Secrets::mask(entry.line()));
    if (lines.size() > MAX_LINES) lines.pop_front();
    // Comes after the line was kept, so that entries which are never reported still show up in the
    // context of a later report.
    if (_errorShown || entry.level > LogLevel::WARN || entry.logger == UI_TRACE) return;

    const std::string key = reportKey(entry);
    const bool isNews = isDue(key, entry.level);
    // What holds a report back never holds back the stop: the game would play on, and nothing would be saved.
    if (!isNews && !entry.isSevere()) return;
    if (const auto* refusal = dynamic_cast<const ServerError*>(entry.cause); isOrdinaryRefusal(refusal))
        return stopGame(*refusal, "");

    if (isNews) {
        fill(entry, key);
        send();
    }
    if (!entry.isSevere()) return;
    // Set before the stop, so that whatever is logged while the game stops neither makes another
    // report nor stops it again.
    _errorShown = true;
    stopGame(entry.cause ? *entry.cause : Error(entry.text()), key);
}

// Answers yes at most once for a key, and a yes changes the state, so it may be asked only once
// for an entry. After a warning sent at 10,000 ms, another new warning is held back up to 15,000
// ms and passes at 15,001, while an error in between passes at once.
bool LogstashLogTarget::isDue(const std::string& key, LogLevel level) {
    if (_sentKeys.contains(key)) return false;
    const std::int64_t now = platform().clock().millis();
    // Not remembered: the entry may be reported when it comes again.
    if (_lastLevel == level && now - _lastTime <= PAUSE_MS) return false;
    _sentKeys.insert(key);
    _lastLevel = level;
    _lastTime = now;
    return true;
}

void LogstashLogTarget::fill(const LogEntry& entry, const std::string& key) {
    char runTime[32];
    std::snprintf(runTime, sizeof runTime, "%.3f", static_cast<double>(platform().clock().millis()) / 1000);

    _record.set("code", entry.cause ? entry.cause->id() : 0);
    _record.set("loglevel", nameOf(entry.level));
    std::string description = entry.text();
    // Added before the masking below, so that secrets in the exchange with the server are covered,
    // too.
    if (dynamic_cast<const ServerError*>(entry.cause)) description += connectionLog();
    _record.set("description", Secrets::mask(std::move(description)));
    _record.set("context",
                recentLines() + "\nInitCount: " + std::to_string(state().starts) + "\nDuration: " + runTime + "s");
    _record.set("stack", entry.cause ? entry.cause->trace() : "");
    _record.set("tags", joined(entry.tags));
    _record.set("hashKey", key);
    _record.set("platform", appConfig().getPlatformByConfig());
}

// Goes past isDue(), so the same text can be sent again and again.
void LogstashLogTarget::writeCustomMessage(const std::string& text) {
    _record.set("code", 0);
    _record.set("loglevel", nameOf(LogLevel::WARN));
    _record.set("description", Secrets::mask(text));
    _record.set("stack", "");
    _record.set("tags", "CUSTOM");
    send();
}

void LogstashLogTarget::send() {
    // Without an address nothing is sent, but log() stops the game all the same.
    if (_url.empty()) return;
    _record.set("displayVersion", displayVersion());
    // Held by the process: a report outlives the run that it is about.
    auto& underWay = state().underWay;
    // Calls that are over are let go only when the next report is sent.
    std::erase_if(underWay, [](const auto& call) { return call->isDisposed(); });
    underWay.push_back(platform().http().send(
        HttpRequest::form(_url, {{"PROJECT", _projectCode}, {"TYPE", "client_error"}, {"LOG", _record.write()}})));
}

void LogstashLogTarget::stopGame(const Error& cause, const std::string& key) {
    // Listeners hear of it before the context stops, while the run still stands.
    guarded([&] { onStopped.dispatch(cause, key); });
    GameContext::stop();
}

void LogstashLogTarget::checkLeaks() {
    std::string leaks;
    for (const auto& leak : MemoryUtil::getLeaks()) leaks += (leaks.empty() ? "" : "\n") + leak.toString();
    if (leaks.empty()) return;
    // The namespace is needed, since the method log() hides the global log here.
    brinvale::log.warn("Memory leaks: {0}", {leaks});
    // Forgets the objects just reported, so the next check counts only what is watched from now
    // on.
    MemoryUtil::reset();
}

}  // namespace brinvale
