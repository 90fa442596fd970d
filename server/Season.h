#pragma once

#include <cstdint>

#include "platform/Bytes.h"

namespace brinvale {

/// Keeps events, sales and offers from going stale. The content gives their dates as seconds into a season,
/// <end_time season="864000">…</end_time>. A harbour's first season begins when it first opens, and when one is over
/// the next begins.
struct Season {
    static constexpr std::int64_t LENGTH = 28 * 86'400;

    /// When the season that runs now began.
    static std::int64_t startOf(std::int64_t founded, std::int64_t now);

    /// The archive of definitions with the dates of the season that began then.
    static Bytes dated(Bytes definitions, std::int64_t start);
};

}  // namespace brinvale
