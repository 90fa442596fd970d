#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "platform/Timers.h"

namespace brinvale {

class Folder;

/// Texts under keys, kept between runs in a file of the player's storage. Changes are written shortly after, and when
/// the program ends.
class Records : public Object {
public:
    Records(const Folder& storage, Timers& timers, std::string_view name);

    void init() override;

    std::optional<std::string> get(std::string_view key) const;
    void set(std::string_view key, std::string_view value);
    void remove(std::string_view key);
    void clear();
    const OrderedMap<std::string, std::string>& entries() const { return _entries; }

    /// Writes now what has changed. Throws when it can't.
    void flush();

protected:
    void onDispose() override;

private:
    void changed();
    void flushQuietly();

    const Folder& _storage;
    Timers& _timers;
    std::string _file;
    OrderedMap<std::string, std::string> _entries;
    TimerId _timer = 0;
    bool _changed = false;
};

}  // namespace brinvale
