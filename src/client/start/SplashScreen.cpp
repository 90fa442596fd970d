/*
 * Shows a picture in the middle of the stage and stretches its outermost pixels over the space
 * around it. init() decodes it from the package, cut() makes nine parts of it, and place() lays
 * these out, again on each resize. The picture may come after show(), or not at all; until then
 * _parts is an empty sprite, which can be shown and hidden just the same.
 */
#include "client/start/SplashScreen.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "client/outer_ui/OuterUI.h"
#include "engine/display/BitmapSprite.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"
#include "platform/Zip.h"

namespace brinvale {

SplashScreen::SplashScreen(Stage& stage) : _stage(stage), _parts(make<Sprite>()) {}

void SplashScreen::init() {
    constexpr std::string_view PICTURE = "texture/splashScreen.png";
    _stage.onResize().add(on<&SplashScreen::place>(this));
    // The start-up tells the player when the package is missing or broken.
    const auto goWithout = [](const Error& error) { log.info("There is no splash: {0}", {error.message()}); };
    // Reading the package can throw right here, while a picture that can't be decoded is reported
    // later through failed(). Both end in goWithout().
    try {
        const std::string_view package = OuterUI::DEFAULT_PRELOADER;
        platform()
            .images()
            .decode(ZipArchive(platform().files().application().readNow(package), package).content(PICTURE), PICTURE)
            .then(on(this, "decoded", [this](const Ref<Bitmap>& bitmap) { cut(*bitmap); }))
            .failed(on(this, "failed", goWithout));
    } catch (const Error& error) {
        goWithout(error);
    }
}

// Index 0 puts it beneath everything else on the stage.
void SplashScreen::show() { _stage.addChildAt(_parts, 0); }

void SplashScreen::hide() { _parts->removeFromParent(); }

bool SplashScreen::isShown() const { return _parts->parent() != nullptr; }

void SplashScreen::cut(const Bitmap& picture) {
    const int width = picture.width(), height = picture.height();
    // Row by row, three parts each: one-pixel corners, one-pixel strips along the edges, and the
    // whole picture as the fifth. place() relies on this order.
    for (const auto& [top, rows] : {std::pair{0, 1}, {0, height}, {height - 1, 1}})
        for (const auto& [left, columns] : {std::pair{0, 1}, {0, width}, {width - 1, 1}}) {
            const auto part = make<BitmapSprite>(picture.region({left, top, columns, rows}));
            part->setSmooth(true);
            _parts->addChild(part);
        }
    // Resizes before this point found no parts to place.
    place();
}

void SplashScreen::place() {
    const auto& parts = _parts->children();
    if (parts.empty()) return;
    // The preloader shows it in the same place.
    constexpr double LEAST_WIDTH = 1440;
    const Rect picture = parts[parts.size() / 2]->bounds();
    const double stageWidth = _stage.width(), stageHeight = _stage.height();
    // The picture is never enlarged. One that is 1000 high gets min(0.8, 1.25) = 0.8 on a stage of
    // 1800 by 800, and min(0.8, 0.5) = 0.5 on one of 720 by 800.
    const double scale =
        stageHeight >= picture.height ? 1 : std::min(stageHeight / picture.height, stageWidth / LEAST_WIDTH);
    const double width = picture.width * scale, height = picture.height * scale;
    const double x = std::round((stageWidth - width) / 2), y = std::round((stageHeight - height) / 2);
    // Four borders make three columns. A picture 600 wide on a stage of 1000 gives 0, 200, 800 and
    // 1000. One 1400 wide gives -200, -200, 1200 and 1200: the outer columns shrink to nothing,
    // and the picture runs over both sides.
    const double columns[] = {std::min(x, 0.0), x, x + width, std::max(x + width, stageWidth)};
    const double rows[] = {std::min(y, 0.0), y, y + height, std::max(y + height, stageHeight)};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        // Part 5, for example, is column 2 of row 1: the strip at the right edge.
        const std::size_t column = i % 3, row = i / 3;
        const Rect part = parts[i]->bounds();
        parts[i]->setX(columns[column]);
        parts[i]->setY(rows[row]);
        // A strip one pixel wide that has to fill 200 gets a scale of 200.
        parts[i]->setScaleX((columns[column + 1] - columns[column]) / part.width);
        parts[i]->setScaleY((rows[row + 1] - rows[row]) / part.height);
    }
}

}  // namespace brinvale
