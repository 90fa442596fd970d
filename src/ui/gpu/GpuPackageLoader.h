#pragma once

#include <string>

#include "engine/Texture.h"
#include "ui/pkg/UIPackageLoader.h"

namespace brinvale {

class GpuFramework;

/// Makes one texture of every atlas with parts in it, and hands over the package's bitmap fonts.
class GpuPackageLoader : public UIPackageLoader {
public:
    explicit GpuPackageLoader(GpuFramework& framework);

protected:
    void parseTextureAtlas(const Ref<Bitmap>& atlas, const std::string& name,
                           const std::vector<AtlasPart>& parts) override;
    void addFont(const std::string& path) override { _fonts.push_back(path); }
    int delay() const override;
    void createTextures() override;

private:
    /// Hands over the font of that name, if there is one, with the place of its letters in the texture.
    void registerFont(const std::string& name, const Ref<Texture>& texture, int offsetX = 0, int offsetY = 0);
    Ref<Texture> sourceOf(const std::string& name) const;

    GpuFramework& _gpu;  // the framework that the base holds
    std::vector<std::string> _fonts;
    OrderedMap<int, Ref<Texture>> _ordered;
};

}  // namespace brinvale
