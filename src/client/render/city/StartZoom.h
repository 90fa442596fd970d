#pragma once

#include "base/Object.h"

namespace brinvale {

class BaseScreen;
class Camera;

/// How the city greets a new player: from far above, then closer. The first tap on something ends it early. Either end
/// is told by the shared dispatcher's startZoomFinished; disposing of it tells nobody.
class StartZoom : public Object {
public:
    StartZoom(BaseScreen& screen, Camera& camera) : _screen(screen), _camera(camera) {}

    void start();

protected:
    void onDispose() override;

private:
    void onStep();
    void finish();

    BaseScreen& _screen;  // its owner
    Camera& _camera;
};

}  // namespace brinvale
