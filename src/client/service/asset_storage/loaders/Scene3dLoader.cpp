/*
 * Loads a 3D model and then its textures, strictly one after another. Once the model is read,
 * loadNextTexture() and onTextureLoadSuccess() take turns until there are as many textures as the
 * scene names, and then finish() completes the scene. The length of _textures is the only record
 * of progress: it is also the index of the texture being loaded.
 */
#include "client/service/asset_storage/loaders/Scene3dLoader.h"

#include "base/Log.h"
#include "client/service/asset_storage/LoadersManager.h"
#include "client/service/asset_storage/SharedTextures.h"
#include "client/service/asset_storage/loaders/FileExtensions.h"
#include "engine/Texture.h"
#include "engine/scene3d/SceneFile.h"

namespace brinvale {

Scene3dLoader::Scene3dLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::G3D_SCENE_LOADER, std::move(session), key, subfolder) {}

void Scene3dLoader::load() {
    getContent(listed(key() + FileExtensions::G3D_MODEL, isForced()),
               std::bind_front(&Scene3dLoader::onModelLoadSuccess, this));
}

void Scene3dLoader::onModelLoadSuccess(const Bytes& bytes) try {
    // Kept for the messages of finish(), since the same loader goes on to request the pictures.
    _sceneUrl = url();
    _scene = readScene(bytes, key());
    loadNextTexture();
} catch (const Error& error) {
    onFail("onModelLoadSuccess: Failed to create model " + url() + " " + error.message(),
           "Scene3dLoader.onModelLoadSuccess");
}

void Scene3dLoader::loadNextTexture() {
    if (_textures.size() == _scene->textures().size()) return finish();

    // The path is that of the machine on which the scene was made.
    const std::string& path = _scene->textures()[_textures.size()].path;
    // Without a backslash, rfind() gives npos, and npos + 1 wraps to 0, so the whole path is
    // taken. "C:\art\wood_R.tga" becomes "wood_R.tga", then "wood_R"; the file requested is
    // "wood_R.pngq", and its texture repeats.
    const std::string file = path.substr(path.rfind('\\') + 1);
    const std::string name = file.substr(0, file.rfind('.'));
    getPicture(listed(name + FileExtensions::BITMAP, isForcedOrRetried()),
               std::bind_front(&Scene3dLoader::onTextureLoadSuccess, this, name.ends_with("_R")));
}

void Scene3dLoader::onTextureLoadSuccess(bool repeats, const Ref<Bitmap>& bitmap) try {
    const std::string id = key() + std::to_string(_textures.size());
    // The scene now refers to the texture by its id. This has to come before push_back(), which
    // moves the index on to the next entry.
    _scene->textures()[_textures.size()].path = id;
    _textures.push_back(SharedTextures::findOrCreate(id, bitmap, repeats));
    loadNextTexture();
} catch (const Error& error) {
    onFail("onTextureLoadSuccess: Failed to create texture " + url() + " " + error.message(),
           "Scene3dLoader.onTextureLoadSuccess");
}

void Scene3dLoader::finish() try {
    log.debug("Create G3D: {0}", {_sceneUrl});
    // Reached only when each texture path has been replaced by an id, or at once for a scene
    // without textures.
    _scene->finalise();
    auto size = static_cast<std::int64_t>(_scene->bytes());
    for (const auto& texture : _textures) size += sizeOf(*texture);
    onSuccess(_scene, size);
} catch (const Error& error) {
    onFail("loadNextTexture: Parsing failed: " + _sceneUrl + " " + error.message(),
           "Scene3dLoader.onTextureLoadSuccess");
}

void Scene3dLoader::release() {
    // The member is emptied before dispose() runs, so a second release finds nothing left to
    // dispose of.
    if (_scene) std::exchange(_scene, nullptr)->dispose();
    _textures.clear();
}

}  // namespace brinvale
