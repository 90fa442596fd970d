/*
 * Tunes the C library's heap and asks the kernel for huge pages.
 */
#include "platform/Memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdlib>
#include <memory>

namespace brinvale {

namespace {

void askForLargePages(void* first, std::size_t size) {
    constexpr std::size_t LARGE_PAGE = 2 << 20;
    // std::align moves first up to a 2 MiB boundary and shrinks size by the bytes skipped: 5 MiB
    // that begin 1 MiB past one leave 4 MiB to advise.
    if (std::align(LARGE_PAGE, LARGE_PAGE, first, size)) ::madvise(first, size - size % LARGE_PAGE, MADV_HUGEPAGE);
}

}  // namespace

Bytes largeBytes(std::size_t size) {
    Bytes bytes;
    bytes.reserve(size);
    // Comes before resize, whose zeros are the first touch that brings pages in.
    askForLargePages(bytes.data(), size);
    bytes.resize(size);
    return bytes;
}

void keepFreedMemory() {
    ::mallopt(M_ARENA_MAX, 1);
    ::mallopt(M_MMAP_MAX, 0);
    ::mallopt(M_TRIM_THRESHOLD, -1);
    // Addresses only: the heap grows into them, and with it what the graphics driver allocates.
    constexpr std::size_t ROOM_TO_GROW = 512 << 20;
    if (void* room = std::malloc(ROOM_TO_GROW)) {
        askForLargePages(room, ROOM_TO_GROW);
        std::free(room);
    }
}

void returnFreedMemory() { ::malloc_trim(0); }

}  // namespace brinvale
