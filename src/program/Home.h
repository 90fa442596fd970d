#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace brinvale {

/// The folder of all that a player keeps on this machine: the device's files, the cache, and the books of the harbour
/// that the program brings along.
class Home {
public:
    /// Without a folder it is the user's own; or, for a run that nobody sees, a fresh one that goes with this object.
    /// Whoever visits the server at an address is known there by a device identity that no other harbour hears of.
    /// Throws when another window does so already.
    Home(const std::optional<std::filesystem::path>& folder, bool isOffscreen, const std::string& server);
    ~Home();
    Home(const Home&) = delete;
    Home& operator=(const Home&) = delete;

    const std::filesystem::path& device() const { return _device; }
    std::filesystem::path harbour() const { return _folder / "harbour"; }

    /// Where the stepped clock stood when the last run here ended, in seconds since 1970.
    double steppedTime() const;
    void keepSteppedTime(double seconds) const;

private:
    void beginVisit(const std::string& server);

    std::filesystem::path _folder, _device;
    int _visit = -1;  // the locked folder of that device
    bool _isTemporary = false;
};

}  // namespace brinvale
