#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "platform/Timers.h"

namespace brinvale {

class Folder;

/// Texts under keys that the device keeps from one launch to the next.
class IKorvaneSyncStorage {
public:
    virtual ~IKorvaneSyncStorage() = default;

    /// None empties the key.
    virtual void setItem(const std::string& key, const std::optional<std::string>& value) = 0;
    virtual std::optional<std::string> getItem(const std::string& key) const = 0;
    virtual bool hasItem(const std::string& key) const = 0;
};

/// One file of lines "key*#*value", written shortly after a change and when the program ends. Every value also goes to
/// a mirror, which answers for what the file has lost.
class KorvaneAppStorage : public Object, public IKorvaneSyncStorage {
public:
    /// The one storage of that file.
    static KorvaneAppStorage& forAddress(const std::string& fileName);
    /// The folder of these files, and of all that the game keeps on the device.
    static const Folder& storageReference();

    explicit KorvaneAppStorage(std::string fileName) : _fileName(std::move(fileName)) {}
    void init() override;

    void setItem(const std::string& key, const std::optional<std::string>& value) override;
    std::optional<std::string> getItem(const std::string& key) const override;
    bool hasItem(const std::string& key) const override;

protected:
    void onDispose() override { write(); }

private:
    void read();
    void write();

    std::string _fileName;
    OrderedMap<std::string, std::optional<std::string>> _items;
    bool _isDirty = false;
    TimerId _timer = 0;
};

}  // namespace brinvale
