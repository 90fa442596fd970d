#pragma once

#include <vector>

#include "platform/Bitmap.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

class DisplayObject;
class Sprite;

/// Draws the UI with the display list, over everything that the engine draws. The screens before the game are shown
/// with it, and the texts that players write. Testers may choose it for the whole game.
class DisplayFramework : public UIFramework {
public:
    using UIFramework::UIFramework;
    void init() override;

    Ref<UIGroup> createGroup() override;
    Ref<Image> createImage() override;
    Ref<Label> createLabel() override;
    Ref<TextInput> createTextInput() override;
    Ref<UIHitZone> createInteraction(UIControl& target) override;
    /// Takes a bitmap and owns it from then on.
    Ref<UITexture> textureFrom(const Ref<Object>& data) override;
    Ref<UITexture> quadFrom(int color, double alpha = 1) override;
    Ref<UITexture> scale3From(const Ref<UITexture>& texture, int firstRegion, int secondRegion,
                              bool horizontal) override;
    Ref<UITexture> scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) override;
    Ref<UIPackageLoader> newPackageLoader() override;

    /// Takes a sprite, which is then scaled to the device, or the stage, which isn't: controls right on it are placed
    /// in its pixels.
    void setRoot(const Ref<Object>& root) override;
    const Ref<Sprite>& root() const { return _root; }
    bool isRoot(const IBaseControl& control) const override;
    void addChildAt(const Ref<IBaseControl>& child, int index) override;
    void removeChild(const Ref<IBaseControl>& child) override;
    void stopInteraction() override;
    Ref<UIGroup> initTooltipLayer() override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void fitRoot() override;
    void onDispose() override;

private:
    void showTooltipLayer();

    Ref<Sprite> _root;
    std::vector<Ref<Bitmap>> _quads;
};

/// Gives an object the filters of a control's list. What the display list doesn't know is passed over.
void applyFilters(DisplayObject& object, const Value::List& filters);

}  // namespace brinvale
