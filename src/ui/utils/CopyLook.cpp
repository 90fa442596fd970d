#include "ui/utils/CopyLook.h"

namespace brinvale {

void copyLook(const IBaseControl& from, IBaseControl& to) {
    to.setAlpha(from.alpha());
    to.setEnabled(from.enabled());
    to.setFilters(from.filters());
    to.setLayoutData(from.layoutData());
    to.setScaleX(from.scaleX());
    to.setScaleY(from.scaleY());
    to.setTooltip(from.tooltip());
    to.setTooltipDelay(from.tooltipDelay());
    to.setTooltipOffset(from.tooltipOffset());
    to.setTooltipPosition(from.tooltipPosition());
    to.setVisible(from.visible());
}

}  // namespace brinvale
