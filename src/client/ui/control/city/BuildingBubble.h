#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"
#include "engine/Geometry.h"

namespace brinvale {

/// The base of the windows that hang over a building: they hear what it does, and go where it goes.
class BuildingBubble : public ViewController<BuildingWindowData> {
public:
    /// nullptr before its data, and once it has closed.
    BuildingModel* building() const { return _building.get(); }
    void stop() override;

protected:
    /// It has a building now.
    virtual void fill() = 0;
    /// And is about to let go of it.
    virtual void leave() {}
    virtual void onStateChanged() {}
    virtual void onSelectionChanged() {}
    virtual void onMoved();
    virtual Rect anchor() const;

    /// Calls now and then once a second, for as long as it has this building.
    void everySecond(const Callback<>& update);

private:
    void setData(const BuildingWindowData& data) final;
    void drop();

    Ref<BuildingModel> _building;
    Callback<> _update;
};

/// A trait that lets the letters of a label take turns in being small: "zZZ", "ZzZ", "ZZz".
class Snoring : public BaseViewController {
public:
    void init() override { bind("lblZZZ", _lblZZZ); }
    void start() override;
    void stop() override;

private:
    void breathe();

    Component<IHaveText> _lblZZZ;
    std::size_t _small = 0;
};

}  // namespace brinvale
