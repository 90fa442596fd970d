/*
 * Carries a group's skin, clipping, blocking and children over to its GUI element. The setters let
 * the base class go first, because updateSkinSize() reads skin() and clipContent() back. A new
 * skin or a change of clipping ends there, where the native size becomes a scale for the picture
 * and a preferred size for the element.
 */
#include "ui/gpu/GpuGroup.h"

#include "ui/base/IUIFactory.h"
#include "ui/gpu/GpuTextures.h"

namespace brinvale {

void GpuGroup::setSkin(const Ref<UITexture>& skin) {
    if (skin == this->skin()) return;
    UIGroup::setSkin(skin);
    element()->setSkin(skinOf(skin));
    updateFilter();
    updateSkinSize();
}

void GpuGroup::setClipContent(bool clip) {
    UIGroup::setClipContent(clip);
    element()->setMasked(clip);
    updateSkinSize();
}

void GpuGroup::setBlocking(bool blocking) {
    UIGroup::setBlocking(blocking);
    // An interaction needs the mouse too, so ending the blocking leaves it enabled while there is
    // one.
    element()->setMouseEnabled(blocking || hasInteraction());
}

void GpuGroup::addChildNative(IBaseControl& child, int index) {
    if (const auto part = std::dynamic_pointer_cast<GuiElement>(child.nativePart()))
        element()->addChildAt(part, static_cast<std::size_t>(index));
}

void GpuGroup::removeChildNative(IBaseControl& child, int) {
    if (const auto part = std::dynamic_pointer_cast<GuiElement>(child.nativePart())) element()->removeChild(*part);
}

void GpuGroup::updateSkinSize() {
    const auto picture = std::dynamic_pointer_cast<TextureSkin>(element()->skin());
    if (!picture) {
        // Without a picture only a clipping group sizes its element.
        if (!clipContent()) return;
        element()->setPreferredWidth(nativeWidth());
        element()->setPreferredHeight(nativeHeight());
        return;
    }
    // The pointer finds the group over the untrimmed picture.
    if (nativeWidth() > 0) {
        const PictureFit fit(nativeWidth(), skin()->width(), picture->usesPivot());
        picture->setScaleX(fit.scale);
        element()->setPreferredWidth(fit.preferred);
        // Comes after the preferred width, as it fills what the element still lacks: 100 wanted
        // and 90 reached give 10.
        element()->setExtraHitWidth(nativeWidth() - element()->width());
    }
    if (nativeHeight() > 0) {
        const PictureFit fit(nativeHeight(), skin()->height(), picture->usesPivot());
        picture->setScaleY(fit.scale);
        element()->setPreferredHeight(fit.preferred);
        element()->setExtraHitHeight(nativeHeight() - element()->height());
    }
}

const ClassTable& GpuGroup::classTable() {
    static const ClassTable table =
        ClassTable::of<GpuGroup>("Group", UIGroup::classTable()).creatable(madeWithFramework<GpuGroup, GpuFramework>);
    return table;
}

}  // namespace brinvale
