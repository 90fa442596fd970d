#pragma once

#include <memory>

namespace brinvale {

class LogTarget;

/// Sets up the logging of a run: every entry is traced and goes to a fresh error reporter, which is registered in the
/// run and so begins it.
class LogstashInit {
public:
    static void init();
    /// A third target, for the rest of the run.
    static void addTarget(std::shared_ptr<LogTarget> target);
    /// Who hears the log beside the reporter, from the next run on; the standard error output without this.
    static void setTrace(std::shared_ptr<LogTarget> target);
};

}  // namespace brinvale
