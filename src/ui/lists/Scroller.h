#pragma once

#include <algorithm>

#include "ui/base/GroupUIControl.h"
#include "ui/base/UIHitZone.h"
#include "ui/lists/ICanScroll.h"
#include "ui/lists/ScrollerDragging.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

/// A window onto content that is larger than itself. The player moves the content by dragging, with the wheel, or page
/// by page.
///
/// The scroll position is how far the content has moved along the axis; it always lies between 0 and the end. What is
/// shown follows it, but may lie beyond an edge while the content is pulled there, and between two pixels while it
/// glides: that is the wild scroll position.
class Scroller : public GroupUIControl, public virtual ICanHaveChildren, public virtual ICanScroll {
public:
    static constexpr const char* HORIZONTAL = "horizontal";
    static constexpr const char* VERTICAL = "vertical";
    static constexpr const char* PAGE = "page";
    static constexpr const char* FLUENT = "fluent";

    using GroupUIControl::GroupUIControl;
    void init() override;

    // The content

    Ref<IBaseControl> addChild(const Ref<IBaseControl>& child) override { return addChildAt(child, numChildren()); }
    Ref<IBaseControl> addChildAt(const Ref<IBaseControl>& child, int index) override;
    Ref<IBaseControl> removeChild(const Ref<IBaseControl>& child) override;
    Ref<IBaseControl> removeChildAt(int index) override;
    void removeChildren() override;
    Ref<IBaseControl> getChildAt(int index) const override { return _viewport->getChildAt(index); }
    int getChildIndex(const IBaseControl* child) const override { return _viewport->getChildIndex(child); }
    int numChildren() const override { return _viewport->numChildren(); }
    const Ref<UILayout>& layout() const override { return _viewport->layout(); }
    void setLayout(const Ref<UILayout>& layout) override { _viewport->setLayout(layout); }

    // Position

    int scrollPosition() const override { return _scrollPosition; }
    void setScrollPosition(int position) override;
    UISignal<>& onScrollPositionChanged() override { return _scrollPositionChanged; }
    double wildScrollPosition() const { return _wildScrollPosition; }
    void setWildScrollPosition(double position);
    /// The position at which the end of the content shows. One below 0 goes back to measuring it.
    int maxScrollPosition() const override { return _givenMax >= 0 ? _givenMax : _measuredMax; }
    void setMaxScrollPosition(int position) override;
    UISignal<>& onMaxScrollPositionChanged() override { return _maxScrollPositionChanged; }

    /// HORIZONTAL; anything else moves up and down.
    const std::string& orientation() const override { return _orientation; }
    void setOrientation(const std::string& orientation) override;
    UISignal<>& onOrientationChanged() override { return _orientationChanged; }
    bool isHorizontal() const { return _orientation == HORIZONTAL; }

    // Pages. Without a page size above 0 there is only page 0.

    /// PAGE or FLUENT, which decides what a drag and a turn of the wheel move by.
    const std::string& scrollMode() const override { return _scrollMode; }
    void setScrollMode(const std::string& mode) override;
    int pageWidth() const override { return _pageWidth; }
    void setPageWidth(int width) override { _pageWidth = NumberUtils::maxFastInt(width, -1); }
    int pageHeight() const override { return _pageHeight; }
    void setPageHeight(int height) override { _pageHeight = NumberUtils::maxFastInt(height, -1); }
    /// The last page is the one that shows the end, however little of it is new.
    int page() const override;
    void setPage(int page) override;
    int lastPage() const override;
    UISignal<>& onPageChanged() override { return _pageChanged; }
    /// The size of a page, and of what is seen, along the axis.
    double pageSize() const;
    double viewportSize() const;

    // Input

    bool mouseWheelEnabled() const override { return _mouseWheelEnabled; }
    void setMouseWheelEnabled(bool enabled) override;
    /// How far the wheel turns for one move; AUTOMATIC takes what suits the scroll mode.
    int mouseWheelSteps() const override {
        return _mouseWheelSteps == AUTOMATIC ? automaticWheelSteps() : _mouseWheelSteps;
    }
    void setMouseWheelSteps(int steps) override;
    static constexpr int AUTOMATIC = -1;
    /// How far the wheel moves fluent content.
    int scrollStep() const { return _scrollStep; }
    void setScrollStep(int step) { _scrollStep = step; }

    const Ref<ScrollerDragging>& dragControl() const { return _dragControl; }
    const Ref<DragValues>& dragValues() const { return _dragValues; }
    void setDragValues(const Ref<DragValues>& values) { _dragValues = values ? values : DragValues::getDefault(); }
    bool dragEnabled() const override { return _dragControl->enabled(); }
    void setDragEnabled(bool enabled) override;
    int dragTolerance() const override;
    void setDragTolerance(int distance) override { _dragControl->setDragTolerance(distance); }
    bool elastic() const { return _dragControl->elastic(); }
    void setElastic(bool elastic) { _dragControl->setElastic(elastic); }
    bool snapToPage() const { return _dragControl->snapToPage(); }
    void setSnapToPage(bool snap) { _dragControl->setSnapToPage(snap); }
    int snapPosition() const { return _dragControl->snapPosition(); }
    void setSnapPosition(int step) { _dragControl->setSnapPosition(step); }

    /// A press on the content, and the moment when it has come to rest. A bounce at an edge tells the end twice.
    UISignal<>& onScrollStarted() { return _scrollStarted; }
    UISignal<>& onScrollEnded() { return _scrollEnded; }

    const Ref<UITexture>& skin() const override;
    void setSkin(const Ref<UITexture>& skin) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

    /// The group that moves.
    const Ref<UIGroup>& viewport() const { return _viewport; }
    /// Follows the size of a child, or no longer.
    virtual void watchChild(IBaseControl& child);
    virtual void unwatchChild(IBaseControl& child);
    virtual void calculateMaxScrollPosition();
    /// Tells whether it is another one.
    bool keepMeasuredMax(int position);
    virtual int automaticWheelSteps() const;
    /// Applies a position that is within the limits, and the one that is shown for it. A new start counts as another
    /// page even where it doesn't move.
    void updateScroll(int position, double wildPosition, bool isNewStart = false);
    /// The position is another one.
    virtual void onScrolled([[maybe_unused]] bool toAnotherPage) {}
    /// Puts the content where the wild position says.
    virtual void placeContent() { moveViewport(_wildScrollPosition); }
    void moveViewport(double offset);

private:
    void measureContent();
    void onMouseWheel(double delta);
    void updateInvisibleSkin();

    Ref<UIGroup> _viewport;
    Ref<ScrollerDragging> _dragControl;
    Ref<DragValues> _dragValues;

    int _scrollPosition = 0;
    double _wildScrollPosition = 0;
    double _contentWidth = 0, _contentHeight = 0;
    int _measuredMax = 0;
    int _givenMax = AUTOMATIC;
    std::string _orientation = HORIZONTAL;
    std::string _scrollMode = FLUENT;
    int _pageWidth = 1, _pageHeight = 1;

    bool _mouseWheelEnabled = false;
    int _mouseWheelSteps = AUTOMATIC;
    int _wheelOffset = 0;  // turned since the last move
    int _scrollStep = 20;
    bool _hasInvisibleSkin = false;

    UISignal0 _scrollStarted, _scrollEnded, _scrollPositionChanged, _pageChanged, _orientationChanged,
        _maxScrollPositionChanged;
};

}  // namespace brinvale
