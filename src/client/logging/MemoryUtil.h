#pragma once

#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

/// The leak watch: classes that may only have a few objects at a time say so in their init(), and whatever is held
/// beyond its time stands out. Testers and developers have it on.
class MemoryUtil {
public:
    struct MemoryObject {
        std::string id;
        int count;  ///< how many are alive
    };
    struct MemoryLeak : MemoryObject {
        int maxCount;
        std::string toString() const;
    };

    static bool isEnabled();
    static void setEnabled(bool enabled);

    /// Counts the object under its class's name, or another id.
    static void watch(Object* target, int maxCount = 1, std::string id = {});

    /// Sorted by id.
    static std::vector<MemoryObject> getAll();
    static std::vector<MemoryLeak> getLeaks();

    static void reset();
};

}  // namespace brinvale
