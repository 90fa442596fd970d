#pragma once

#include "ui/base/GroupUIControl.h"
#include "ui/base/UIHitZone.h"

namespace brinvale {

/// An area to press, with an icon and a text in its middle: side by side, or one above the other. Both are made when
/// they are first needed. Without a size of its own, a button is as large as the largest of its content and its skins.
class Button : public GroupUIControl,
               public virtual IHaveInteraction,
               public virtual IHaveIcon,
               public virtual IHaveText {
public:
    static constexpr const char* HORIZONTAL = "horizontal";
    static constexpr const char* VERTICAL = "vertical";

    using GroupUIControl::GroupUIControl;
    void init() override;

    // With a press animation, these three are told when it has been seen. Listen to what is returned now: it may be
    // another signal once the animations have changed.
    UISignal<>& onTriggered() override;
    UISignal<>& onMouseDown() override;
    UISignal<>& onMouseUp() override;
    UISignal<>& onMouseOver() override { return interaction().onMouseOver(); }
    UISignal<>& onMouseOut() override { return interaction().onMouseOut(); }
    UISignal<double>& onMouseWheel() override { return interaction().onMouseWheel(); }

    const std::string& text() const override;
    void setText(const std::string& text) override { labelControl()->setText(text); }
    const Ref<UITextFormat>& textFormat() const override;
    void setTextFormat(const Ref<UITextFormat>& format) override { labelControl()->setTextFormat(format); }
    int textColor() const override { return _label ? _label->textColor() : 0; }
    void setTextColor(int color) override { labelControl()->setTextColor(color); }
    bool wordWrap() const override { return _label && _label->wordWrap(); }
    void setWordWrap(bool wrap) override { labelControl()->setWordWrap(wrap); }
    double maxMeasuredWidth() const override;
    void setMaxMeasuredWidth(double width) override { labelControl()->setMaxMeasuredWidth(width); }
    double textWidth() const override { return _label ? _label->textWidth() : 0; }
    double textHeight() const override { return _label ? _label->textHeight() : 0; }

    const Ref<UITexture>& icon() const override;
    void setIcon(const Ref<UITexture>& icon) override { iconControl()->setSkin(icon); }

    /// The parts themselves. One that takes the place of another ends it; one that already hangs somewhere stays there.
    const Ref<Label>& labelControl();
    void setLabelControl(const Ref<Label>& label);
    const Ref<Image>& iconControl();
    void setIconControl(const Ref<Image>& icon);

    /// Whether the text stands before the icon.
    bool labelFirst() const { return _labelFirst; }
    void setLabelFirst(bool first);
    /// Between icon and text, and in the layout that the button may have been given.
    double gap() const { return _gap; }
    void setGap(double gap);
    /// Above 0, what a button with a width of its own keeps free on either side: the text has to do with the rest.
    double textMargin() const { return _textMargin; }
    void setTextMargin(double margin);
    /// HORIZONTAL puts icon and text in a row, anything else in a column.
    const std::string& orientation() const { return _orientation; }
    void setOrientation(const std::string& orientation);

    // A width from outside ends the measuring of the width, for good; so does a height.
    void setWidth(double width) override;
    void setHeight(double height) override;
    void setLayoutWidth(double width) override;
    void setLayoutHeight(double height) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;
    void setSkin(const Ref<UITexture>& skin) override;
    void setComplexSkin(const Ref<IBaseControl>& skin) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    bool isRow() const { return _orientation == HORIZONTAL; }
    void arrangeContent();
    void place(const Ref<IBaseControl>& part, bool first);
    void endPart(const Ref<IBaseControl>& part);
    void measure();
    void fitContent();
    void limitText();

    Ref<UIGroup> _content;
    Ref<Label> _label;
    Ref<Image> _icon;
    bool _labelFirst = false;
    double _gap = 0, _textMargin = 0;
    std::string _orientation = HORIZONTAL;
    UIPoint _contentSize;  // of icon and text together
    bool _isWidthGiven = false, _isHeightGiven = false;
};

}  // namespace brinvale
