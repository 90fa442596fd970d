#pragma once

#include <string>
#include <string_view>

namespace brinvale {

/// Tokens, session ids, passwords and keys that the program has come to know. No log line and no error report shows
/// them, whatever text they got into.
class Secrets {
public:
    /// Whoever receives or reads a secret adds it here.
    static void add(std::string_view secret);

    /// The text with every known secret replaced by "***".
    static std::string mask(std::string text);
};

}  // namespace brinvale
