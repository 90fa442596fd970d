#pragma once

#include <optional>

#include "client/render/actor/Sails.h"
#include "engine/Geometry.h"
#include "engine/NodeComponent.h"

namespace brinvale {

class G3DSceneComponent;
class Scene3D;

/// Moves a model a step, each time it is drawn.
class G3DFrameTransform : public Object {
public:
    Ref<G3DSceneComponent> target() const { return _target.lock(); }
    /// Leaves the one before, and makes a first step.
    virtual void setTarget(const Ref<G3DSceneComponent>& target);
    virtual void update() {}

private:
    Weak<G3DSceneComponent> _target;
};

/// Draws a ship over the windows, under full sail and with all its upgrades, as the city's camera would see it.
class G3DSceneComponent : public NodeComponent {
public:
    /// The city may draw the same scene.
    void setScene(Ref<Scene3D> scene);
    const Ref<Scene3D>& scene() const { return _scene; }

    void render(const Camera& camera, Batcher& batcher) override;

    double scale = 1;
    double rotationX = 0, rotationY = 0, rotationZ = 0;  ///< degrees
    double posX = 0, posY = 0;
    bool visible = true;
    std::optional<Rect> renderMask;  ///< stage pixels

private:
    friend G3DFrameTransform;

    Ref<Scene3D> _scene;
    std::optional<Sails> _sails;
    Ref<G3DFrameTransform> _frameUpdate;
};

/// Turns a model about its upright axis: slowly by itself, or fast after a flick and then ever slower.
class G3DSceneRotation : public G3DFrameTransform {
public:
    static constexpr int MAX_TIME = 60;  ///< frames over which a spin eases out
    // Degrees, and degrees a frame.
    static constexpr double START_ANGLE_Z = -60;
    static constexpr double START_ROTATION_Z = -0.15;
    static constexpr double MIN_ROTATION_Z = 0.1;

    /// Begins anew, but keeps the tilt.
    void setTarget(const Ref<G3DSceneComponent>& target) override;
    void update() override;

    // Of the target; 0 without one.
    double rotationX() const { return target() ? target()->rotationX : 0; }
    void setRotationX(double degrees);
    double rotationZ() const { return target() ? target()->rotationZ : 0; }
    void setRotationZ(double degrees);

    /// In UI units a millisecond, below 0 to the left. A model that spins already goes on as it does.
    void startSpin(double startSpeed);
    /// Stops a model that was set going, and sets one going that wasn't.
    void clicked();
    void stop();

private:
    enum class MuseumRotationState { STOPPED, SPIN, INERTIA };

    void startInertia();

    MuseumRotationState _state = MuseumRotationState::STOPPED;
    double _step = 0;
    double _startSpeed = 0;
    int _frame = 0;
    int _orientation = 1;
};

}  // namespace brinvale
