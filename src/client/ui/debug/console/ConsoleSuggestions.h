#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace brinvale {

class ConsoleLanguage;

/// A member with which the line that is being written could go on.
struct ConsoleSuggestion {
    std::string shown;  ///< with mark-up
    std::string inserted;

    /// Variables first, then properties, then methods.
    static std::vector<ConsoleSuggestion> allFor(std::string_view line, ConsoleLanguage& language, bool showTypes);

    /// The line with this in place of its last name, or of the suggestion that was picked before.
    std::string complete(std::string_view line) const;
};

/// A text that mark-up shows letter by letter, in that colour.
std::string colouredMarkUp(std::string_view text, std::string_view colour);

}  // namespace brinvale
