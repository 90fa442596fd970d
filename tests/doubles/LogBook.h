#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "base/Error.h"
#include "base/Log.h"

namespace brinvale {

/// Keeps all that is logged, as it comes: nothing is masked.
struct LogBook : LogTarget {
    /// From now on the only target.
    static std::shared_ptr<LogBook> open() {
        const auto book = std::make_shared<LogBook>();
        Logging::setTargets({book});
        return book;
    }

    void log(const LogEntry& entry) override {
        text += entry.text() + (entry.cause ? " (" + entry.cause->message() + ")\n" : "\n");
        if (entry.level == LogLevel::WARN) warnings.push_back(entry.text());
        if (entry.isSevere()) errors.push_back(entry.text());
    }

    bool has(std::string_view words) const { return text.find(words) != text.npos; }
    std::ptrdiff_t warningsWith(std::string_view words) const {
        return std::ranges::count_if(warnings, [&](const std::string& line) { return line.find(words) != line.npos; });
    }

    std::string text;
    std::vector<std::string> warnings, errors;
};

}  // namespace brinvale
