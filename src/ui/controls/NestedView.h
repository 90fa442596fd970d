#pragma once

#include <optional>

#include "ui/base/GroupUIControl.h"
#include "ui/base/IView.h"

namespace brinvale {

/// Shows another view of the same package inside the view that it belongs to, and is a view itself: its components are
/// those of the inner one. Place, looks and state go to the inner view's root, and to the next one after a change of
/// model.
class NestedView : public GroupUIControl, public IView {
public:
    using GroupUIControl::GroupUIControl;

    /// Nothing is shown for an empty name. A model that the package doesn't have is a UIError.
    const std::string& modelName() const { return _modelName; }
    void setModelName(const std::string& name);
    const std::string& state() const { return _state; }
    void setState(const std::string& state);

    // The inner view's answers; nothing without one.
    Ref<IBaseControl> root() const override { return _view ? _view->root() : nullptr; }
    Ref<UIStringMap> componentsMap() const override { return _view ? _view->componentsMap() : nullptr; }
    std::string currentState() const override { return _view ? _view->currentState() : ""; }
    /// As setState(), but the inner view hears of it even when nothing changes.
    void setCurrentState(const std::string& state) override;
    void changeStateToDefault() override;
    bool isCurrentState(const std::string& state) const override { return _view && _view->isCurrentState(state); }
    std::vector<std::string> currentStates() const override;
    std::vector<std::string> states() const override;
    void updateLocalizedProperty(const Ref<Object>& component, const std::string& property,
                                 const std::vector<Value>& values) override;

    double width() const override;
    double height() const override;
    bool visible() const override { return _visible; }
    void setVisible(bool visible) override;
    double alpha() const override { return _alpha; }
    void setAlpha(double alpha) override;
    const Value::List& filters() const override { return _filters; }
    void setFilters(const Value::List& filters) override;
    UIPoint localToGlobal(const UIPoint& local) const override;
    void setNativeX(double x) override;
    void setNativeY(double y) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    void dispose() override { GroupUIControl::dispose(); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    /// Builds the inner view anew.
    virtual void resetView();
    void onDispose() override;

private:
    void endView();
    void showView();
    void measure();
    void growRoot(const UIPoint& growth);

    std::string _modelName;
    std::string _state = "default";
    Ref<IView> _view;
    std::optional<double> _x, _y, _width, _height;
    UIPoint _growth;  // of the root, by an animation of this control
    bool _isGrowing = false;
    bool _visible = true;
    double _alpha = 1;
    Value::List _filters;
};

/// A nested view with a text: that of the inner view's "mainText".
class TextNestedView : public NestedView, public virtual IHaveText {
public:
    using NestedView::NestedView;

    const std::string& text() const override { return _text; }
    void setText(const std::string& text) override;
    const Ref<UITextFormat>& textFormat() const override { return _textFormat; }
    void setTextFormat(const Ref<UITextFormat>& format) override;
    int textColor() const override { return _textColor == NOT_GIVEN ? 0 : _textColor; }
    void setTextColor(int color) override;
    bool wordWrap() const override { return _wordWrap; }
    void setWordWrap(bool wrap) override;
    double maxMeasuredWidth() const override { return _maxMeasuredWidth; }
    void setMaxMeasuredWidth(double width) override;
    double textWidth() const override;
    double textHeight() const override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void resetView() override;

private:
    static constexpr int NOT_GIVEN = -1;

    /// None while there is no inner view, or one without a main text.
    Ref<IHaveText> mainText() const;

    std::string _text;
    Ref<UITextFormat> _textFormat;
    int _textColor = NOT_GIVEN;
    bool _wordWrap = false;
    double _maxMeasuredWidth = NOT_GIVEN;
};

}  // namespace brinvale
