#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/TextureManager.h"
#include "ui/pkg/UIPackageLoader.h"

namespace brinvale {

/// What the GPU back-end takes from a package beyond textures.
class GpuPackageTarget {
public:
    virtual ~GpuPackageTarget() = default;

    virtual TextureManager& textures() = 0;
    virtual TextureFilter defaultFilteringType() const = 0;
    /// The font text is BMFont XML; the offset is the place of its letters within the texture.
    virtual void addBitmapFont(const std::string& name, const Ref<Texture>& texture, std::string_view font, int offsetX,
                               int offsetY) = 0;
    /// Keeps an atlas and the bitmap behind it until the back-end ends.
    virtual void registerAtlas(const Ref<Texture>& atlas, const Ref<Bitmap>& bitmap) = 0;
    /// What quads of one colour are drawn with.
    virtual void setSingleWhitePixel(const Ref<Texture>& texture) = 0;
    /// Atlases are drawn in the order of their numbers.
    virtual void setOrderedTextures(const std::map<int, Ref<Texture>>& atlases) = 0;

    /// Whether bitmaps can go as soon as their textures exist.
    virtual bool disposeLoadedBitmaps() const = 0;
    /// Whether the game must be in the foreground for textures to be made.
    virtual bool mustBeActive() const = 0;
};

/// Makes one texture of every atlas with parts in it, and hands over the package's bitmap fonts.
class GpuPackageLoader : public UIPackageLoader {
public:
    GpuPackageLoader(UIFramework& framework, GpuPackageTarget& target) : UIPackageLoader(framework), _target(target) {}

protected:
    void parseTextureAtlas(const Ref<Bitmap>& atlas, const std::string& name,
                           const std::vector<AtlasPart>& parts) override;
    void addFont(const std::string& path) override { _fonts.push_back(path); }
    int delay() const override;
    void createTextures() override;

private:
    /// Hands over the font whose letters are in the texture of that name, if there is one.
    void registerFont(const std::string& name, const Ref<Texture>& texture, int offsetX = 0, int offsetY = 0);
    Ref<Texture> sourceOf(const std::string& name) const;

    GpuPackageTarget& _target;  // the framework itself
    std::vector<std::string> _fonts;
    std::map<int, Ref<Texture>> _ordered;
};

}  // namespace brinvale
