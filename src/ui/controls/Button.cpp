/*
 * Builds a button from its skins and a content group with an optional icon and label, and derives
 * its size from them. Changes to these parts lead to measure(), which caps the label's width, adds
 * up the parts and sets the measured size for each side that nobody has given. fitContent() then
 * sizes the group, in which a layout places the parts. init() has to run first, because the other
 * methods use the content group without a check.
 */
#include "ui/controls/Button.h"

#include <algorithm>

#include "ui/base/TextTable.h"
#include "ui/base/TweenData.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/layout/GroupLayouts.h"
#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

namespace {

/// A part's size before the button's scale, which the part shares.
UIPoint sizeOf(const Ref<IBaseControl>& part) {
    // The cast gives nullptr for a null part as well, so a missing part, or one that is no
    // UIControl, counts as 0 x 0. measure() relies on this when there is no complex skin.
    if (const auto* control = dynamic_cast<const UIControl*>(part.get()))
        return {control->getBound(UIControl::WIDTH), control->getBound(UIControl::HEIGHT)};
    return {};
}

}  // namespace

void Button::init() {
    GroupUIControl::init();
    setInteraction(framework().createInteraction(*container()));
    _content = framework().createGroup();
    const auto centred = make<UILayoutData>();
    // Offsets start as not set, so zero has to be stored for the group to be centred.
    centred->setHorizontal(0);
    centred->setVertical(0);
    _content->setLayoutData(centred);
    arrangeContent();
    container()->addChildAt(_content, childrenStartIndex());
}

void Button::onDispose() {
    interaction().dispose();  // whoever follows a press hears of its end
    GroupUIControl::onDispose();
}

// Signals

UISignal<>& Button::onTriggered() { return interaction().onTriggered(); }

UISignal<>& Button::onMouseDown() {
    UISignal<>& down = interaction().onMouseDown();
    // The choice is made at each call: a listener added while no tween is enabled stays with the
    // plain signal, even if one is enabled later.
    return tweenData() && tweenData()->enabled() ? tweenData()->getDownFinished(down) : down;
}

UISignal<>& Button::onMouseUp() {
    UISignal<>& up = interaction().onMouseUp();
    return tweenData() && tweenData()->enabled() ? tweenData()->getUpFinished(up) : up;
}

// Icon and text

const std::string& Button::text() const {
    // The getter returns a reference, so the empty answer must outlive the call. Unlike
    // labelControl(), reading the text creates no label.
    static const std::string none;
    return _label ? _label->text() : none;
}

const Ref<UITextFormat>& Button::textFormat() const {
    static const Ref<UITextFormat> none;
    return _label ? _label->textFormat() : none;
}

/// What it is before anybody sets it, only a label knows.
double Button::maxMeasuredWidth() const { return const_cast<Button*>(this)->labelControl()->maxMeasuredWidth(); }

const Ref<UITexture>& Button::icon() const {
    static const Ref<UITexture> none;
    return _icon ? _icon->skin() : none;
}

const Ref<Label>& Button::labelControl() {
    // Created on first use, and through the setter, so that it is also placed, listened to and
    // measured.
    if (!_label) setLabelControl(framework().createLabel());
    return _label;
}

void Button::setLabelControl(const Ref<Label>& label) {
    if (label == _label) return;
    // The member already holds the new label when the old one is disposed. The button owns its
    // parts: a replaced one can't be used again. Null just removes the label.
    endPart(std::exchange(_label, label));
    place(label, _labelFirst);
}

const Ref<Image>& Button::iconControl() {
    if (!_icon) setIconControl(framework().createImage());
    return _icon;
}

void Button::setIconControl(const Ref<Image>& icon) {
    if (icon == _icon) return;
    endPart(std::exchange(_icon, icon));
    place(icon, !_labelFirst);
}

void Button::place(const Ref<IBaseControl>& part, bool first) {
    // A part that already has a parent stays there: it isn't added to the content, and its
    // resizing doesn't measure the button.
    if (part && !part->parent()) {
        _content->addChildAt(part, first ? 0 : _content->numChildren());
        part->onResized().add(on<&Button::measure>(this));
    }
    // Needed for null too, since a part may just have been taken out.
    measure();
}

void Button::endPart(const Ref<IBaseControl>& part) {
    if (!part) return;
    _content->removeChild(part);
    part->dispose();
}

void Button::setLabelFirst(bool first) {
    if (first == _labelFirst) return;
    _labelFirst = first;
    // With fewer than two parts there is nothing to swap; place() looks at the flag when the other
    // one comes.
    if (_content->numChildren() < 2) return;
    const Ref<IBaseControl> leading = first ? Ref<IBaseControl>(_label) : Ref<IBaseControl>(_icon);
    // Moves the leading part only if it is in the group and not yet in front. No measuring
    // follows, as sums and maxima don't depend on the order.
    if (_content->getChildIndex(leading.get()) > 0) _content->addChildAt(_content->removeChild(leading), 0);
}

void Button::setGap(double gap) {
    if (gap == _gap) return;
    _gap = gap;
    // The button's own layout is optional, while the content group has had one since init().
    if (layout()) layout()->setGap(gap);
    _content->layout()->setGap(gap);
    measure();
}

void Button::setTextMargin(double margin) {
    _textMargin = margin;
    measure();
}

void Button::setOrientation(const std::string& orientation) {
    if (orientation == _orientation) return;
    _orientation = orientation;
    arrangeContent();
    measure();
}

/// The layout only places the parts: the button gives their group its size.
void Button::arrangeContent() {
    const Ref<UILayout> layout =
        isRow() ? Ref<UILayout>(make<HorizontalLayout>(framework())) : Ref<UILayout>(make<VerticalLayout>(framework()));
    layout->setMeasureTarget(false);
    layout->setHorizontalWeight(0.5);
    layout->setVerticalWeight(0.5);
    // Each change of orientation makes a new layout, whose gap starts at 0, so the button's has to
    // be handed over again.
    layout->setGap(_gap);
    _content->setLayout(layout);
}

// Size

void Button::limitText() {
    // A measured width comes from the label itself, so capping the label by it would go round in a
    // circle. Only a width from elsewhere sets a limit.
    if (_textMargin <= 0 || !_label || boundPriority(WIDTH) == PRIORITY_MEASURED) return;
    const double icon = isRow() && _icon && _icon->includeInLayout() ? sizeOf(_icon).x + _gap : 0;
    // In a row of width 200 with an icon of 40, a gap of 10 and a margin of 15 on both sides, 120
    // is left for the text. The floor of 1 keeps the limit positive in a narrow button.
    _label->setMaxMeasuredWidth(std::max(getBound(WIDTH) - icon - 2 * _textMargin, 1.0));
}

void Button::measure() {
    // Comes before the parts are read, as the limit can change the label's size.
    limitText();
    UIPoint size;
    int count = 0;
    for (int i = 0; i < _content->numChildren(); ++i) {
        const auto part = _content->getChildAt(i);
        if (!part->includeInLayout()) continue;
        const UIPoint own = sizeOf(part);
        // Only parts that take part in the layout count, so a hidden first part leaves no gap
        // behind.
        const double gap = count++ > 0 ? _gap : 0;
        // An icon of 20 x 20 and a label of 60 x 16 with a gap of 5 make 85 x 20 in a row and 60 x
        // 41 in a column.
        size = isRow() ? UIPoint{size.x + gap + own.x, std::max(size.y, own.y)}
                       : UIPoint{std::max(size.x, own.x), size.y + gap + own.y};
    }
    // Kept for fitContent(), which also runs without measuring when the native size changes.
    _contentSize = size;

    const UIPoint beneath = sizeOf(complexSkin());
    // The largest of content, skin and complex skin decides. Once a width has been given, content
    // changes no longer touch it; the height has its own flag.
    if (!_isWidthGiven) setMeasuredWidth(std::max({size.x, skin() ? skin()->width() : 0, beneath.x}));
    if (!_isHeightGiven) setMeasuredHeight(std::max({size.y, skin() ? skin()->height() : 0, beneath.y}));
    fitContent();
}

/// Icon and text have the whole button to place themselves in, and more where they need it.
void Button::fitContent() {
    // In a button of width 50, content of 80 gets a group of 80, which is centred and so sticks
    // out by 15 on both sides.
    _content->setLayoutWidth(std::max(container()->getBound(WIDTH), _contentSize.x));
    _content->setLayoutHeight(std::max(container()->getBound(HEIGHT), _contentSize.y));
}

// Without a size any more, the button goes back to the one that it measured last.

void Button::setWidth(double width) {
    _isWidthGiven = true;
    GroupUIControl::setWidth(width);
    // The priority falls back to measured when the given width has been taken away.
    if (boundPriority(WIDTH) == PRIORITY_MEASURED) setMeasuredWidth(getBound(WIDTH));
}

void Button::setHeight(double height) {
    _isHeightGiven = true;
    GroupUIControl::setHeight(height);
    if (boundPriority(HEIGHT) == PRIORITY_MEASURED) setMeasuredHeight(getBound(HEIGHT));
}

void Button::setLayoutWidth(double width) {
    _isWidthGiven = true;
    GroupUIControl::setLayoutWidth(width);
}

void Button::setLayoutHeight(double height) {
    _isHeightGiven = true;
    GroupUIControl::setLayoutHeight(height);
}

void Button::setNativeWidth(double width) {
    GroupUIControl::setNativeWidth(width);
    // The width limits the text, and the label's size feeds the content size, so this precedes
    // fitContent(). A new height has no such effect.
    limitText();
    fitContent();
}

void Button::setNativeHeight(double height) {
    GroupUIControl::setNativeHeight(height);
    fitContent();
}

void Button::setSkin(const Ref<UITexture>& skin) {
    GroupUIControl::setSkin(skin);
    measure();
}

void Button::setComplexSkin(const Ref<IBaseControl>& skin) {
    // Setting the same skin again must not add the listener a second time.
    if (skin == complexSkin()) return;
    // Otherwise the old skin would go on measuring a button that it no longer belongs to.
    if (complexSkin()) complexSkin()->onResized().remove(on<&Button::measure>(this));
    GroupUIControl::setComplexSkin(skin);
    if (skin) skin->onResized().add(on<&Button::measure>(this));
    measure();
}

const ClassTable& Button::classTable() {
    // Reading iconControl or labelControl through this table creates the part if it is missing, as
    // the getters do.
    static const ClassTable table =
        textTable<Button>("Button", GroupUIControl::classTable())
            .property("icon", "UITexture", &Button::icon, &Button::setIcon)
            .property("iconControl", "Image", &Button::iconControl, &Button::setIconControl)
            .property("labelControl", "Label", &Button::labelControl, &Button::setLabelControl)
            .property("labelFirst", "Bool", &Button::labelFirst, &Button::setLabelFirst)
            .property("gap", "Float", &Button::gap, &Button::setGap)
            .property("textMargin", "Float", &Button::textMargin, &Button::setTextMargin)
            .property("orientation", "String", &Button::orientation, &Button::setOrientation)
            .creatable(madeWithFactory<Button>);
    return table;
}

}  // namespace brinvale
