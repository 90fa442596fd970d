/*
 * Turns the bitmaps of a UI package into engine textures and hands its fonts, atlases and white
 * pixel to the framework. Font files wait in _fonts until a texture with the same short name turns
 * up, either as a part of an atlas or, in createTextures(), among the package's textures. Once
 * registered, a font's entry leaves the list.
 */
#include "ui/gpu/GpuPackageLoader.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "ui/gpu/GpuFramework.h"
#include "ui/pkg/UIPackage.h"

namespace brinvale {

namespace {

constexpr int RETRY_MILLIS = 1000;

// Counts across the process, so that atlases of the same name in two packages get different ids.
struct AtlasCounter {
    int next = 0;
};

}  // namespace

GpuPackageLoader::GpuPackageLoader(GpuFramework& framework) : UIPackageLoader(framework), _gpu(framework) {}

// Asks for a second's wait while textures need the foreground and the game isn't there.
int GpuPackageLoader::delay() const { return _gpu.mustBeActive() && !framework().isActive() ? RETRY_MILLIS : 0; }

void GpuPackageLoader::createTextures() {
    UIPackageLoader::createTextures();
    // Letters that are a picture of their own, or came with an earlier package.
    for (const std::string& path : std::vector<std::string>(_fonts)) {
        // The loop runs over a copy, since registerFont() erases from _fonts.
        const std::string name(UIPackage::shortNameFromFile(path));
        registerFont(name, sourceOf(name));
    }
    if (const Ref<Texture> pixel = sourceOf("single-white-pixel")) _gpu.setSingleWhitePixel(pixel);
    if (!_ordered.empty()) _gpu.setOrderedTextures(_ordered);
}

void GpuPackageLoader::parseTextureAtlas(const Ref<Bitmap>& bitmap, const std::string& name,
                                         const std::vector<AtlasPart>& parts) {
    const std::string id = "UI_ATLAS_" + name + "_" + toText(ProcessState::of<AtlasCounter>().next++);
    const Ref<Texture> atlas = _gpu.textures().create(id, bitmap, {.filtering = _gpu.defaultFilteringType()});
    for (const AtlasPart& part : parts) {
        std::optional<Rect> frame;
        if (part.frame) frame = Rect{part.frame->x, part.frame->y, part.frame->width, part.frame->height};
        const Ref<Texture> texture = _gpu.textures().createPart(id + "_UI_ST_" + part.name, atlas,
                                                                {part.x, part.y, part.width, part.height}, frame);
        // Controls place pictures by the corner of the frame, not by its centre.
        if (frame) texture->setPivot(frame->x * texture->scaleFactor(), frame->y * texture->scaleFactor());
        package().addTexture(part.name, framework().textureFrom(texture));

        // Letters are placed from the corner of the untrimmed picture: a part at 100 with a frame
        // x of -3 gives 97.
        const Point corner{part.x + (frame ? frame->x : 0), part.y + (frame ? frame->y : 0)};
        registerFont(part.name, atlas, toInt32(corner.x), toInt32(corner.y));
    }
    // An atlas whose name yields no number stays out of the order.
    if (const auto place = atlasNumber(name)) _ordered[*place] = atlas;
    _gpu.registerAtlas(atlas, bitmap);
    if (_gpu.disposeLoadedBitmaps()) bitmap->dispose();
}

void GpuPackageLoader::registerFont(const std::string& name, const Ref<Texture>& texture, int offsetX, int offsetY) {
    const auto font = std::find_if(_fonts.begin(), _fonts.end(),
                                   [&](const std::string& path) { return UIPackage::shortNameFromFile(path) == name; });
    // A font without a texture stays in the list and can be registered by a later call.
    if (font == _fonts.end() || !texture) return;
    _gpu.addBitmapFont(name, texture, package().getTextFile(*font), offsetX, offsetY);
    _fonts.erase(font);
}

Ref<Texture> GpuPackageLoader::sourceOf(const std::string& name) const {
    const Ref<UITexture> texture = package().getTexture(name);
    // Also null if the source is something other than an engine texture.
    return texture ? std::dynamic_pointer_cast<Texture>(texture->source()) : nullptr;
}

}  // namespace brinvale
