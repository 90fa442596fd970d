#pragma once

#include <string>

#include "base/OrderedMap.h"
#include "base/Signal.h"
#include "engine/Skin.h"
#include "skeleton/AnimationState.h"
#include "ui/base/IBaseControl.h"

namespace brinvale {

class UIPackage;

/// A skeleton made of a package's pictures. It shows only while an animation plays, and takes controls along with its
/// bones.
class GpuSpine : public Object {
public:
    /// Reads the skeleton of that name; a UIError names it when there is none, or a broken one.
    GpuSpine(const UIPackage& package, const std::string& name);
    void init() override;

    /// Plays on the track at once, whatever played there before. A UIError tells that there is no such animation.
    void setAnimation(int track, const std::string& animation, bool loops);
    bool isAnimating() const { return _isAnimating; }
    /// An animation has come to its end.
    UISignal0 onFinished;

    /// Keeps a control at a bone while an animation plays. What is bound to the bone already is let go.
    void addBinding(const std::string& bone, const Ref<IBaseControl>& control);
    /// Remembers where the bound controls belong when nothing plays.
    void setBindingPositions();

    void update(int milliseconds);
    /// Draws the skeleton with its origin on the point.
    void render(Batcher& batcher, const Point& origin, double scaleX, double scaleY);

protected:
    void onDispose() override;

private:
    struct Binding {
        Ref<IBaseControl> control;
        double x = 0, y = 0, scaleX = 1, scaleY = 1;  // at home
    };

    void complete();
    void updateBindings();
    void restoreBindingPositions();

    Skeleton _skeleton;
    AnimationState _state;
    OrderedMap<std::string, Binding> _bindings;  // by bone
    bool _isAnimating = false;
    Point _drawScale;  // nothing bound shows before the skeleton does
};

/// Lets an element show a skeleton; its origin is the element's centre.
class GpuSpineSkin : public Skin {
public:
    explicit GpuSpineSkin(Ref<GpuSpine> spine) : _spine(std::move(spine)) {}
    Ref<Skin> copy() const override { return make<GpuSpineSkin>(_spine); }
    void draw(Batcher& batcher, const Rect& area, const Tint& tint) override;

private:
    Ref<GpuSpine> _spine;
};

}  // namespace brinvale
