#pragma once

#include "base/Object.h"

namespace brinvale {

class Bitmap;
class Sprite;
class Stage;

/// The picture that lies beneath all else on the stage until a run has built its screens. Its edges are plain sky and
/// sea, and go on to those of the stage.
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
    void cut(const Bitmap& picture);
    void place();

    Stage& _stage;
    Ref<Sprite> _parts;  // the picture with its edges around it, row by row
};

}  // namespace brinvale
