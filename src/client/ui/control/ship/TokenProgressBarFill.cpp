#include "client/ui/control/ship/TokenProgressBarFill.h"

#include <utility>

#include "base/Numbers.h"
#include "client/ui/StarsFil.h"
#include "ui/base/Controls.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/controls/MultiTextureImage.h"

namespace brinvale {

TokenProgressBarFill::TokenProgressBarFill(Group& group, int count) {
    constexpr double GAP = 2;
    // A row of stars has the right children already: as many as are needed, and the rest hidden.
    fillWithMultiTexture(group, 1, GAP, count, false);
    for (int i = 0; i < count; ++i) {
        const auto segment = std::dynamic_pointer_cast<MultiTextureImage>(group.getChildAt(i));
        const auto place = make<UILayoutData>();
        place->setPercent(false);
        place->setVertical(0);
        place->setLeft(roundHalfUp(i * (segment->width() + GAP)));
        segment->setLayoutData(place);
        _segments.push_back(segment);
    }
    // A segment that pulses grows to the right, over those that follow.
    for (const auto& segment : _segments) group.addChildAt(group.removeChild(segment), 0);
}

void TokenProgressBarFill::update(int current, int max, bool showNext) {
    StarsFil segments(_segments);
    segments.fill(current, REACHED);
    if (std::exchange(_current, current).value_or(current) != current) segments.flashLastStar();
    const int next = showNext ? 1 : 0;
    segments.fill(next, NEXT).fill(max - current - next, POSSIBLE).fillRest(BACKGROUND);
}

}  // namespace brinvale
