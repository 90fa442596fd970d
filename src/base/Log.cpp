/*
 * Builds one entry per log call and hands it to the targets in their order, or prints it while no
 * targets are set. Logger::write() gathers the name, the time and views of the caller's arguments,
 * while the targets and the clock sit in one process-wide state that Logging changes.
 */
#include "base/Log.h"

#include <chrono>
#include <cmath>
#include <cstdio>

#include "base/Error.h"
#include "base/ProcessState.h"
#include "base/Text.h"

namespace brinvale {

namespace {

using Targets = std::vector<std::shared_ptr<LogTarget>>;

struct LoggingState {
    // Replaced as a whole, so a target may replace it while an entry is on its way.
    std::shared_ptr<const Targets> targets;
    std::function<double()> unixSeconds;
};

LoggingState& state() { return ProcessState::of<LoggingState>(); }

double machineTime() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::string_view stemOf(std::string_view path) {
    // Without a slash, rfind gives npos, which the + 1 wraps to 0, so the whole path stays.
    // "src/base/Log.cpp" gives "Log".
    path.remove_prefix(path.rfind('/') + 1);
    return path.substr(0, path.find('.'));
}

}  // namespace

std::string_view nameOf(LogLevel level) {
    switch (level) {
        case LogLevel::FATAL:
            return "FATAL";
        case LogLevel::ERROR:
            return "ERROR";
        case LogLevel::WARN:
            return "WARN";
        case LogLevel::INFO:
            return "INFO";
        case LogLevel::DEBUG:
            return "DEBUG";
    }
    return "UNKNOWN";
}

std::string LogEntry::text() const { return formatString(message, parameters); }

std::string LogEntry::line() const {
    // Floors to whole milliseconds and keeps those since midnight UTC: a time of 3661.5 gives
    // 3661500 and reads "01:01:01.500".
    const auto milliseconds = static_cast<long long>(std::floor(time * 1000)) % 86400000;
    char clock[48];
    std::snprintf(clock, sizeof clock, "%02d:%02d:%02d.%03d", static_cast<int>(milliseconds / 3600000 % 24),
                  static_cast<int>(milliseconds / 60000 % 60), static_cast<int>(milliseconds / 1000 % 60),
                  static_cast<int>(milliseconds % 1000));
    std::string line = clock;
    return line.append(" ").append(nameOf(level)).append(" - ").append(shortName).append(" - ").append(text());
}

// An empty list counts as set too: after it, warnings no longer reach the standard error output.
void Logging::setTargets(Targets targets) { state().targets = std::make_shared<const Targets>(std::move(targets)); }

void Logging::setClock(std::function<double()> unixSeconds) { state().unixSeconds = std::move(unixSeconds); }

void Logger::write(LogLevel level, LogMessage message, Parameters parameters, Tags tags, const Error* cause) const {
    const LoggingState& logging = state();
    // A logger without a name speaks under the stem of the calling file.
    const std::string_view name = _name.empty() ? stemOf(message.file) : _name;
    const auto dot = name.rfind('.');
    const LogEntry entry{.logger = name,
                         .shortName = dot == std::string_view::npos ? name : name.substr(dot + 1),
                         .level = level,
                         .time = logging.unixSeconds ? logging.unixSeconds() : machineTime(),
                         .message = message.text,
                         .parameters = {parameters.begin(), parameters.size()},
                         .tags = {tags.begin(), tags.size()},
                         .cause = cause};
    // This copy of the pointer keeps the list alive to the end of the loop, even when a target
    // calls setTargets() meanwhile.
    if (const auto targets = logging.targets) {
        for (const auto& target : *targets) target->log(entry);
    } else if (level <= LogLevel::WARN) {
        std::fprintf(stderr, "%s\n", entry.line().c_str());
    }
}

}  // namespace brinvale
