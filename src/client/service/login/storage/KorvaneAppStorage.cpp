/*
 * Holds a file's keys and values in memory, one shared object for each file name, and passes each
 * value set on to EncryptedStorage as well. A change marks the items dirty and starts a timer;
 * when it fires, or on disposal, the whole file is written anew. Reading a key asks the items
 * first and the mirror after that, so a value that the file can't hold is still found.
 */
#include "client/service/login/storage/KorvaneAppStorage.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/game/utils/Texts.h"
#include "client/service/login/storage/EncryptedStorage.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr std::string_view STORAGE_SEPARATOR = "*#*";
constexpr std::string_view NO_STORED_VALUE = "null";

struct StorageRoster {
    OrderedMap<std::string, Ref<KorvaneAppStorage>> byFile;
};

// read() cuts at line breaks and separators, so a text that contains either would come back as
// something else.
bool fitsInLine(std::string_view text) {
    return text.find(STORAGE_SEPARATOR) == text.npos && text.find('\n') == text.npos;
}

}  // namespace

KorvaneAppStorage& KorvaneAppStorage::forAddress(const std::string& fileName) {
    Ref<KorvaneAppStorage>& storage = ProcessState::of<StorageRoster>().byFile[fileName];
    // A disposed storage stays in the roster until somebody asks for its file again; then a new
    // one takes its place.
    if (!storage || storage->isDisposed()) storage = make<KorvaneAppStorage>(fileName);
    return *storage;
}

const Folder& KorvaneAppStorage::storageReference() { return platform().files().storage(); }

void KorvaneAppStorage::init() {
    platform().onExit.add(on<&KorvaneAppStorage::dispose>(this));
    try {
        if (storageReference().exists(_fileName)) read();
    } catch (const Error& error) {
        log.infoVerbose("read failed for {0}", {_fileName}, {}, &error);
    }
}

void KorvaneAppStorage::setItem(const std::string& key, const std::optional<std::string>& value) {
    EncryptedStorage::store(key, value);
    // After a failed write _isDirty stays true, so even an unchanged value goes on and starts the
    // timer again.
    if (const auto* known = _items.find(key); known && *known == value && !_isDirty) return;

    _items.set(key, value);
    _isDirty = true;
    // Changes made while a timer is running share its one write.
    if (!_timer) _timer = platform().timers().after(1, on<&KorvaneAppStorage::write>(this));
}

std::optional<std::string> KorvaneAppStorage::getItem(const std::string& key) const {
    const auto* value = _items.find(key);
    return value && *value && !(*value)->empty() ? *value : EncryptedStorage::restore(key);
}

bool KorvaneAppStorage::hasItem(const std::string& key) const {
    const auto* value = _items.find(key);
    return (value && *value) || EncryptedStorage::hasStoredKey(key);
}

void KorvaneAppStorage::read() {
    const Bytes content = storageReference().readNow(_fileName);
    for (const std::string_view line : split(asText(content), '\n')) {
        const std::size_t keyEnd = line.find(STORAGE_SEPARATOR);
        // This also drops the empty piece after the last line break.
        if (line.size() <= STORAGE_SEPARATOR.size() || keyEnd == line.npos) continue;
        const std::string_view rest = line.substr(keyEnd + STORAGE_SEPARATOR.size());
        // The value ends at a second separator if there is one: "a*#*b*#*c" gives "b" for "a".
        const std::string_view value = rest.substr(0, rest.find(STORAGE_SEPARATOR));
        _items.set(std::string(line.substr(0, keyEnd)),
                   value == NO_STORED_VALUE ? std::nullopt : std::optional(std::string(value)));
    }
}

void KorvaneAppStorage::write() {
    if (!_isDirty) return;
    // On disposal the timer may still be running. Setting it to 0 lets the next setItem() start a
    // new one, even if the write below fails.
    platform().timers().cancel(std::exchange(_timer, 0));

    std::string content;
    for (const auto& [key, value] : _items) {
        // What would break the line is left to the mirror.
        if (!fitsInLine(key)) continue;
        // Whatever can't be written becomes "null", which read() turns into none, so getItem()
        // asks the mirror.
        const bool isWritten = value && !value->empty() && fitsInLine(*value);
        content.append(key).append(STORAGE_SEPARATOR).append(isWritten ? *value : NO_STORED_VALUE).append("\n");
    }
    try {
        storageReference().writeNow(_fileName, toBytes(content));
        _isDirty = false;
    } catch (const Error& error) {
        log.infoVerbose("write failed for {0}; the next change tries again", {_fileName}, {}, &error);
    }
}

}  // namespace brinvale
