#pragma once

#include "base/Object.h"

namespace brinvale {

class BaseScreen;
class Tween;

/// How the city greets a new player: from far above, then closer. The first tap on something ends it early. Either end
/// is told by the shared dispatcher's startZoomFinished; disposing of it tells nobody.
class StartZoom : public Object {
public:
    explicit StartZoom(BaseScreen& screen) : _screen(screen) {}

    void start();
    void finish();

protected:
    void onDispose() override;

private:
    BaseScreen& _screen;  // its owner
    Ref<Tween> _descent;
};

}  // namespace brinvale
