#pragma once

namespace brinvale {

/// Sets up the logging of a run: every entry is traced and goes to a fresh error reporter, which is registered in the
/// run and so begins it.
class LogstashInit {
public:
    static void init();
};

}  // namespace brinvale
