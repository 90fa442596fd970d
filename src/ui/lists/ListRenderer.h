#pragma once

#include "ui/base/Position.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

/// One slot of a list: a view of the row's model at its place on the page, and the row's controller, which it leads
/// through its life. The row shows while the slot has an item and any part of it can be seen.
class ListRenderer : public Object {
public:
    static constexpr int EMPTY = -1;

    explicit ListRenderer(const Ref<NestedView>& view);

    const Ref<NestedView>& view() const { return _view; }
    const Ref<BaseListController>& controller() const { return _controller; }
    /// Of the item that the slot shows, or EMPTY.
    int index() const { return _index; }

    /// An item equal to the one shown changes nothing unless it is forced.
    void setIndex(int index, const Value& item, bool forceUpdate);
    /// One that comes to a slot on the screen is started when the slot is next shown.
    void setController(const Ref<BaseListController>& controller);
    void setModel(const std::string& model);
    void setSignal(const Ref<ListSignal>& signal);
    void setContext(const Value& context);

    void setPosition(const Ref<Position>& position);
    /// The slot at whose edge this one begins where its position doesn't say.
    void setPreviousRenderer(const Ref<ListRenderer>& previous) { _previous = previous; }
    void setViewportWidth(double width) { place(_viewportWidth, width); }
    void setViewportHeight(double height) { place(_viewportHeight, height); }
    /// How far the list has moved within its page.
    void setScrollOffset(int offset) { place(_scrollOffset, offset); }
    void setListProperties(double pageWidth, double pageHeight, const std::string& orientation);
    void calculatePosition();

    // The row's extent on its page.
    double viewX() const;
    double viewY() const;
    double viewRight() const { return viewX() + _view->width(); }
    double viewBottom() const { return viewY() + _view->height(); }

protected:
    void onDispose() override;

private:
    template <class T>
    void place(T& stored, T value) {
        if (stored == value) return;
        stored = value;
        calculatePosition();
    }
    void updateVisibility();
    void attachView();
    void passItem();
    void endController();
    static void end(BaseListController& controller);

    Ref<NestedView> _view;
    Ref<BaseListController> _controller;
    std::string _model;
    Ref<ListSignal> _signal;
    Value _context;

    Ref<Position> _position;
    Weak<ListRenderer> _previous;
    double _viewportWidth = 0, _viewportHeight = 0;
    double _pageWidth = 0, _pageHeight = 0;
    int _scrollOffset = 0;
    std::string _orientation = "horizontal";

    int _index = EMPTY;
    Value _item;
    bool _isInSight = false;
    bool _isVisible = false;  // in sight, and with an item
};

}  // namespace brinvale
