#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <source_location>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Value.h"

namespace brinvale {

class Error;

/// A lower number is worse.
enum class LogLevel { FATAL = 2, ERROR = 4, WARN = 8, INFO = 16, DEBUG = 32 };

std::string_view nameOf(LogLevel level);

/// One log call, as every target gets it. Good for the length of the call only.
struct LogEntry {
    std::string_view logger;     ///< full name, "client.model.ShipModel"
    std::string_view shortName;  ///< "ShipModel"
    LogLevel level;
    double time;  ///< seconds since 1970
    std::string_view message;
    std::span<const Value> parameters;
    std::span<const std::string_view> tags;
    const Error* cause;

    /// The message with "{n}" replaced by the text of parameter n, wherever it stands.
    std::string text() const;
    /// "{time} {logLevel} - {shortName} - {message}"
    std::string line() const;
    bool isSevere() const { return level <= LogLevel::ERROR; }
};

/// Where log entries go. A target may log, replace the targets, and stop the whole run before the log call returns.
class LogTarget {
public:
    virtual ~LogTarget() = default;
    virtual void log(const LogEntry& entry) = 0;
};

/// The targets of all loggers. Until there are any, warnings and worse go to the standard error output.
class Logging {
public:
    static void setTargets(std::vector<std::shared_ptr<LogTarget>> targets);
    /// Tells entries their time; the machine's clock until then.
    static void setClock(std::function<double()> unixSeconds);
};

/// What a log call says, and the file that says it.
struct LogMessage {
    template <class Text>
    LogMessage(const Text& text, std::source_location place = std::source_location::current())
        : text(text), file(place.file_name()) {}

    std::string_view text;
    const char* file;
};

/// The voice of a class. An error or a fatal entry ends the run for the player.
class Logger {
public:
    using Parameters = std::initializer_list<Value>;
    using Tags = std::initializer_list<std::string_view>;

    constexpr Logger() = default;
    constexpr explicit Logger(std::string_view name) : _name(name) {}

    void debug(LogMessage message, Parameters p = {}) const { write(LogLevel::DEBUG, message, p, {}, nullptr); }
    void info(LogMessage message, Parameters p = {}) const { write(LogLevel::INFO, message, p, {}, nullptr); }
    void warn(LogMessage message, Parameters p = {}) const { write(LogLevel::WARN, message, p, {}, nullptr); }
    void error(LogMessage message, Parameters p = {}) const { write(LogLevel::ERROR, message, p, {}, nullptr); }
    void fatal(LogMessage message, Parameters p = {}) const { write(LogLevel::FATAL, message, p, {}, nullptr); }

    void infoVerbose(LogMessage message, Parameters p, Tags tags = {}, const Error* cause = nullptr) const {
        write(LogLevel::INFO, message, p, tags, cause);
    }
    void warnVerbose(LogMessage message, Parameters p, Tags tags = {}, const Error* cause = nullptr) const {
        write(LogLevel::WARN, message, p, tags, cause);
    }
    void errorVerbose(LogMessage message, Parameters p, Tags tags = {}, const Error* cause = nullptr) const {
        write(LogLevel::ERROR, message, p, tags, cause);
    }
    void fatalVerbose(LogMessage message, Parameters p, Tags tags = {}, const Error* cause = nullptr) const {
        write(LogLevel::FATAL, message, p, tags, cause);
    }

private:
    void write(LogLevel level, LogMessage message, Parameters parameters, Tags tags, const Error* cause) const;

    std::string_view _name;
};

/// Speaks under the name of the file that calls it: `log.warn("No berth for ship {0}", {id})`.
inline constexpr Logger log;

}  // namespace brinvale
