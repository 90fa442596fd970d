#pragma once

#include "ui/controls/Button.h"

namespace brinvale {

/// A thumb that the player moves along a track, in whole steps from the minimum on. A tap on the track brings it there.
class Slider : public GroupUIControl, public virtual IHaveProgress {
public:
    static constexpr const char* HORIZONTAL = "horizontal";
    static constexpr const char* VERTICAL = "vertical";

    using GroupUIControl::GroupUIControl;
    void init() override;

    double min() const override { return _min; }
    void setMin(double min) override { change(_min, min, &Slider::updateThumbLength); }
    double max() const override { return _max; }
    void setMax(double max) override { change(_max, max, &Slider::updateThumbLength); }
    /// Kept within the limits of the moment.
    double value() const override { return _value; }
    void setValue(double value) override;
    UISignal<>& onValueChanged() override { return _valueChanged; }

    const std::string& orientation() const { return _orientation; }
    void setOrientation(const std::string& orientation);

    const Ref<UITexture>& thumb() const { return _thumb; }
    void setThumb(const Ref<UITexture>& texture);
    double thumbScale() const { return _thumbScale; }
    void setThumbScale(double scale) { change(_thumbScale, scale, &Slider::updateThumbSize); }
    /// Whether the thumb is as large as its texture. Otherwise it is as long as one step.
    bool fixedThumbSize() const { return _fixedThumbSize; }
    void setFixedThumbSize(bool fixed) { change(_fixedThumbSize, fixed, &Slider::updateThumbSize); }
    double minThumbSize() const { return _minThumbSize; }
    void setMinThumbSize(double size) { change(_minThumbSize, size, &Slider::updateThumbLength); }
    double maxThumbSize() const { return _maxThumbSize; }
    void setMaxThumbSize(double size) { change(_maxThumbSize, size, &Slider::updateThumbLength); }
    /// How far the thumb reaches beyond either end.
    double slideOffset() const { return _slideOffset; }
    void setSlideOffset(double offset) { change(_slideOffset, offset, &Slider::updateThumbPosition); }

    /// The track from the start to the thumb, and from there to the end.
    const Ref<UITexture>& minTrack() const { return _minTrack; }
    void setMinTrack(const Ref<UITexture>& texture) { setTrack(_minTrack, _minTrackImage, texture); }
    const Ref<UITexture>& maxTrack() const { return _maxTrack; }
    void setMaxTrack(const Ref<UITexture>& texture) { setTrack(_maxTrack, _maxTrackImage, texture); }

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    template <class T>
    void change(T& stored, T value, void (Slider::*update)()) {
        if (stored == value) return;
        stored = value;
        (this->*update)();
    }
    void setTrack(Ref<UITexture>& stored, Ref<Image>& image, const Ref<UITexture>& texture);
    void updateThumbSize();
    void updateThumbLength();
    void updateThumbThickness();
    void updateThumbPosition();
    void fitParts();

    // Along the track and across it, whichever way it runs.
    bool isHorizontal() const { return _orientation == HORIZONTAL; }
    double length() const { return isHorizontal() ? width() : height(); }
    double thickness() const { return isHorizontal() ? height() : width(); }
    void placeAlong(IBaseControl& part, double start) const;
    void placeAcross(IBaseControl& part, double start) const;
    void setLength(IBaseControl& part, double length) const;
    void setThickness(IBaseControl& part, double thickness) const;

    void startHold();
    void stopHold();
    void onSliderMouseDown();
    void onSliderMouseUp(double x, double y);
    void onMouseMove(double x, double y, bool down);

    double _min = 0, _max = 1, _value = 0;
    std::string _orientation = HORIZONTAL;
    Ref<Button> _thumbButton;
    Ref<UITexture> _thumb, _minTrack, _maxTrack;
    Ref<Image> _minTrackImage, _maxTrackImage;
    double _thumbScale = 1;
    bool _fixedThumbSize = false;
    double _minThumbSize = 1, _maxThumbSize = 999999999;
    double _slideOffset = 0;
    UISignal0 _valueChanged;
};

}  // namespace brinvale
