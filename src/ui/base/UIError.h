#pragma once

#include "base/Error.h"

namespace brinvale {

/// What goes wrong in the UI framework, its packages and its view descriptions.
class UIError : public Error {
public:
    using Error::Error;
};

}  // namespace brinvale
