#pragma once

#include "client/ui/control/BaseController.h"

namespace brinvale {

class IWorldScreen;

/// The base of the controllers of the city and of the map. One is at work while its screen is the current one.
class BaseScreenControl : public BaseController {
public:
    enum class Kind { CITY, MAP };

    BaseScreenControl(Kind kind, IWorldScreen& screen) : _kind(kind), _screen(screen) {}
    /// Makes the screen known to the window manager, and itself to the run.
    void init() override;

    Kind kind() const { return _kind; }
    bool started() const { return _started; }
    virtual void start() { _started = true; }
    void stop() override;

protected:
    IWorldScreen& screen() const { return _screen; }
    virtual void screenStartUpdate(IWorldScreen& current);

    void onDispose() override;

private:
    Kind _kind;
    IWorldScreen& _screen;
    bool _started = false;
};

/// Keeps the two screen controllers of a run.
class GameContextControl : public Object {
public:
    void setValue(const Ref<BaseScreenControl>& control);

    /// nullptr before the screen is built.
    BaseScreenControl* city() const { return _city.get(); }
    BaseScreenControl* map() const { return _map.get(); }

    void stop();

protected:
    void onDispose() override;

private:
    Ref<BaseScreenControl> _city, _map;
};

}  // namespace brinvale
