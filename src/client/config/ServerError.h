#pragma once

#include "base/Error.h"

namespace brinvale {

/// The game server's refusal, or something wrong with its answer. Its id is the server's error code.
class ServerError : public Error {
public:
    explicit ServerError(int code, std::string message = "Generic server error.",
                         std::source_location where = std::source_location::current())
        : Error(std::move(message), code, where) {}

    std::string serverCode() const { return std::to_string(id()); }
};

}  // namespace brinvale
