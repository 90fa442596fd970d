/*
 * Counts the living objects of each id and tells which ids have more than they may. The references
 * are weak, so the watch itself keeps nothing alive, and dead ones are swept out whenever objects
 * are added or counted. The switch and the lists belong to the process and outlast a run.
 */
#include "client/logging/MemoryUtil.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <typeinfo>

#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct Watched {
    std::vector<Weak<Object>> objects;
    int maxCount = 1;
};

struct LeakWatch {
    bool enabled = false;
    std::map<std::string, Watched> watched;
};

LeakWatch& leakWatch() { return ProcessState::of<LeakWatch>(); }

std::string classNameOf(const Object& object) {
    // The demangled name is allocated with malloc, hence std::free. It is null on failure, and
    // then the raw name serves.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), &std::free);
    const std::string full = name ? name.get() : typeid(object).name();
    const auto scope = full.rfind("::");
    return scope == full.npos ? full : full.substr(scope + 2);
}

}  // namespace

std::string MemoryUtil::MemoryLeak::toString() const {
    return id + ": count " + std::to_string(count) + ", max " + std::to_string(maxCount);
}

bool MemoryUtil::isEnabled() { return leakWatch().enabled; }

void MemoryUtil::setEnabled(bool enabled) { leakWatch().enabled = enabled; }

void MemoryUtil::watch(Object* target, int maxCount, std::string id) {
    // What is made while the watch is off isn't counted later, either.
    if (!isEnabled()) return;
    if (id.empty()) id = classNameOf(*target);
    Watched& watched = leakWatch().watched[id];
    std::erase_if(watched.objects, [](const auto& object) { return object.expired(); });
    watched.objects.push_back(weakOf(target));
    // The latest call sets the limit for the whole id.
    watched.maxCount = maxCount;
}

std::vector<MemoryUtil::MemoryObject> MemoryUtil::getAll() {
    std::vector<MemoryObject> all;
    for (auto& [id, watched] : leakWatch().watched) {
        std::erase_if(watched.objects, [](const auto& object) { return object.expired(); });
        if (!watched.objects.empty()) all.push_back({id, static_cast<int>(watched.objects.size())});
    }
    return all;
}

std::vector<MemoryUtil::MemoryLeak> MemoryUtil::getLeaks() {
    std::vector<MemoryLeak> leaks;
    for (const MemoryObject& object : getAll()) {
        const int maxCount = leakWatch().watched[object.id].maxCount;
        // The limit itself is still allowed: with a limit of 1, the second living object makes a
        // leak.
        if (object.count > maxCount) leaks.push_back({object, maxCount});
    }
    return leaks;
}

void MemoryUtil::reset() { leakWatch().watched.clear(); }

}  // namespace brinvale
