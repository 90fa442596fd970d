#pragma once

#include "platform/Bytes.h"

namespace brinvale {

/// So many zeros, for a picture or a file. Megabytes of them come in the system's large pages where it has any: being
/// given the small ones one by one takes longer than decoding the picture.
Bytes largeBytes(std::size_t size);

/// From now on, large blocks go back to the system as soon as they are freed. Left to itself, the allocator keeps the
/// room of every picture that was ever decoded, and the process grows with each new run.
void returnLargeBlocks();

}  // namespace brinvale
