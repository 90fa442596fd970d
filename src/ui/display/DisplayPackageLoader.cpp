/*
 * Cuts an atlas into one bitmap per part and adds each to the package as a texture. The atlas is
 * disposed at the end, so the caller can't use it afterwards.
 */
#include "ui/display/DisplayPackageLoader.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "ui/base/UIFramework.h"
#include "ui/pkg/UIPackage.h"

namespace brinvale {

void DisplayPackageLoader::parseTextureAtlas(const Ref<Bitmap>& atlas, const std::string& name,
                                             const std::vector<AtlasPart>& parts) {
    for (const AtlasPart& part : parts) {
        const PixelRect region{toInt32(part.x), toInt32(part.y), toInt32(part.width), toInt32(part.height)};
        const auto frame = part.frame.value_or(AtlasPart::Frame{0, 0, part.width, part.height});
        try {
            const auto bitmap = make<Bitmap>(toInt32(frame.width), toInt32(frame.height));
            // A frame at (-3, -2) puts the region at (3, 2) in the new bitmap.
            bitmap->copy(*atlas, region, toInt32(-frame.x), toInt32(-frame.y));
            package().addTexture(part.name, framework().textureFrom(bitmap));
        } catch (const Error& error) {
            // An error costs this part alone; the loop goes on.
            log.warn("{0}: \"{1}\" is left out: {2}", {name, part.name, error.message()});
        }
    }
    atlas->dispose();
}

}  // namespace brinvale
