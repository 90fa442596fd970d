#pragma once

#include <string>

namespace brinvale {

class Error;

/// What an error screen says. Testers are told more than players.
struct ErrorMessage {
    std::string title, text;

    /// Without a cause the information is the whole text.
    static ErrorMessage of(const Error* cause, const std::string& errorInfo);
};

}  // namespace brinvale
