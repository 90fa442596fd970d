#pragma once

#include <optional>

#include "engine/display/TextField.h"
#include "ui/base/Controls.h"
#include "ui/display/DisplayUIControl.h"

namespace brinvale {

/// A text in any font and script. Links in it open outside the game when they are clicked.
class DisplayLabel : public DisplayUIControl, public virtual Label {
public:
    static constexpr double MAX_WIDTH = 2000;

    explicit DisplayLabel(DisplayFramework& framework) : DisplayLabel(framework, make<TextField>()) {}
    void init() override;
    Ref<Label> clone() override;

    const std::string& text() const override;
    void setText(const std::string& text) override;
    /// Marked-up text, as TextField knows it. A format that is set later goes over its own.
    void setHtmlText(const std::string& html);
    const Ref<UITextFormat>& textFormat() const override { return _format; }
    /// None leaves the text as it looks.
    void setTextFormat(const Ref<UITextFormat>& format) override;
    int textColor() const override { return _textColor.value_or(_field->textColor()); }
    void setTextColor(int color) override;
    bool wordWrap() const override { return _field->wordWrap(); }
    void setWordWrap(bool wrap) override;
    double maxMeasuredWidth() const override { return _maxMeasuredWidth; }
    void setMaxMeasuredWidth(double width) override;
    double textWidth() const override { return _field->textWidth(); }
    double textHeight() const override { return _field->textHeight(); }
    const Ref<TextField>& textField() const { return _field; }

    void setWidth(double width) override;
    void setLayoutWidth(double width) override;
    void setNativeWidth(double width) override { _field->setWidth(width); }
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override { _field->setRotation(degrees); }
    /// The control's colour is the text's.
    void setNativeColor(int color) override { setTextColor(color); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    DisplayLabel(DisplayFramework& framework, const Ref<TextField>& field) : DisplayLabel(framework, field, field) {}
    /// For a field that is a part of something larger.
    DisplayLabel(DisplayFramework& framework, Ref<TextField> field, Ref<DisplayObject> object)
        : DisplayUIControl(framework, std::move(object)), _field(std::move(field)) {}

    void onScaleYUpdated() override;
    /// The text's scale: a stretched label has a wider box, but no wider letters.
    double fontScale() const { return upScaleY()->value * scaleY(); }
    void copyText(Label& copy) const;

private:
    void measure();

    Ref<TextField> _field;
    std::optional<std::string> _text;
    Ref<UITextFormat> _format;
    std::optional<int> _textColor;
    double _maxMeasuredWidth = MAX_WIDTH;
    bool _hasLinks = false;
};

}  // namespace brinvale
