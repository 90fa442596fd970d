/*
 * Copies the settings that controls have in common, and duplicates an image on top of that.
 */
#include "ui/utils/CopyLook.h"

#include "ui/base/UIFramework.h"

namespace brinvale {

void copyLook(const IBaseControl& from, IBaseControl& to) {
    to.setAlpha(from.alpha());
    to.setEnabled(from.enabled());
    // An empty list isn't passed on, so the other control keeps the filters it has.
    if (!from.filters().empty()) to.setFilters(from.filters());
    to.setLayoutData(from.layoutData());
    to.setScaleX(from.scaleX());
    to.setScaleY(from.scaleY());
    to.setTooltip(from.tooltip());
    to.setTooltipDelay(from.tooltipDelay());
    to.setTooltipOffset(from.tooltipOffset());
    to.setTooltipPosition(from.tooltipPosition());
    to.setVisible(from.visible());
}

Ref<Image> copyImage(const UIControl& image, const Ref<UITexture>& texture) {
    const auto copy = image.framework().createImage();
    copyLook(image, *copy);
    copy->setSkin(texture);
    // copyLook leaves width and height alone, so the size is taken from the source's bounds here.
    copy->setWidth(image.getBound(UIControl::WIDTH));
    copy->setHeight(image.getBound(UIControl::HEIGHT));
    return copy;
}

}  // namespace brinvale
