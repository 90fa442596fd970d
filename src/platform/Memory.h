#pragma once

#include "platform/Bytes.h"

namespace brinvale {

/// So many zeros, for a picture or a file. Megabytes of them come in the system's large pages where it has any: being
/// given the small ones one by one takes longer than decoding the picture.
Bytes largeBytes(std::size_t size);

/// From now on, what any thread frees stays with the process and serves the next picture or texture: fresh memory from
/// the system costs more than filling it does. Call it before there is a second thread.
void keepFreedMemory();

/// Gives the system what is free at this moment.
void returnFreedMemory();

}  // namespace brinvale
