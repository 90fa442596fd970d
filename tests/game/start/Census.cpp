#include "game/start/Census.h"

#include <atomic>
#include <cstdlib>
#include <mutex>
#include <new>
#include <unordered_set>

extern "C" char __executable_start, etext;  // the linker's marks around the program's code

namespace brinvale::census {

std::atomic<bool> isOpen;
thread_local bool isNoting;  // the list's own blocks don't count
std::mutex lock;
std::unordered_set<void*> blocks;
std::atomic<std::size_t> taken;

template <class Change>
void note(Change change) {
    if (!isOpen || isNoting) return;
    const std::lock_guard guard(lock);
    isNoting = true;
    change();
    isNoting = false;
}

/// The graphics driver's blocks come and go as it pleases.
void* take(std::size_t size, const void* caller) {
    void* block = std::malloc(size ? size : 1);
    if (caller >= &__executable_start && caller < &etext) note([block] { blocks.insert(block), ++taken; });
    return block;
}

/// Inlined, it would have GCC miss the matching malloc().
[[gnu::noinline]] void giveBack(void* block) {
    note([block] { blocks.erase(block); });
    std::free(block);
}

}  // namespace brinvale::census

brinvale::Census::Census() { census::blocks.clear(), census::taken = 0, census::isOpen = true; }
brinvale::Census::~Census() { census::isOpen = false; }

std::ptrdiff_t brinvale::Census::alive() const {
    const std::lock_guard guard(census::lock);
    return std::ssize(census::blocks);
}

std::size_t brinvale::Census::taken() const { return census::taken; }

void* operator new(std::size_t size) {
    if (void* block = brinvale::census::take(size, __builtin_return_address(0))) return block;
    throw std::bad_alloc();
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept { return brinvale::census::take(size, nullptr); }
void operator delete(void* block) noexcept { brinvale::census::giveBack(block); }
void operator delete(void* block, std::size_t) noexcept { brinvale::census::giveBack(block); }
