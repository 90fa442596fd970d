/*
 * Keeps texts under keys in two places: the platform's store for secrets, where a length goes
 * before each text, and a record that mirrors it. Storing writes to both and then flushes the
 * record; restoring asks the store for secrets first and turns to the record when that gives
 * nothing or an empty text. Errors while a secret is read, written or removed are logged and come
 * back as nothing found or as false.
 */
#include "client/service/login/storage/EncryptedStorage.h"

#include "base/Log.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

// An item is its length in two bytes, the high one first, and its text.
constexpr std::size_t ITEM_HEAD = 2;
constexpr std::size_t LONGEST_ITEM = 0xFFFF;

Records& mirrorRecord() { return platform().records("brinvale_shared_object"); }

}  // namespace

bool EncryptedLocalStoreWrapper::isSupported() { return platform().secrets().isSupported(); }

std::optional<std::string> EncryptedLocalStoreWrapper::getEncryptedLocalStoreString(const std::string& key) {
    try {
        const auto item = platform().secrets().get(key);
        if (!item) return std::nullopt;
        if (item->size() < ITEM_HEAD) throw Error("the item is cut short");
        // The bytes 0x01 0x04 give 1 * 256 + 4 = 260. Bytes after that length are ignored; too few
        // of them are an error.
        const std::size_t length = (*item)[0] * 256U + (*item)[1];
        if (item->size() - ITEM_HEAD < length) throw Error("the item is cut short");
        return std::string(asText(*item).substr(ITEM_HEAD, length));
    } catch (const std::exception& error) {
        log.info("getEncryptedLocalStoreString() error - {0}", {error.what()});
        return std::nullopt;
    }
}

bool EncryptedLocalStoreWrapper::setEncryptedLocalStoreString(const std::string& key,
                                                              const std::optional<std::string>& value) {
    if (!value) return removeEncryptedLocalStoreString(key);
    try {
        if (value->size() > LONGEST_ITEM) throw Error("the text is too long");
        // A text of 300 bytes gets the head 0x01 0x2C, as 300 is 1 * 256 + 44. Above 65535 the
        // high part would no longer fit in one byte, hence the check before.
        const std::string head{static_cast<char>(value->size() >> 8), static_cast<char>(value->size() & 0xFF)};
        return platform().secrets().set(key, toBytes(head + *value));
    } catch (const std::exception& error) {
        log.info("setEncryptedLocalStoreString() error for key {0} {1}", {key, error.what()});
        return false;
    }
}

bool EncryptedLocalStoreWrapper::removeEncryptedLocalStoreString(const std::string& key) {
    try {
        return platform().secrets().remove(key);
    } catch (const std::exception& error) {
        log.info("removeEncryptedLocalStoreString() error - {0}", {error.what()});
        return false;
    }
}

void EncryptedStorage::store(const std::string& key, const std::optional<std::string>& value) {
    EncryptedLocalStoreWrapper::setEncryptedLocalStoreString(key, value);
    // The record gets the value whether or not the store for secrets took it.
    value ? mirrorRecord().set(key, *value) : mirrorRecord().remove(key);
    try {
        mirrorRecord().flush();
    } catch (const Error& error) {
        log.warnVerbose("Unable to flush shared object (storing failed)", {}, {}, &error);
    }
}

std::optional<std::string> EncryptedStorage::restore(const std::string& key) {
    const auto secret = EncryptedLocalStoreWrapper::getEncryptedLocalStoreString(key);
    return secret && !secret->empty() ? secret : mirrorRecord().get(key);
}

bool EncryptedStorage::hasStoredKey(const std::string& key) {
    const std::string secret = EncryptedLocalStoreWrapper::getEncryptedLocalStoreString(key).value_or("");
    // A secret that reads "null" counts as none, and then the record decides.
    return (!secret.empty() && secret != "null") || !mirrorRecord().get(key).value_or("").empty();
}

}  // namespace brinvale
