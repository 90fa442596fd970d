#include "platform/Memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <memory>

namespace brinvale {

Bytes largeBytes(std::size_t size) {
    constexpr std::size_t LARGE_PAGE = 2 << 20;
    Bytes bytes;
    bytes.reserve(size);
    void* first = bytes.data();
    if (std::size_t room = size; std::align(LARGE_PAGE, LARGE_PAGE, first, room))
        ::madvise(first, room - room % LARGE_PAGE, MADV_HUGEPAGE);
    bytes.resize(size);
    return bytes;
}

void returnLargeBlocks() { ::mallopt(M_MMAP_THRESHOLD, 1 << 20); }

}  // namespace brinvale
