#pragma once

#include "platform/Bytes.h"

namespace brinvale {

/// So many zeros, for a picture or a file. Megabytes of them come in the system's large pages where it has any: being
/// given the small ones one by one takes longer than decoding the picture.
Bytes largeBytes(std::size_t size);

}  // namespace brinvale
