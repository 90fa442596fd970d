/*
 * Sets the icon's size from its texture's size times a factor: the two over-scales when the
 * pointer comes in, 1 when it leaves. Both signals of the interaction lead to resizeIcon().
 */
#include "ui/controls/ScaleOverButton.h"

namespace brinvale {

void ScaleOverButton::init() {
    Button::init();
    interaction().onMouseOver().add(on<&ScaleOverButton::grow>(this));
    interaction().onMouseOut().add(on<&ScaleOverButton::shrink>(this));
}

void ScaleOverButton::resizeIcon(double scaleX, double scaleY) {
    const Ref<UITexture> picture = icon();
    if (!picture) return;
    // Starts from the texture's size and not from the present one, so repeated calls don't add up:
    // 40 wide at 1.15 is 46 each time.
    iconControl()->setWidth(picture->width() * scaleX);
    iconControl()->setHeight(picture->height() * scaleY);
}

void ScaleOverButton::setIconOverScaleX(double scale) {
    if (scale == _iconOverScaleX) return;
    _iconOverScaleX = scale;
    // A pointer that is already over the button sends no new signal, so the new scale is applied
    // here.
    if (interaction().mouseOver()) grow();
}

void ScaleOverButton::setIconOverScaleY(double scale) {
    if (scale == _iconOverScaleY) return;
    _iconOverScaleY = scale;
    if (interaction().mouseOver()) grow();
}

const ClassTable& ScaleOverButton::classTable() {
    static const ClassTable table =
        ClassTable::of<ScaleOverButton>("ScaleOverButton", Button::classTable())
            .property("iconOverScaleX", "Float", &ScaleOverButton::iconOverScaleX, &ScaleOverButton::setIconOverScaleX)
            .property("iconOverScaleY", "Float", &ScaleOverButton::iconOverScaleY, &ScaleOverButton::setIconOverScaleY)
            .creatable(madeWithFactory<ScaleOverButton>);
    return table;
}

}  // namespace brinvale
