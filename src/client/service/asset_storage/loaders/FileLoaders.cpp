/*
 * Turns the bytes of one downloaded file into a finished asset. Each working loader follows the
 * same path: load() asks for the listed file, with an extension added where the key lacks one, and
 * the bytes come back to a callback that builds the result and passes it to onSuccess() with its
 * size. Where building can throw, the Error is caught and becomes onFail(), so that a broken file
 * ends as a failed load. The library loader asks for no file and only reports failure.
 */
#include "client/service/asset_storage/loaders/FileLoaders.h"

#include "base/Value.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/asset_storage/LoadersManager.h"
#include "client/service/asset_storage/loaders/FileExtensions.h"
#include "engine/sound/Sound.h"
#include "platform/Platform.h"
#include "platform/Xml.h"
#include "platform/Zip.h"

namespace brinvale {

BinaryLoader::BinaryLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::BINARY_LOADER, std::move(session), key, subfolder) {}

void BinaryLoader::load() {
    getContent(listed(key(), isForced()), [this](Bytes bytes) {
        // Measured first, because the next line moves the bytes away and their count could no
        // longer be relied on.
        const auto size = std::ssize(bytes);
        onSuccess(make<Boxed<Bytes>>(std::move(bytes)), size);
    });
}

XMLLoader::XMLLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::XML_LOADER, std::move(session), key, subfolder) {}

void XMLLoader::load() {
    getContent(listed(key() + FileExtensions::XML, isForced()), std::bind_front(&XMLLoader::onXmlLoadSuccess, this));
}

void XMLLoader::onXmlLoadSuccess(const Bytes& bytes) try {
    // The size reported is that of the file's text, not of the parsed tree.
    onSuccess(make<Boxed<XmlDocument>>(XmlDocument::parse(asText(bytes), key())), std::ssize(bytes));
} catch (const Error& error) {
    onFail("onXmlLoadSuccess: Failed to parse xml " + url() + " " + error.message(), "XMLLoader.onXmlLoadSuccess");
}

ZipLoader::ZipLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::ZIP_LOADER, std::move(session), key, subfolder) {}

void ZipLoader::load() {
    getContent(listed(key(), isForced()), std::bind_front(&ZipLoader::onArchiveLoadSuccess, this));
}

void ZipLoader::onArchiveLoadSuccess(Bytes bytes) try {
    const auto size = std::ssize(bytes);
    onSuccess(make<Boxed<ZipArchive>>(ZipArchive(std::move(bytes), key())), size);
} catch (const Error& error) {
    onFail("onZipError: Failed to parse archive " + url() + " " + error.message(), "ZipLoader.onArchiveLoadSuccess");
}

SoundLoader::SoundLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::SOUND_LOADER, std::move(session), key, subfolder) {}

// Either of the two store settings is enough to turn this on, even when the base loader answers
// no.
bool SoundLoader::cacheData() const { return BaseLoader::cacheData() || appConfig().GOOGLE_PLAY || appConfig().AMAZON; }

void SoundLoader::load() {
    getContent(listed(key() + FileExtensions::SOUND, isForced()),
               std::bind_front(&SoundLoader::onSoundLoadSuccess, this));
}

void SoundLoader::onSoundLoadSuccess(Bytes bytes) try {
    const auto size = std::ssize(bytes);
    onSuccess(make<Sound>(std::move(bytes), key()), size);
} catch (const Error& error) {
    onFail("onSoundLoadSuccess: Failed to create sound " + url() + " " + error.message(),
           "SoundLoader.onSoundLoadSuccess");
}

LibraryLoader::LibraryLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::LIBRARY_LOADER, std::move(session), key, subfolder) {}

// The refusal goes through a timer of zero delay, so load() itself returns before onFail() is
// called.
void LibraryLoader::load() { platform().timers().after(0, on<&LibraryLoader::refuse>(this)); }

void LibraryLoader::refuse() { onFail("load: This game can't play compiled movies", "LibraryLoader.load"); }

}  // namespace brinvale
