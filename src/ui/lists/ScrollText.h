#pragma once

#include "ui/lists/Scroller.h"

namespace brinvale {

/// A text that scrolls up and down when it is higher than the control.
class ScrollText : public Scroller, public virtual Label {
public:
    using Scroller::Scroller;
    void init() override;

    const Ref<Label>& label() const { return _label; }
    const std::string& text() const override { return _label->text(); }
    void setText(const std::string& text) override;
    const Ref<UITextFormat>& textFormat() const override { return _label->textFormat(); }
    void setTextFormat(const Ref<UITextFormat>& format) override;
    bool wordWrap() const override { return _label->wordWrap(); }
    void setWordWrap(bool wrap) override;
    int textColor() const override { return _label->textColor(); }
    void setTextColor(int color) override { _label->setTextColor(color); }
    double maxMeasuredWidth() const override { return _label->maxMeasuredWidth(); }
    void setMaxMeasuredWidth(double width) override { _label->setMaxMeasuredWidth(width); }
    double textWidth() const override { return _label->textWidth(); }
    double textHeight() const override { return _label->textHeight(); }
    /// Scrolled as far as this one, too.
    Ref<Label> clone() override;

    /// Refused: the text alone tells where its end is.
    void setMaxScrollPosition(int position) override;
    void setWidth(double width) override;
    void setLayoutWidth(double width) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setNativeRotation(double rotation) override { _label->setRotation(rotation); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void watchChild(IBaseControl&) override {}
    void unwatchChild(IBaseControl&) override {}
    void calculateMaxScrollPosition() override {}

private:
    void updateViewport();

    Ref<Label> _label;
    bool _isWidthGiven = false;  // once and for all; until then the label is as wide as its text
};

}  // namespace brinvale
