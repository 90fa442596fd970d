/*
 * Fits skins to what a control asks for, in filters and in size.
 */
#include "ui/gpu/GpuUIControl.h"

#include "ui/base/UITrace.h"

namespace brinvale {

void applyFilter(const Ref<Skin>& skin, const Value::List& filters) {
    if (!skin) return;
    Ref<Filter> filter;
    for (const Value& item : filters)
        if (!filter) filter = item.asObject<Filter>();
    // A list without a known filter passes null here, which takes the former filter away.
    if (auto* picture = dynamic_cast<TextureSkin*>(skin.get()))
        picture->setFilter(filter);
    else if (filter)
        uiTrace.warn("WARNING FILTER NOT POSSIBLE ON SKIN");
}

PictureFit::PictureFit(double length, double picture, bool usesPivot) {
    // Picture 100: length 120 gives preferred 120 at scale 1, length 50 gives scale 0.5.
    if (length >= picture && !usesPivot)
        preferred = length;
    else if (picture > 0)
        scale = length / picture;
}

}  // namespace brinvale
