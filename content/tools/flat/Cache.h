#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>

namespace brinvale::tools {

/// Keeps what took long to make from one build to the next, by everything that it was made of.
class Cache {
public:
    explicit Cache(std::filesystem::path folder) : _folder(std::move(folder)) {}

    /// What `make` gave when the source was last the same, or gives now.
    std::string keep(const std::string& source, const std::function<std::string()>& make);
    /// Removes what nobody has asked for in this run.
    void tidy() const;

private:
    std::filesystem::path _folder;
    std::set<std::filesystem::path> _wanted;
};

}  // namespace brinvale::tools
