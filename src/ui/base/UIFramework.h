#pragma once

#include <string>
#include <vector>

#include "base/ClassTable.h"
#include "ui/base/Controls.h"
#include "ui/base/UIStage.h"

namespace brinvale {

class UIControl;
class UIGroup;
class UIHitZone;
class UIPackageConfig;
class UIPackageLoader;

/// What draws the UI. Controls, layouts and views are written against this class; each back-end derives from it and
/// makes its own kind of controls and textures.
///
/// All that it tells controls is in UI units: device pixels divided by the device scale, which fits the height of the
/// package's design into the stage.
class UIFramework : public Object {
public:
    explicit UIFramework(Ref<UIStage> stage) : _stage(std::move(stage)) {}
    void init() override;

    // What a back-end brings.
    virtual Ref<UIGroup> createGroup() = 0;
    virtual Ref<Image> createImage() = 0;
    virtual Ref<Label> createLabel() = 0;
    virtual Ref<TextInput> createTextInput() = 0;
    /// The pointer input of a control.
    virtual Ref<UIHitZone> createInteraction(UIControl& target) = 0;
    /// A texture of a decoded bitmap, or of what another texture draws (its source).
    virtual Ref<UITexture> textureFrom(const Ref<Object>& data) = 0;
    /// A texture of one colour, 0xRRGGBB.
    virtual Ref<UITexture> quadFrom(int color, double alpha = 1) = 0;
    virtual Ref<UITexture> scale3From(const Ref<UITexture>& texture, int firstRegion, int secondRegion,
                                      bool horizontal) = 0;
    virtual Ref<UITexture> scale9From(const Ref<UITexture>& texture, const UIRectangle& slice) = 0;
    /// The native object under which the UI is shown.
    virtual void setRoot(const Ref<Object>& root) = 0;
    virtual bool isRoot(const IBaseControl& control) const = 0;
    /// Shows a control right under the root; an index beyond the end puts it on top.
    virtual void addChildAt(const Ref<IBaseControl>& child, int index) = 0;
    virtual void removeChild(const Ref<IBaseControl>& child) = 0;
    /// Makes the whole UI deaf to the pointer.
    virtual void stopInteraction() {}

    /// The classes that view descriptions may name. Back-ends and the game put their own behind a name.
    using ClassMap = OrderedMap<std::string, const ClassTable*>;
    ClassMap& classMap() { return _classMap; }
    /// The class that takes the place of those that descriptions name and nobody knows; none unless it is set.
    const std::string& defaultReplacementClass() const { return _defaultReplacementClass; }
    void setDefaultReplacementClass(const std::string& name) { _defaultReplacementClass = name; }

    /// What reads a UI package into this kind of textures.
    virtual Ref<UIPackageLoader> newPackageLoader();

    Ref<UIGroup> createLayer() { return createGroup(); }
    /// Makes the group that tooltips are shown in; once.
    virtual Ref<UIGroup> initTooltipLayer();
    const Ref<UIGroup>& tooltipLayer() const { return _tooltipLayer; }

    /// Called once a frame, before drawing, in the order in which they came.
    void addFrameListener(const Callback<>& listener);
    void removeFrameListener(const Callback<>& listener) { _frame.remove(listener); }

    /// Anything the pointer does, anywhere: x, y, and whether the button is down.
    UISignal<double, double, bool>& onMouseDown() { return _mouseDown; }
    UISignal<double, double, bool>& onMouseMove() { return _mouseMove; }
    UISignal<double, double, bool>& onMouseUp() { return _mouseUp; }
    /// Every release, with x and y.
    UISignal<double, double>& onMouseClick() { return _mouseClick; }

    /// Zones that hear the wheel through the framework, because their native part doesn't tell them.
    void addWheelListener(UIHitZone& zone);
    void removeWheelListener(UIHitZone& zone);

    UIStage& stage() const { return *_stage; }
    /// In whole device pixels.
    double stageWidth() const;
    double stageHeight() const;

    /// Device pixels for one UI unit.
    double deviceScale() const { return _explicitScale == AUTOMATIC ? _computedScale : _explicitScale; }
    /// AUTOMATIC goes back to the computed scale.
    void setDeviceScale(double scale);
    static constexpr double AUTOMATIC = -1;
    double maxDeviceScale() const { return _maxDeviceScale; }
    void setMaxDeviceScale(double scale);
    const Ref<UIPackageConfig>& packageConfig() const { return _packageConfig; }
    void setPackageConfig(const Ref<UIPackageConfig>& config);

    /// Whether the view shows something at the point. Coordinates refer to the view's parent.
    bool hitTest(const IBaseControl& view, double deviceX, double deviceY) const;
    bool hitTestScaled(const IBaseControl& view, double x, double y) const;

    /// Whether the game is in the foreground.
    bool isActive() const { return _isActive; }
    void setActive(bool active) { _isActive = active; }
    bool upEqualsOut() const { return _stage->hasTouchScreen(); }
    bool tweenDataEnabled() const { return _tweenDataEnabled; }
    void setTweenDataEnabled(bool enabled) { _tweenDataEnabled = enabled; }
    bool spineAnimationsEnabled() const { return _spineAnimationsEnabled; }
    void setSpineAnimationsEnabled(bool enabled) { _spineAnimationsEnabled = enabled; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    /// The stage's size or the device scale may have changed.
    virtual void fitRoot() {}
    /// Back-ends let go of their own things first.
    void onDispose() override;

private:
    void calculateDeviceScale();
    void onFrame() { _frame.dispatch(); }
    void onPressed(double x, double y, bool down);
    void onMoved(double x, double y, bool down);
    void onReleased(double x, double y, bool down);
    void onWheeled(double x, double y, double delta);
    void onActivate();
    void onDeactivate() { _isActive = false; }
    void watchStageSize();

    Ref<UIStage> _stage;
    ClassMap _classMap;
    std::string _defaultReplacementClass;
    Ref<UIGroup> _tooltipLayer;
    std::vector<Weak<UIHitZone>> _wheelZones;

    UISignal0 _frame;
    UISignal3<double, double, bool> _mouseDown, _mouseMove, _mouseUp;
    UISignal2<double, double> _mouseClick;

    Ref<UIPackageConfig> _packageConfig;
    double _designHeight = 650;
    double _maxDeviceScale = 999999999;
    double _computedScale = 1;
    double _explicitScale = AUTOMATIC;

    int _framesToWatch = 0;  // some devices tell a wrong size right after they wake up
    double _lastStageWidth = 0, _lastStageHeight = 0;
    bool _isActive = true;
    bool _tweenDataEnabled = true;
    bool _spineAnimationsEnabled = true;
};

}  // namespace brinvale
