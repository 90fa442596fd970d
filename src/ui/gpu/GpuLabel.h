#pragma once

#include <optional>

#include "ui/base/Controls.h"
#include "ui/gpu/GpuUIControl.h"

namespace brinvale {

/// A text in a bitmap font of the package. Any filter asks for outlined letters; none is drawn.
/// A line that is too long for the label is set smaller, down to two thirds, before it is cut.
class GpuLabel : public GpuUIControl, public virtual Label {
public:
    explicit GpuLabel(GpuFramework& framework);
    Ref<Label> clone() override;

    const std::string& text() const override;
    /// The first link in it shows as its label.
    void setText(const std::string& text) override;
    const Ref<UITextFormat>& textFormat() const override { return _format; }
    void setTextFormat(const Ref<UITextFormat>& format) override;
    /// -1 for the format's own colour.
    int textColor() const override { return _textColor; }
    void setTextColor(int color) override;
    bool wordWrap() const override { return _wordWrap; }
    void setWordWrap(bool wrap) override;
    double maxMeasuredWidth() const override { return _maxMeasuredWidth; }
    void setMaxMeasuredWidth(double width) override;
    double textWidth() const override { return _letters ? _textWidth : 0; }
    double textHeight() const override { return _letters ? _textHeight : 0; }
    /// What draws the text; none without a format or a font for it.
    const Ref<FontSkin>& fontSkin() const { return _letters; }

    /// Gives the keys to the label, or takes them from it. A label without letters can't have them.
    void setFocus(bool focused);
    UISignal<>& onEnter() { return _enter; }

    void setWidth(double width) override;
    void setLayoutWidth(double width) override;
    void setNativeX(double x) override;
    void setNativeY(double y) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override;
    /// The control's colour is the text's.
    void setNativeColor(int color) override { setTextColor(color); }
    void setFilters(const Value::List& filters) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void updateFilter() override;
    void onScaleYUpdated() override;
    void onDispose() override;

private:
    bool hasFocus() const;
    void takeTyped();
    void applyFormat();
    void updateWrapping();
    void measure();
    void updateFontScale();
    void placeLetters();

    std::optional<std::string> _text;
    Ref<UITextFormat> _format;
    Ref<FontSkin> _letters;
    int _textColor = -1;
    bool _wordWrap = false;
    double _maxMeasuredWidth = 10000;
    double _fontScale = 1;
    double _fit = 1;             // by which a long line is smaller
    double _top = 0, _drop = 0;  // a smaller line stays in the middle of its place
    double _textWidth = 0, _textHeight = 0;
    double _rotation = 0;
    bool _hasFilters = false;  // an empty list asks for the outlined font, too
    UISignal0 _enter;
};

}  // namespace brinvale
