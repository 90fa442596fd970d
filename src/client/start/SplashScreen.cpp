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

SplashScreen::SplashScreen(Stage& stage) : _stage(stage), _picture(make<BitmapSprite>()) {}

void SplashScreen::init() {
    constexpr std::string_view PICTURE = "texture/splashScreen.png";
    _picture->setSmooth(true);
    _stage.onResize().add(on<&SplashScreen::place>(this));
    // The start-up tells the player when the package is missing or broken.
    const auto goWithout = [](const Error& error) { log.info("There is no splash: {0}", {error.message()}); };
    try {
        const std::string_view package = OuterUI::DEFAULT_PRELOADER;
        platform()
            .images()
            .decode(ZipArchive(platform().files().application().readNow(package), package).content(PICTURE), PICTURE)
            .then(on(this, "decoded", [this](const Ref<Bitmap>& bitmap) { _picture->setBitmap(bitmap), place(); }))
            .failed(on(this, "failed", goWithout));
    } catch (const Error& error) {
        goWithout(error);
    }
}

void SplashScreen::show() { _stage.addChildAt(_picture, 0); }

void SplashScreen::hide() { _picture->removeFromParent(); }

bool SplashScreen::isShown() const { return _picture->parent() != nullptr; }

void SplashScreen::place() {
    const Rect picture = _picture->bounds();
    if (picture.isEmpty()) return;
    const double scale = std::max(_stage.width() / picture.width, _stage.height() / picture.height);
    _picture->setScaleX(scale);
    _picture->setScaleY(scale);
    _picture->setX(std::floor(std::trunc(_stage.width() - picture.width * scale) / 2));
    _picture->setY(std::floor(std::trunc(_stage.height() - picture.height * scale) / 2));
}

}  // namespace brinvale
