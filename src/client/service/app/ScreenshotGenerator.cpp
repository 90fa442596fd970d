/*
 * Captures what the engine draws, blurs it and passes it to a callback as an opaque bitmap. take()
 * checks what it needs and then leaves the work to the next frame of SynchronizedTime, where
 * screenshotOf() captures and blurs. Where the window is empty, the stage too big or the engine
 * not initialized, the callback gets a single black pixel instead.
 */
#include "client/service/app/ScreenshotGenerator.h"

#include <cstring>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "engine/Engine.h"
#include "engine/display/DisplayFilter.h"
#include "engine/display/Raster.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

// The product has to stay below this: 4096 x 4095 = 16,773,120 passes, 4096 x 4096 = 16,777,216
// doesn't.
constexpr std::int64_t TOO_MANY_PIXELS = 16'777'215;
constexpr int LONGEST_SCREENSHOT_SIDE = 8192;

Ref<Bitmap> blackDot() { return make<Bitmap>(1, 1, 0xFF000000); }

/// The picture is opaque, and every channel is treated alike: their order doesn't matter.
void blurScreenshot(Bitmap& picture) {
    Raster raster(picture.width(), picture.height());
    const std::size_t rowBytes = static_cast<std::size_t>(picture.width()) * 4;
    for (int y = 0; y < picture.height(); ++y) std::memcpy(raster.row(y), picture.data() + y * rowBytes, rowBytes);

    const auto filter = make<BlurFilter>();
    filter->blurX = filter->blurY = 3;
    filter->quality = 3;
    filter->apply(raster, 1);

    for (int y = 0; y < picture.height(); ++y) std::memcpy(picture.data() + y * rowBytes, raster.row(y), rowBytes);
    // Every fourth byte is the alpha; setting it to 255 keeps the picture opaque whatever the
    // filter has left there.
    for (std::size_t alpha = 3; alpha < picture.pixels().rgba.size(); alpha += 4) picture.data()[alpha] = 255;
}

Ref<Bitmap> screenshotOf(Engine& engine) {
    const int width = engine.context().width(), height = engine.context().height();
    // Widened before the multiplication, which could overflow an int.
    if (std::int64_t{width} * height >= TOO_MANY_PIXELS || std::max(width, height) > LONGEST_SCREENSHOT_SIDE) {
        log.warn("getScreenshot: stage too big {0}, {1}", {width, height});
        return blackDot();
    }
    if (!engine.isInitialized()) return blackDot();
    const Ref<Bitmap> picture = engine.capture();
    blurScreenshot(*picture);
    return picture;
}

}  // namespace

void ScreenshotGenerator::take(const Callback<const Ref<Bitmap>&>& callback) {
    Window* window = platform().window();
    auto* engine = context().find<Engine>();
    auto* clock = context().find<SynchronizedTime>();
    if (!window) return log.warn("No stage for screen shot.");
    if (!engine) return log.warn("No gpu for screen shot.");
    if (!clock) return log.warn("No synchronizedTime for screen shot.");

    window->setFullScreen(false);
    // This answer comes inside the call, not with the next frame.
    if (window->width() == 0 || window->height() == 0) return callback(blackDot());
    clock->nextFrame(on(engine, "screenshot", [engine, callback] { callback(screenshotOf(*engine)); }));
}

}  // namespace brinvale
