#pragma once

#include <cstdint>

#include "ui/base/GroupUIControl.h"

namespace brinvale {

/// A bar that fills up from its skin, the empty bar, to its fill skin.
class ProgressBar : public GroupUIControl, public virtual IHaveProgress {
public:
    static constexpr const char* HORIZONTAL = "horizontal";
    static constexpr const char* VERTICAL = "vertical";

    using GroupUIControl::GroupUIControl;
    void init() override;

    double min() const override { return _min; }
    void setMin(double min) override { change(_min, min); }
    /// A bar whose maximum isn't above its minimum is full.
    double max() const override { return _max; }
    void setMax(double max) override { change(_max, max); }
    /// Shown within the limits, but kept as it is.
    double value() const override { return _value; }
    void setValue(double value) override;
    /// Moves the fill to the value in that time; value() tells it at once, and onValueChanged() stays silent. Another
    /// value during the move prolongs it.
    void animateValue(double value, int ms);
    UISignal<>& onValueChanged() override { return _valueChanged; }

    /// HORIZONTAL, or anything else for a column.
    const std::string& orientation() const { return _orientation; }
    void setOrientation(const std::string& orientation) { change(_orientation, orientation); }
    /// Fills from the right, or from the bottom.
    bool reversed() const { return _reversed; }
    void setReversed(bool reversed) { change(_reversed, reversed); }

    const Ref<UITexture>& fillSkin() const { return _fillSkin; }
    void setFillSkin(const Ref<UITexture>& skin);
    /// None before the first fill skin.
    const Ref<Image>& fillSkinImage() const { return _fill; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    template <class T>
    void change(T& stored, const T& value) {
        if (stored == value) return;
        stored = value;
        showValue(_value);
    }
    void fit() { showValue(_value); }
    void showValue(double value);
    void onFrame();
    void endAnimation();
    bool isAnimating() const { return _endTime != _startTime; }

    double _min = 0, _max = 100, _value = 0;
    std::string _orientation = HORIZONTAL;
    bool _reversed = false;
    Ref<UITexture> _fillSkin;
    Ref<Image> _fill;
    UISignal0 _valueChanged;

    double _startValue = 0;
    std::int64_t _startTime = 0, _endTime = 0;
};

}  // namespace brinvale
