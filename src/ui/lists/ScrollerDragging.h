#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "ui/lists/DragValues.h"
#include "ui/tween/UITween.h"

namespace brinvale {

class Scroller;
class UIGroup;

/// Moves a scroller's content with the finger, lets it glide on when the finger has gone, and brings it back inside its
/// edges. The end and the duration of a glide are computed at the release, so they don't depend on the frame rate.
/// Speeds are in UI units a millisecond, positive when the finger moves right or down.
class ScrollerDragging : public Object {
public:
    explicit ScrollerDragging(Scroller& scroller);

    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    /// How far the finger moves along the axis before the content follows.
    double dragTolerance() const { return _dragTolerance; }
    void setDragTolerance(double distance) { _dragTolerance = distance; }
    /// Whether the content can be pulled beyond its edges.
    bool elastic() const { return _elastic; }
    void setElastic(bool elastic) { _elastic = elastic; }
    /// Milliseconds for the way back inside the edges, and to the next snap point after a tap.
    int bounceDuration() const { return _bounceDuration; }
    void setBounceDuration(int ms) { _bounceDuration = ms; }
    /// Comes to rest only where a page begins.
    bool snapToPage() const { return _snapToPage; }
    void setSnapToPage(bool snap) { _snapToPage = snap; }
    /// Comes to rest only at multiples of it; below 1 anywhere.
    int snapPosition() const { return _snapPosition; }
    void setSnapPosition(int step) { _snapPosition = step; }
    /// The size of the area in which a drag keeps the pointer from the content.
    void setWidth(double width);
    void setHeight(double height);

    /// Moves there, or to the next place where the content may rest. Without a duration it is there at once, and no end
    /// is told until the next press.
    void scrollTo(int position, int ms, UITween::Transition easing = UITween::defaultUITween);
    /// Ends a glide or any other animation; the content stays where it is.
    void stopInertia();

    /// Notes where the finger is; once a frame while it drags.
    void saveSpeed();
    /// The finger has gone.
    void stopDrag();
    double getInertiaStartSpeed() const;
    double getInertiaDuration(double startSpeed) const;
    /// The position at which a glide ends.
    double getInertiaDistance(double startSpeed) const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    struct Sample {
        double place;
        std::int64_t time;
    };

    void startDrag();
    void onMove(double x, double y, bool down);
    void onRelease(double x, double y, bool down);
    void follow(int step);
    void glide();
    void leavePointer();
    int snapStep() const;
    /// Tells whether the content was beyond an edge.
    bool bounceBack();
    bool dropAnimation();
    void onAnimationStopped();

    Scroller& _scroller;  // owns this object and disposes it
    Ref<UIGroup> _dragZone;
    bool _enabled = false;
    double _dragTolerance;
    bool _elastic = true;
    int _bounceDuration = 200;
    bool _snapToPage = false;
    int _snapPosition = 0;

    bool _dragging = false;
    std::optional<double> _lastPlace;  // of the finger, along the axis
    std::vector<Sample> _samples;
    Ref<UITween> _animation;
};

}  // namespace brinvale
