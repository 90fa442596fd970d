#pragma once

#include "ui/pkg/UIPackageLoader.h"

namespace brinvale {

/// Gives every picture of an atlas a bitmap of its own, as the display list draws them.
class DisplayPackageLoader : public UIPackageLoader {
public:
    using UIPackageLoader::UIPackageLoader;

protected:
    void parseTextureAtlas(const Ref<Bitmap>& atlas, const std::string& name,
                           const std::vector<AtlasPart>& parts) override;
};

}  // namespace brinvale
