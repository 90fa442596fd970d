#pragma once

#include <memory>

#include "base/OrderedMap.h"
#include "engine/GuiComponent.h"
#include "engine/TextureManager.h"
#include "ui/base/UIFramework.h"
#include "ui/gpu/GpuFonts.h"

namespace brinvale {

class Camera;
class FontSkin;

/// Draws the UI with the engine: every control is an element of one interface, texts are drawn with the bitmap fonts of
/// the UI package, and one camera shows it all.
class GpuFramework : public UIFramework {
public:
    /// Without a camera of its own it shares one with the other frameworks.
    explicit GpuFramework(Ref<UIStage> stage, const Ref<Camera>& camera = nullptr);
    void init() override;

    Ref<UIGroup> createGroup() override;
    Ref<Image> createImage() override;
    Ref<Label> createLabel() override;
    Ref<TextInput> createTextInput() override;
    Ref<UIHitZone> createInteraction(UIControl& target) override;
    Ref<UITexture> textureFrom(const Ref<Object>& data) override;
    Ref<UITexture> quadFrom(int color, double alpha = 1) override;
    Ref<UITexture> scale3From(const Ref<UITexture>& texture, int firstRegion, int secondRegion,
                              bool horizontal) override;
    Ref<UITexture> scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) override;
    Ref<UIPackageLoader> newPackageLoader() override;

    /// Takes the engine's GUI component; its node has to belong to the scene to be seen.
    void setRoot(const Ref<Object>& root) override;
    const Ref<GuiComponent>& gui() const { return _gui; }
    bool isRoot(const IBaseControl& control) const override;
    void addChildAt(const Ref<IBaseControl>& child, int index) override;
    void removeChild(const Ref<IBaseControl>& child) override;
    void stopInteraction() override;
    Ref<UIGroup> initTooltipLayer() override;
    const Ref<Camera>& camera() const;

    /// Shows a picture of the screen beneath everything else, one at a time. The caller keeps the bitmap.
    void showBlur(const Bitmap& picture);
    /// Fits it to the stage after that has changed.
    void updateBlur();
    void clearBlur();
    bool hasBlur() const { return _blur != nullptr; }

    /// Whether the numbered atlases are drawn in the order of their numbers.
    bool forceAtlasOrder() const { return _forceAtlasOrder; }
    void setForceAtlasOrder(bool force);

    /// Whether texts are written in native fields over the engine's picture; otherwise the engine's own letters are
    /// written, without selecting, pasting and passwords. Inputs that are there already stay as they are.
    bool useDisplayTextInput() const { return _useDisplayTextInput; }
    void setUseDisplayTextInput(bool use) { _useDisplayTextInput = use; }

    GpuFonts& fonts() { return _fonts; }
    /// Dresses an element for a text of that format and colour. None, and no skin, when there is no format or no font.
    Ref<FontSkin> applyFontSkin(GuiElement& element, const Ref<UITextFormat>& format, bool outlined, int color) const;

    // What the package loader brings.

    TextureManager& textures() const;
    TextureFilter defaultFilteringType() const { return _defaultFilteringType; }
    void setDefaultFilteringType(TextureFilter filtering) { _defaultFilteringType = filtering; }
    /// Letters in a texture, described by a BMFont file. The offset is their picture's place in the texture.
    void addBitmapFont(const std::string& name, const Ref<Texture>& texture, std::string_view font, int offsetX = 0,
                       int offsetY = 0);
    /// Both are kept until the framework ends.
    void registerAtlas(const Ref<Texture>& atlas, const Ref<Bitmap>& bitmap);
    /// What quads of one colour are drawn with.
    void setSingleWhitePixel(const Ref<Texture>& texture) { _whitePixel = texture; }
    /// Atlases by their numbers. One that is there already stays.
    void setOrderedTextures(const OrderedMap<int, Ref<Texture>>& atlases);
    /// Whether bitmaps go as soon as their textures exist.
    bool disposeLoadedBitmaps() const { return _disposeLoadedBitmaps; }
    void setDisposeLoadedBitmaps(bool dispose) { _disposeLoadedBitmaps = dispose; }
    /// Whether textures are made only while the game is in the foreground.
    bool mustBeActive() const { return _mustBeActive; }
    void setMustBeActive(bool must) { _mustBeActive = must; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void fitRoot() override;
    void onDispose() override;

private:
    struct CameraHolder;
    struct Atlas {
        Ref<Texture> texture;
        Ref<Bitmap> bitmap;
    };

    void applyAtlasOrder();

    std::shared_ptr<CameraHolder> _camera;
    Ref<GuiComponent> _gui;
    GpuFonts _fonts;
    std::vector<Atlas> _atlases;
    OrderedMap<int, Ref<Texture>> _orderedTextures;
    Ref<Texture> _whitePixel;
    Ref<GuiElement> _blur;
    Ref<Texture> _blurTexture;
    TextureFilter _defaultFilteringType = TextureFilter::LINEAR;
    bool _forceAtlasOrder = true;
    bool _useDisplayTextInput = true;
    bool _disposeLoadedBitmaps = false;
    bool _mustBeActive = false;
};

}  // namespace brinvale
