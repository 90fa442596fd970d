#pragma once

#include "base/Value.h"

namespace brinvale {

/// Filters that grey a picture out: `image->setFilters(isSoldOut ? desaturateFilters() : Value::List())`. The list
/// holds one for the GPU and one for the display list; each back-end takes its own.
const Value::List& desaturateFilters();

}  // namespace brinvale
