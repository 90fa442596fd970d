#pragma once

#include "ui/lists/ListControl.h"
#include "ui/lists/Slider.h"

namespace brinvale {

/// Shows and moves the position of a scroller, or its page. Hidden while there is nothing to scroll.
class ScrollerSlider : public Slider {
public:
    using Slider::Slider;
    void init() override;

    Ref<Scroller> controlScroller() const { return _scroller.lock(); }
    void setControlScroller(const Ref<Scroller>& scroller);
    /// Moves the scroller, too.
    void setValue(double value) override;
    void setVisible(bool visible) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;
    void updateRange();

private:
    void showPosition();
    void updateOrientation();
    void updateVisible();

    Weak<Scroller> _scroller;
    bool _isWanted = true;  // what setVisible() was told
};

/// Belongs to a list, and follows its items as well.
class ListSlider : public ScrollerSlider {
public:
    using ScrollerSlider::ScrollerSlider;

    Ref<ListControl> controlList() const { return _list.lock(); }
    /// The items that are followed are those that the list has now.
    void setControlList(const Ref<ListControl>& list);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void onItemsChanged() { updateRange(); }
    void leaveItems();

    Weak<ListControl> _list;
    Weak<ListProvider> _items;
};

}  // namespace brinvale
