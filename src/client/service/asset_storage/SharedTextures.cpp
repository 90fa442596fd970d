/*
 * Users of a texture share one Hold, whose end disposes the texture. The references answered by
 * create() own the Hold but point at the texture, while the map knows each Hold weakly and so
 * doesn't keep it alive.
 */
#include "client/service/asset_storage/SharedTextures.h"

#include <unordered_map>

#include "base/ProcessState.h"
#include "engine/Engine.h"

namespace brinvale::SharedTextures {

namespace {

struct Hold {
    explicit Hold(Ref<Texture> texture) : texture(std::move(texture)) {}
    ~Hold() { texture->dispose(); }

    const Ref<Texture> texture;
};

struct Holds {
    std::unordered_map<std::string, std::weak_ptr<Hold>> byId;
};

}  // namespace

Ref<Texture> find(const std::string& id) {
    const Ref<Texture> texture = Engine::instance().textures().find(id);
    // An unknown id gets an empty entry here, which the next create() sweeps out as expired.
    const auto hold = ProcessState::of<Holds>().byId[id].lock();
    // A hold may be left from the engine of an earlier run.
    return hold && hold->texture == texture ? Ref<Texture>(hold, texture.get()) : texture;
}

Ref<Texture> create(const std::string& id, const Ref<Bitmap>& bitmap, bool repeats) {
    const auto hold = std::make_shared<Hold>(Engine::instance().textures().create(id, bitmap, {.repeats = repeats}));
    auto& holds = ProcessState::of<Holds>().byId;
    std::erase_if(holds, [](const auto& known) { return known.second.expired(); });
    holds[id] = hold;
    return {hold, hold->texture.get()};
}

Ref<Texture> findOrCreate(const std::string& id, const Ref<Bitmap>& bitmap, bool repeats) {
    if (Ref<Texture> known = find(id)) return known;
    const Ref<Texture> texture = create(id, bitmap, repeats);
    texture->releaseBitmap();
    return texture;
}

Ref<Texture> pieceOf(const Ref<Texture>& atlas, const Ref<Texture>& piece) {
    // The pair owns both references while the pointer shows the piece, so a copy of the answer
    // keeps the atlas too.
    return {std::make_shared<std::pair<Ref<Texture>, Ref<Texture>>>(atlas, piece), piece.get()};
}

}  // namespace brinvale::SharedTextures
