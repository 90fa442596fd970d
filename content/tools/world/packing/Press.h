#pragma once

#include <atomic>
#include <filesystem>

#include "Sheet.h"

namespace brinvale::tools {

/// Turns sheets into the game's files. What it has painted once it keeps in the user's cache (BRINVALE_CACHE, else
/// brinvale in XDG_CACHE_HOME or ~/.cache) under the sheet's fingerprint, where every checkout finds it. Several
/// threads and programs may print at once.
class Press {
public:
    explicit Press(std::filesystem::path target);

    /// The path has no ending. Returns the descriptor of an atlas.
    std::string print(const std::string& path, const Sheet& sheet);
    /// A file that is already so is left alone.
    void write(const std::string& path, const std::string& content) const;
    /// Forgets what nobody has asked for in a week.
    void tidyCache() const;

    int printedCount() const { return _printed; }
    int paintedCount() const { return _painted; }

private:
    std::filesystem::path _target, _cache;
    std::atomic<int> _printed = 0, _painted = 0;
};

}  // namespace brinvale::tools
