#pragma once

#include <optional>
#include <string>

namespace brinvale {

/// Texts in the device's store for secrets. Where there is none, or it fails, nothing is found and nothing stored.
class EncryptedLocalStoreWrapper {
public:
    static bool isSupported();
    static std::optional<std::string> getEncryptedLocalStoreString(const std::string& key);
    /// None removes the key.
    static bool setEncryptedLocalStoreString(const std::string& key, const std::optional<std::string>& value);
    static bool removeEncryptedLocalStoreString(const std::string& key);
};

/// The mirror of all storage files, in two places: the store for secrets, and a record. Both are written at once.
class EncryptedStorage {
public:
    static void store(const std::string& key, const std::optional<std::string>& value);
    static std::optional<std::string> restore(const std::string& key);
    static bool hasStoredKey(const std::string& key);
};

}  // namespace brinvale
