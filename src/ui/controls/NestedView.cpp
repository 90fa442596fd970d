/*
 * Builds an inner view from a model name and hangs its root into the container. What is set from
 * outside is kept in fields here as well as passed on, so that it outlives the inner view and
 * showView() can give it to the next one. Sizes go both ways: the root's size becomes the measured
 * size of this control, while a given size goes down to the root. The variant with a text does the
 * same for the label inside, on top of resetView().
 */
#include "ui/controls/NestedView.h"

#include "ui/base/TextTable.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UITextFormat.h"

namespace brinvale {

void NestedView::setModelName(const std::string& name) {
    if (name == _modelName) return;
    _modelName = name;
    resetView();
}

// The old view ends first, also when no new one follows. Subclasses that extend this call it
// before they touch the new components.
void NestedView::resetView() {
    endView();
    if (_modelName.empty()) {
        setMeasuredWidth(0);
        setMeasuredHeight(0);
        return;
    }
    _view = factory().generateView(_modelName);
    if (_view) showView();
}

void NestedView::endView() {
    if (!_view) return;
    _view->root()->onResized().remove(on<&NestedView::measure>(this));
    // _view is already empty while the old view is disposed of, so whatever calls back in that
    // time finds none. The growth belonged to the old root and starts again at 0.
    std::exchange(_view, nullptr)->dispose();
    _growth = {};
}

void NestedView::showView() {
    const auto root = _view->root();
    root->onResized().add(on<&NestedView::measure>(this));
    // The signal only tells of later changes, so the first size is fetched by hand.
    measure();
    // Unset until a native position has arrived; until then the root keeps its own.
    if (_x) root->setX(*_x);
    if (_y) root->setY(*_y);
    // A size that was only measured came from a root, and ends with it.
    if (_width && boundPriority(WIDTH) != PRIORITY_MEASURED) root->setWidth(*_width);
    if (_height && boundPriority(HEIGHT) != PRIORITY_MEASURED) root->setHeight(*_height);
    root->setVisible(_visible);
    if (!_filters.empty()) root->setFilters(_filters);
    root->setAlpha(_alpha);
    _view->setCurrentState(_state);
    container()->addChild(root);
}

void NestedView::measure() {
    // growRoot() changes width and height one after the other, and in between _growth doesn't
    // match the root yet.
    if (_isGrowing) return;
    // Takes the animation's share off again: a root that is 120 high with a growth of 20 measures
    // 100.
    setMeasuredHeight(root()->height() - _growth.y);
    setMeasuredWidth(root()->width() - _growth.x);
}

/// An animation makes the root larger for the time being. That isn't measured, or it would grow without end.
void NestedView::growRoot(const UIPoint& growth) {
    // Also ends the circle if a measured size comes back through setNativeWidth() or
    // setNativeHeight() with the same growth.
    if (growth.x == _growth.x && growth.y == _growth.y) return;
    _growth = growth;
    _isGrowing = true;
    root()->animationData()->setWidth(growth.x);
    root()->animationData()->setHeight(growth.y);
    _isGrowing = false;
    // Changes of the root's size during the growing were passed over, so it is measured afresh
    // once both directions are back at 0.
    if (growth.x == 0 && growth.y == 0) measure();
}

void NestedView::onDispose() {
    endView();
    GroupUIControl::onDispose();
}

// The inner view

void NestedView::setState(const std::string& state) {
    if (state == _state) return;
    _state = state;
    if (_view) _view->setCurrentState(state);
}

void NestedView::setCurrentState(const std::string& state) {
    _state = state;
    if (_view) _view->setCurrentState(state);
}

// Leaves _state alone: the next inner view starts in the state that was last set here.
void NestedView::changeStateToDefault() {
    if (_view) _view->changeStateToDefault();
}

std::vector<std::string> NestedView::currentStates() const {
    return _view ? _view->currentStates() : std::vector<std::string>();
}

std::vector<std::string> NestedView::states() const { return _view ? _view->states() : std::vector<std::string>(); }

void NestedView::updateLocalizedProperty(const Ref<Object>& component, const std::string& property,
                                         const std::vector<Value>& values) {
    if (_view) _view->updateLocalizedProperty(component, property, values);
}

// Place and looks: the root has them, and the container stays at the origin without a size.

double NestedView::width() const { return _width && _view ? root()->width() : GroupUIControl::width(); }
// Once a native height has arrived, the root answers, with the growth of an animation included;
// before that, or without an inner view, the base class does.
double NestedView::height() const { return _height && _view ? root()->height() : GroupUIControl::height(); }

void NestedView::setVisible(bool visible) {
    // Keeps tellVisibility() to real changes; it is called when the root has already followed.
    if (visible == _visible) return;
    _visible = visible;
    if (_view) root()->setVisible(visible);
    tellVisibility();
}

void NestedView::setAlpha(double alpha) {
    _alpha = alpha;
    if (_view) root()->setAlpha(alpha);
}

void NestedView::setFilters(const Value::List& filters) {
    _filters = filters;
    if (_view) root()->setFilters(filters);
}

UIPoint NestedView::localToGlobal(const UIPoint& local) const {
    return _view ? root()->localToGlobal(local) : GroupUIControl::localToGlobal(local);
}

void NestedView::setNativeX(double x) {
    _x = x;
    if (_view) root()->setX(x);
}

void NestedView::setNativeY(double y) {
    _y = y;
    if (_view) root()->setY(y);
}

void NestedView::setNativeWidth(double width) {
    _width = width;
    if (!_view) return;
    const bool isMeasured = boundPriority(WIDTH) == PRIORITY_MEASURED;
    // While the width is only measured, a different native width is taken as an animation's: with
    // a bound of 100 and a width of 120 the root grows by 20 and keeps its own 100 underneath.
    // With a width of higher standing the growth goes back to 0 and the root gets the width
    // itself. The other direction is passed on as it was.
    growRoot({isMeasured ? width - getBound(WIDTH) : 0, _growth.y});
    if (!isMeasured && root()->width() != width) root()->setWidth(width);
}

void NestedView::setNativeHeight(double height) {
    _height = height;
    if (!_view) return;
    const bool isMeasured = boundPriority(HEIGHT) == PRIORITY_MEASURED;
    growRoot({_growth.x, isMeasured ? height - getBound(HEIGHT) : 0});
    if (!isMeasured && root()->height() != height) root()->setHeight(height);
}

const ClassTable& NestedView::classTable() {
    static const ClassTable table =
        ClassTable::of<NestedView>("NestedView", GroupUIControl::classTable())
            .property("modelName", "String", &NestedView::modelName, &NestedView::setModelName)
            .property("state", "String", &NestedView::state, &NestedView::setState)
            .property("currentState", "String", &NestedView::currentState, &NestedView::setCurrentState)
            .creatable(madeWithFactory<NestedView>);
    return table;
}

// With a text

Ref<IHaveText> TextNestedView::mainText() const {
    // Looked up each time and not kept, because a change of model replaces the label.
    const auto components = componentsMap();
    return components ? components->itemFor<IHaveText>("mainText") : nullptr;
}

void TextNestedView::resetView() {
    NestedView::resetView();
    const auto label = mainText();
    if (!label) return;
    // Text and word wrap go over what the model has, even if they were never set here; format,
    // colour and greatest width only do so once they are given.
    label->setText(_text);
    if (_textFormat) label->setTextFormat(_textFormat);
    label->setWordWrap(_wordWrap);
    if (_textColor != NOT_GIVEN) label->setTextColor(_textColor);
    if (_maxMeasuredWidth != NOT_GIVEN) label->setMaxMeasuredWidth(_maxMeasuredWidth);
}

void TextNestedView::setText(const std::string& text) {
    if (text == _text) return;
    // Kept even without a label, for resetView() to hand to the next one.
    _text = text;
    if (const auto label = mainText()) label->setText(text);
}

void TextNestedView::setTextFormat(const Ref<UITextFormat>& format) {
    _textFormat = format;
    if (const auto label = mainText()) label->setTextFormat(format);
}

void TextNestedView::setTextColor(int color) {
    if (color == _textColor) return;
    _textColor = color;
    // NOT_GIVEN is stored but not passed on, so the label stays in the colour it has and only a
    // later one is left to its model.
    if (const auto label = mainText(); label && color != NOT_GIVEN) label->setTextColor(color);
}

void TextNestedView::setWordWrap(bool wrap) {
    _wordWrap = wrap;
    if (const auto label = mainText()) label->setWordWrap(wrap);
}

void TextNestedView::setMaxMeasuredWidth(double width) {
    _maxMeasuredWidth = width;
    if (const auto label = mainText()) label->setMaxMeasuredWidth(width);
}

double TextNestedView::textWidth() const {
    const auto label = mainText();
    return label ? label->textWidth() : 0;
}

double TextNestedView::textHeight() const {
    const auto label = mainText();
    return label ? label->textHeight() : 0;
}

const ClassTable& TextNestedView::classTable() {
    static const ClassTable table = textTable<TextNestedView>("TextNestedView", NestedView::classTable())
                                        .creatable(madeWithFactory<TextNestedView>);
    return table;
}

}  // namespace brinvale
