#pragma once

#include <string>
#include <vector>

namespace brinvale {

/// Notes for testers which assets came with the application and which had to be downloaded. Once it has stopped, or has
/// met a session that isn't a tester's, it stays off for the rest of the process.
class AssetTracking {
public:
    static AssetTracking& instance();

    void notePackaged(const std::string& key) { note(_packaged, key); }
    void noteDownloaded(const std::string& key) { note(_downloaded, key); }

    /// Stops, and tells what has been noted.
    std::string finish();

private:
    void note(std::vector<std::string>& keys, const std::string& key);
    void stop();

    bool _isOn = true;
    std::vector<std::string> _packaged, _downloaded;
};

}  // namespace brinvale
