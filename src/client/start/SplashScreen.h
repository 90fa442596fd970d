#pragma once

#include "base/Object.h"

namespace brinvale {

class Bitmap;
class BitmapSprite;
class Stage;

/// The picture that covers the stage, beneath all else on it, until a run has built its screens.
class SplashScreen : public Object {
public:
    explicit SplashScreen(Stage& stage);
    /// The picture is that of the screens before the game; it appears as soon as it is decoded.
    void init() override;

    void show();
    void hide();
    bool isShown() const;

protected:
    void onDispose() override { hide(); }

private:
    void place();

    Stage& _stage;
    Ref<BitmapSprite> _picture;
};

}  // namespace brinvale
