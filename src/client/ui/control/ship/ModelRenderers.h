#pragma once

#include <cstdint>
#include <optional>

#include "client/service/touch/IScreenInteractionTarget.h"
#include "engine/Geometry.h"
#include "ui/controls/ModelRenderer.h"

// What stands behind the class "ModelRenderer" of views. Their data is a ShipModel.

namespace brinvale {

class AssetHandle;
class G3DSceneComponent;
class G3DSceneRotation;
class Image;
class ShipModel;
class Thumbnail;
class UIInteractionService;

/// The ship in 3D, for the player to turn, tilt and zoom. It is drawn over all windows: whoever shows it hides it while
/// another one lies on top.
class Brinvale3DModelRenderer : public ModelRenderer, public IScreenInteractionTarget {
public:
    static constexpr double SHIP_VIEW_WIDTH = 450, SHIP_VIEW_HEIGHT = 200;  ///< until it is given a size
    static constexpr double MIN_VERTICAL_ANGLE = -15, MAX_VERTICAL_ANGLE = 45;
    static constexpr double MIN_SCALE = 0.25, MAX_SCALE = 0.5;

    using ModelRenderer::ModelRenderer;
    void init() override;
    void setData(const Value& value) override;

    /// Where the ship stands, in shares of the control's width and height.
    void setOffset(double x, double y);
    /// None once the error screen has been shown.
    const Ref<G3DSceneComponent>& component() const { return _component; }
    /// On the stage, in UI units.
    Rect area() const;
    /// What shows of it: a control that is larger than its parent shows its ship larger, and no more.
    Rect visibleArea() const;

    void zoom(double scaleMul, double scaleAdd, double focusX, double focusY) override;
    void touchDown(double, double) override {}
    void touchUp(double, double) override {}
    void startDragging(double, double) override {}
    void drag(double, double) override {}
    void stopDragging(double, double) override {}

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    /// The anchor is where the pointer last changed its way, left or right.
    struct Drag {
        Point anchor, last;
        std::int64_t anchorTime;
        int direction;
    };

    void onScene();
    void dropScene();
    void fitShip();
    void update();
    bool isOnScreen() const;
    void destroyComponent();

    void onPress(double x, double y);
    void onMove(double x, double y, bool isDown);
    void onRelease();

    Ref<ShipModel> _ship;
    Ref<AssetHandle> _handle;
    Ref<G3DSceneComponent> _component;
    Ref<G3DSceneRotation> _rotation;
    Ref<UIInteractionService> _zoomInput;
    double _width = SHIP_VIEW_WIDTH, _height = SHIP_VIEW_HEIGHT;
    double _offsetX = 0, _offsetY = 0.5;
    double _shipScale = 1, _userScale = MAX_SCALE;
    bool _isPressed = false;
    std::optional<Drag> _drag;  // from the first move of a press
};

/// The ship's picture from the shop, for the display list.
class Brinvale2DModelRenderer : public ModelRenderer {
public:
    using ModelRenderer::ModelRenderer;
    /// The picture before stays until the next one is there.
    void setData(const Value& value) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void poll();

    Ref<Image> _loading;  // the thumbnail draws here, out of sight
    Ref<Thumbnail> _thumbnail;
};

}  // namespace brinvale
