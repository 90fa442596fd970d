#pragma once

#include <vector>

#include "client/service/asset_storage/loaders/BaseLoader.h"

namespace brinvale {

class Scene3D;

/// A 3D scene, and then the pictures that it names, which lie beside it. Their textures are called key + "0", key + "1"
/// and so on; one whose picture's name ends in "_R" repeats.
class Scene3dLoader : public BaseLoader {
public:
    Scene3dLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder);

private:
    void load() override;
    void release() override;
    void onModelLoadSuccess(const Bytes& bytes);
    void loadNextTexture();
    void onTextureLoadSuccess(bool repeats, const Ref<Bitmap>& bitmap);
    void finish();

    std::string _sceneUrl;
    Ref<Scene3D> _scene;
    std::vector<Ref<Texture>> _textures;  // as far as they have loaded
};

}  // namespace brinvale
