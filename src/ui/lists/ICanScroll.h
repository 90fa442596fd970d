/*
 * The contract between scrolling controls and code that drives them without knowing the concrete
 * class. Position, its maximum, orientation and page each have a signal for followers; mode, page
 * sizes, wheel and drag settings have none.
 */
#pragma once

#include "ui/base/IBaseControl.h"

namespace brinvale {

/// A control whose content moves along one axis, in UI units or page by page. What each member does is told in
/// Scroller.
class ICanScroll : public virtual IBaseControl {
public:
    virtual int scrollPosition() const = 0;
    virtual void setScrollPosition(int position) = 0;
    virtual UISignal<>& onScrollPositionChanged() = 0;
    // The setter may be refused: ListControl computes the maximum from its items and throws a
    // UIError when somebody sets it.
    virtual int maxScrollPosition() const = 0;
    virtual void setMaxScrollPosition(int position) = 0;
    virtual UISignal<>& onMaxScrollPositionChanged() = 0;
    virtual const std::string& orientation() const = 0;
    virtual void setOrientation(const std::string& orientation) = 0;
    virtual UISignal<>& onOrientationChanged() = 0;

    virtual const std::string& scrollMode() const = 0;
    virtual void setScrollMode(const std::string& mode) = 0;
    virtual int pageWidth() const = 0;
    virtual void setPageWidth(int width) = 0;
    virtual int pageHeight() const = 0;
    virtual void setPageHeight(int height) = 0;
    virtual int page() const = 0;
    virtual void setPage(int page) = 0;
    // Zero-based like page(), and without a setter. In ListControl it follows from the number of
    // items and is 0 for an empty list.
    virtual int lastPage() const = 0;
    virtual UISignal<>& onPageChanged() = 0;

    virtual bool mouseWheelEnabled() const = 0;
    virtual void setMouseWheelEnabled(bool enabled) = 0;
    virtual int mouseWheelSteps() const = 0;
    virtual void setMouseWheelSteps(int steps) = 0;
    virtual bool dragEnabled() const = 0;
    virtual void setDragEnabled(bool enabled) = 0;
    virtual int dragTolerance() const = 0;
    virtual void setDragTolerance(int distance) = 0;
};

}  // namespace brinvale
