/*
 * Stores each result in a file named by the hash of its source; tidy belongs after the last keep
 * of a run.
 */
#include "Cache.h"

#include "../Files.h"

namespace brinvale::tools {

std::string Cache::keep(const std::string& source, const std::function<std::string()>& make) {
    const auto file = _folder / (std::to_string(std::hash<std::string>()(source)) + ".kept");
    // Noted for hits too, or tidy would remove them.
    _wanted.insert(file);
    if (std::filesystem::exists(file)) return readFile(file);
    const std::string made = make();
    writeFile(file, made);
    return made;
}

void Cache::tidy() const {
    for (const auto& file : filesBelow(_folder, ".kept"))
        if (!_wanted.contains(file)) std::filesystem::remove(file);
}

}  // namespace brinvale::tools
