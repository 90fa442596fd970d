#pragma once

#include "client/service/asset_storage/LoaderData.h"
#include "client/service/asset_storage/loaders/BaseLoader.h"

namespace brinvale {

class XmlDocument;
class XmlNode;

/// A picture, as the engine's texture with the key for its id, or as a bitmap.
class TextureLoader : public BaseLoader {
public:
    TextureLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder, LoaderData loaderData);

private:
    void load() override;
    void onTextureLoadSuccess(const Ref<Bitmap>& bitmap);

    const LoaderData _loaderData;
};

/// A picture that stays a bitmap.
class BitmapDataLoader : public BaseLoader {
public:
    BitmapDataLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
};

/// A friend's picture. The key is its address; it is neither listed nor kept on the device.
class AvatarLoader : public BaseLoader {
public:
    AvatarLoader(std::string_view key, AvatarLoaderData loaderData);

private:
    void load() override;
    void onAvatarLoadSuccess(const Ref<Bitmap>& bitmap);

    const AvatarLoaderData _loaderData;
};

/// A picture and the XML file that names its pieces.
class AtlasLoader : public BaseLoader {
public:
    AtlasLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    void onXMLSuccess(const Bytes& bytes);
    void onTextureSuccess(const XmlDocument& descriptor, const Ref<Bitmap>& bitmap);
    void cut(const Ref<Texture>& atlas, const XmlNode& piece) const;
};

}  // namespace brinvale
