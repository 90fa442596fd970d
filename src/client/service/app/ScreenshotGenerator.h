#pragma once

#include "base/Callback.h"

namespace brinvale {

class Bitmap;

/// Takes a blurred picture of the whole window, as a background for what lies over it.
class ScreenshotGenerator {
public:
    /// The picture comes with the next frame. Outside a run that is drawn, nobody is called.
    static void take(const Callback<const Ref<Bitmap>&>& callback);
};

}  // namespace brinvale
