#pragma once

#include "ui/base/GroupUIControl.h"

namespace brinvale {

class DisplayLabel;
class NativeTextLayer;

/// A text with formats and links inside it, on every back-end. Where the UI isn't drawn by the display list, the text
/// floats above it.
class RichLabel : public GroupUIControl, public virtual IHaveText {
public:
    explicit RichLabel(IUIFactory& factory) : GroupUIControl(factory) {}
    void init() override;

    const std::string& text() const override { return _text; }
    void setText(const std::string& text) override;
    /// Knows a, b, br, font, i, p and u. What was set last shows: this or the plain text.
    const std::string& htmlText() const { return _htmlText; }
    void setHtmlText(const std::string& html);
    const Ref<UITextFormat>& textFormat() const override;
    void setTextFormat(const Ref<UITextFormat>& format) override;
    int textColor() const override { return _textColor; }
    void setTextColor(int color) override;
    bool wordWrap() const override;
    void setWordWrap(bool wrap) override;
    double maxMeasuredWidth() const override;
    void setMaxMeasuredWidth(double width) override;
    double textWidth() const override;
    double textHeight() const override;
    /// What draws the text.
    const Ref<DisplayLabel>& label() const { return _label; }

    void setVisible(bool visible) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double degrees) override;
    void setAlpha(double alpha) override;
    /// The control's colour is the text's.
    void setColor(int color) override { setNativeColor(color); }
    void setNativeColor(int color) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void measure();

    Ref<NativeTextLayer> _layer;  ///< none where the label is one of the container's children
    Ref<DisplayLabel> _label;
    std::string _text, _htmlText;
    int _textColor = 0xFFFFFF;
};

}  // namespace brinvale
