#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "base/Value.h"
#include "ui/base/UIValues.h"

namespace brinvale {

class BaseDescriptor;
class UIFramework;
class UIPackage;
class UITexture;

/// Reads the resource tags of descriptions:
///
///     @Texture('icon/coin')                              a picture of the package
///     @Quad(0x66000000)                                  one colour; also @red, @green and @blue
///     @Scale3Texture('panel/bar',20,20,'horizontal')     stretches in the middle
///     @Scale9Texture('panel/board',32,32,32,32)          stretches in the middle of both directions
///     @TextFormat('Quicksand',40,0x47474b,true,center)   how a text looks
///
/// Whoever names the same picture shares one texture; every text format is an object of its own. A tag that can't be
/// read is a UIError.
class UIResourceFactory : public Object {
public:
    UIResourceFactory(UIFramework& framework, Ref<UIPackage> package);

    /// What the tag stands for, with or without its "@".
    Value getResource(std::string_view tag);
    /// The description behind a tag that gives a new object each time.
    std::shared_ptr<const BaseDescriptor> getResourceDescriptor(std::string_view tag);
    /// Whether the tag, without its "@", gives the same texture to all.
    static bool isSharedWithoutPrefix(std::string_view tag);
    static bool isShared(std::string_view tag) { return isSharedWithoutPrefix(tag.substr(1)); }

    bool validTexture(std::string_view name) const;
    Ref<UITexture> getSharedTexture(const std::string& name);
    /// Opaque unless the colour has an opacity in front: 0xRRGGBB or 0xAARRGGBB.
    Ref<UITexture> getSharedQuad(const std::string& color);
    /// The sizes of the parts that keep theirs, in pixels.
    Ref<UITexture> getSharedScale3(const std::string& name, int first, int second, bool horizontal);
    Ref<UITexture> getSharedScale9(const std::string& name, const UIRectangle& slice);

    /// Lets go of all textures that were made here.
    void clearCache();

protected:
    void onDispose() override;

private:
    /// The texture of that key; made at the first request.
    template <class Make>
    Ref<UITexture> makeOnce(const std::string& key, const std::string& debugId, Make make);

    Ref<UIFramework> _framework;
    Ref<UIPackage> _package;
    OrderedMap<std::string, Value> _shared;  // by tag
    OrderedMap<std::string, std::shared_ptr<const BaseDescriptor>> _descriptors;
    OrderedMap<std::string, Ref<UITexture>> _made;  // quads and slices, by what they show
};

}  // namespace brinvale
