/*
 * Keeps a record's texts in memory and mirrors them to one JSON file. init fills the entries from
 * storage; whatever alters them later marks the record and starts a timer unless one is pending,
 * so a burst of changes ends in one write of the whole record. Disposal writes what is still
 * waiting.
 */
#include "platform/Records.h"

#include <utility>

#include "base/Error.h"
#include "base/Log.h"
#include "platform/Codecs.h"
#include "platform/Files.h"
#include "platform/Json.h"

namespace brinvale {

namespace {

constexpr int WRITE_AFTER_MILLIS = 1;

}  // namespace

Records::Records(const Folder& storage, Timers& timers, std::string_view name)
    : _storage(storage), _timers(timers), _file("records/" + urlEncode(name) + ".json") {}

void Records::init() {
    if (!_storage.exists(_file)) return;
    try {
        // Parsing throws before an entry is set, so a broken file leaves none behind.
        const Json content = parseJson(asText(_storage.readNow(_file)), _storage.describe(_file));
        for (const auto& [key, value] : content.members()) _entries.set(key, value.asText());
    } catch (const Error& error) {
        log.warnVerbose("A record can't be read and starts empty: {0}", {error.message()}, {}, &error);
    }
}

std::optional<std::string> Records::get(std::string_view key) const {
    const std::string* value = _entries.find(key);
    return value ? std::optional(*value) : std::nullopt;
}

void Records::set(std::string_view key, std::string_view value) {
    const std::string* before = _entries.find(key);
    if (before && *before == value) return;
    _entries.set(std::string(key), std::string(value));
    changed();
}

void Records::remove(std::string_view key) {
    if (_entries.erase(key)) changed();
}

void Records::clear() {
    if (_entries.empty()) return;
    _entries.clear();
    changed();
}

void Records::changed() {
    _changed = true;
    if (!_timer) _timer = _timers.after(WRITE_AFTER_MILLIS, on<&Records::flushQuietly>(this));
}

void Records::flush() {
    // Zero lets changed() start a timer again, even when the write below throws.
    _timers.cancel(std::exchange(_timer, 0));
    if (!_changed) return;
    Json::Members members;
    for (const auto& [key, value] : _entries) members.emplace_back(key, value);
    _storage.writeNow(_file, toBytes(Json(std::move(members)).write()));
    // Reached only once writeNow has returned: after a failure the record stays marked, and the
    // next change, flush or disposal writes it all again.
    _changed = false;
}

void Records::flushQuietly() {
    try {
        flush();
    } catch (const Error& error) {
        log.warnVerbose("A record can't be written; the next change tries again: {0}", {error.message()}, {}, &error);
    }
}

void Records::onDispose() { flushQuietly(); }

}  // namespace brinvale
