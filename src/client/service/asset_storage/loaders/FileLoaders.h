#pragma once

#include "client/service/asset_storage/loaders/BaseLoader.h"

// The assets that are made of the bytes of one file.

namespace brinvale {

class BinaryLoader : public BaseLoader {
public:
    BinaryLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
};

class XMLLoader : public BaseLoader {
public:
    XMLLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    void onXmlLoadSuccess(const Bytes& bytes);
};

class ZipLoader : public BaseLoader {
public:
    ZipLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    void onArchiveLoadSuccess(Bytes bytes);
};

class SoundLoader : public BaseLoader {
public:
    SoundLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    bool cacheData() const override;
    void onSoundLoadSuccess(Bytes bytes);
};

/// Fails every try: there is nothing here that could play a compiled movie.
class LibraryLoader : public BaseLoader {
public:
    LibraryLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    void refuse();
};

}  // namespace brinvale
