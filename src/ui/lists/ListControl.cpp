/*
 * Shows the items of a ListProvider in a pool of rows that get other items as the list scrolls.
 * updateData() asks firstIndex() which item comes first, binds the items to the slots, and has
 * placeContent() shift the viewport by what remains of the position. The page size is measured on
 * the rows of the first page, and calculateMaxScrollPosition() derives the end from it and the
 * number of items. After a change of layout the order is fixed: make rows, place them, measure
 * them, then fill them.
 */
#include "ui/lists/ListControl.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

void ListControl::init() {
    Scroller::init();
    // The qualified calls go past this class's overrides, which would compute the end, make rows
    // and fill them during init().
    Scroller::setPageWidth(0);
    Scroller::setPageHeight(0);
    Scroller::setScrollMode(PAGE);
}

// The list ends its current provider and removes all listeners from the control signal, even if
// others use them too. Members are emptied before what they held is disposed, so a call back into
// the list finds nothing half gone.
void ListControl::onDispose() {
    _dataProviderChanged.removeAll();
    if (const auto signal = std::exchange(_controlSignal, nullptr)) signal->removeAll();
    if (const auto provider = std::exchange(_dataProvider, nullptr)) provider->dispose();
    for (const auto& renderer : std::exchange(_rendererPool, {})) renderer->dispose();
    _rendererContext = {};  // it may be the list itself, or its window
    Scroller::onDispose();
}

// Rows may do anything when they hear something, even give the list other rows.
template <class Change>
void ListControl::eachRenderer(const Change& change) {
    // The size is read anew on each turn and the row is held by a reference of its own, so a
    // callback may replace the pool without ending the row it runs in.
    for (std::size_t i = 0; i < _rendererPool.size(); ++i) change(*Ref<ListRenderer>(_rendererPool[i]));
}

// Items

void ListControl::setDataProvider(const Ref<ListProvider>& provider) {
    updateProviderPage(provider);
    // Setting the same provider again makes updateProviderPage() return at once, but this forced
    // update still refreshes the rows.
    updateData(true);
}

void ListControl::updateProviderPage(const Ref<ListProvider>& provider, int page) {
    if (provider == _dataProvider) return;
    // A provider that is replaced is only unsubscribed, not disposed, so it can serve again
    // elsewhere.
    if (_dataProvider) _dataProvider->dataProviderUpdate().remove(on<&ListControl::onItemsChanged>(this));
    _dataProvider = provider;
    if (provider) provider->dataProviderUpdate().add(on<&ListControl::onItemsChanged>(this));

    // Must come before the clamp below, which needs the end that belongs to the new provider.
    calculateMaxScrollPosition();
    if (page < 0) {
        updateData();
    } else {
        // A glide still running would carry the list away from the requested page.
        dragControl()->stopInertia();
        // Page 3 with pages of 200 would be 600; if the end is 500, the list goes to 500.
        const int position = std::clamp(toInt32(page * pageSize()), 0, maxScrollPosition());
        updateScroll(position, position, true);
    }
    _dataProviderChanged.dispatch();
}

// Binds one item, or with ALL the whole pool. The pool may hold more rows than are needed at the
// moment, and the surplus ones are set to EMPTY instead of being removed.
void ListControl::updateData(bool force, int index) {
    if (index != ListProvider::ALL) {
        // With item 5 first, a change of item 7 concerns slot 2. Items out of view give a slot
        // outside the range and bind nothing.
        const int slot = index - firstIndex();
        if (slot >= 0 && slot < std::min<int>(neededRenderers(), std::ssize(_rendererPool)))
            bindSlot(slot, index, force);
        return calculateMaxScrollPosition();  // the item may have come to the end
    }
    // A row may scroll the list when it gets its item, so the first index is asked for again each time.
    for (int slot = 0; slot < std::ssize(_rendererPool); ++slot)
        bindSlot(slot, slot < neededRenderers() ? firstIndex() + slot : ListRenderer::EMPTY, force);
    calculateMaxScrollPosition();
    placeContent();
}

// Indexes outside the provider give an empty row, as happens on a last page that isn't full. The
// local reference keeps the row alive if setIndex() leads to a new pool.
void ListControl::bindSlot(int slot, int index, bool force) {
    const auto renderer = _rendererPool[slot];
    if (_dataProvider && index >= 0 && index < _dataProvider->length())
        renderer->setIndex(index, _dataProvider->getItemAt(index), force);
    else
        renderer->setIndex(ListRenderer::EMPTY, {}, force);
}

// Usually the first item of a page: with 4 items on pages of 200, position 450 is on page 2 and
// gives 8. At a cropped end the list stops between pages, so the position is counted in rows:
// there 450 gives 9.
int ListControl::firstIndex() const {
    const double size = pageSize();
    if (size <= 0) return 0;
    if (isAtCroppedEnd(scrollPosition())) return toInt32(std::floor(scrollPosition() * itemsPerPage() / size));
    return toInt32(std::floor(scrollPosition() / size)) * itemsPerPage();
}

void ListControl::scrollToItem(int index, int ms, const std::string& align) {
    index = NumberUtils::maxFastInt(index, 0);
    // The integer division picks the page first. With 3 items on pages of 300, item 7 is on page
    // 2, at 600.
    double target = index / itemsPerPage() * pageSize();
    if (doubleRenderers()) {
        const double pitch = pageSize() / itemsPerPage();
        // Double renderers can stop at single items: item 7 adds one pitch of 100 and lands at
        // 700. In a viewport of 300, RIGHT takes off 200 so that the item ends at the far edge,
        // and CENTER takes off 100.
        target += index % itemsPerPage() * roundHalfUp(pitch);
        if (align == RIGHT) target += std::floor(pitch - viewportSize());
        if (align == CENTER) target += std::floor((pitch - viewportSize()) / 2);
    }
    dragControl()->scrollTo(std::min(toInt32(target), maxScrollPosition()), ms);
}

// Rows

void ListControl::updateNeededRenderers() {
    while (std::ssize(_rendererPool) < neededRenderers()) createRenderer();
}

void ListControl::createRenderer() {
    const int slot = static_cast<int>(_rendererPool.size());
    const auto renderer = make<ListRenderer>(make<NestedView>(factory()));
    // The rows of the following page are laid out as those of the first.
    if (slot % itemsPerPage() != 0) renderer->setPreviousRenderer(_rendererPool.back());
    // The slot number was taken before this, so it is the row's index in the pool, and the view
    // below gets the same index in the viewport.
    _rendererPool.push_back(renderer);
    renderer->setViewportWidth(width());
    renderer->setViewportHeight(height());
    renderer->setListProperties(pageWidth(), pageHeight(), orientation());
    renderer->setModel(_modelRenderer);
    renderer->setSignal(_controlSignal);
    renderer->setContext(_rendererContext);
    renderer->setPosition(positionOf(slot));
    // The controller comes after model, signal, context and position, so it joins a row that
    // already has them.
    if (_controlClass) renderer->setController(_controlClass());
    viewport()->addChildAt(renderer->view(), slot);
}

// Slots of the second page reuse the positions of the first through an offset copy: with 4
// positions, slot 5 takes number 1. The lookup needs itemsPerPage() to be no larger than the
// number of positions.
Ref<Position> ListControl::positionOf(int slot) const {
    const auto position =
        _rendererPositions.empty() ? Position::getDefault() : _rendererPositions[slot % itemsPerPage()];
    return slot < itemsPerPage() ? position : position->cloneOffset();
}

void ListControl::setRendererPositions(const std::vector<Ref<Position>>& positions) {
    // Checked before anything is stored, so after the error the former positions still hold.
    if (std::ranges::find(positions, nullptr) != positions.end()) throw UIError("Rows of a list need positions");
    _givenPositions = positions;
    updatePositions();
}

void ListControl::setFitPage(bool fit) {
    _fitPage = fit;
    updatePositions();
}

void ListControl::updatePositions() {
    // Starts from the full given set each time, so positions dropped in a narrow list return when
    // it grows wider. With fitPage and a width of 300, a last position at x 300 is dropped; the
    // first one stays however narrow the list is.
    auto positions = _givenPositions;
    while (_fitPage && positions.size() > 1 && positions.back()->x() >= width()) positions.pop_back();
    if (positions == _rendererPositions) return;
    // Rows that were made without a place have no size of their own any more.
    if (_rendererPositions.empty())
        for (const auto& renderer : std::exchange(_rendererPool, {})) renderer->dispose();
    // Has to be stored before rows are made, because createRenderer() asks positionOf() for their
    // place.
    _rendererPositions = positions;
    updateNeededRenderers();
    for (int slot = 0; slot < std::min<int>(2 * itemsPerPage(), std::ssize(_rendererPool)); ++slot) {
        // The page boundary may have moved, so the links are made anew: going from 4 to 3 items a
        // page, slot 3 now begins the second page and must lose its predecessor.
        _rendererPool[slot]->setPreviousRenderer(slot % itemsPerPage() ? _rendererPool[slot - 1] : nullptr);
        _rendererPool[slot]->setPosition(positionOf(slot));
    }
    calculatePageSize();
    // Needed even after calculatePageSize(), which doesn't refill the rows if the page size stayed
    // the same.
    updateData();
}

void ListControl::setControlClass(RowClass rowClass) {
    if (rowClass == _controlClass) return;
    _controlClass = rowClass;
    eachRenderer([&](ListRenderer& renderer) { renderer.setController(rowClass ? rowClass() : nullptr); });
}

void ListControl::setModelRenderer(const std::string& model) {
    if (model == _modelRenderer) return;
    _modelRenderer = model;
    eachRenderer([&](ListRenderer& renderer) { renderer.setModel(model); });
    calculatePageSize();
}

ListControl& ListControl::updateListNew(RowClass rowClass, const std::string& model) {
    for (const auto& renderer : std::exchange(_rendererPool, {})) renderer->dispose();
    // Cleared so that the new rows are made without controllers, and so that setControlClass()
    // below doesn't return early when the class is the same as before. Controllers then meet rows
    // that are measured and filled.
    _controlClass = nullptr;
    _modelRenderer = model;
    updateNeededRenderers();
    calculatePageSize();
    updateData();
    setControlClass(rowClass);
    return *this;
}

void ListControl::setControlSignal(const Ref<ListSignal>& signal) {
    if (signal == _controlSignal) return;
    _controlSignal = signal;
    eachRenderer([&](ListRenderer& renderer) { renderer.setSignal(signal); });
}

void ListControl::setRendererContext(const Value& context) {
    if (context == _rendererContext) return;
    _rendererContext = context;
    eachRenderer([&](ListRenderer& renderer) { renderer.setContext(context); });
}

// Pages

double ListControl::extentOf(int slots, double (ListRenderer::*edge)() const) const {
    // Takes the farthest edge, not a sum of sizes, so rows may stand side by side or in several
    // lines.
    double extent = 0;
    for (int slot = 0; slot < std::min<int>(slots, std::ssize(_rendererPool)); ++slot)
        extent = std::max(extent, (*_rendererPool[slot].*edge)());
    return extent;
}

void ListControl::calculatePageSize() {
    // Without rows or a model there is nothing to measure, and the measured size falls back to 0.
    if (_rendererPool.empty() || _modelRenderer.empty()) {
        _measuredPageWidth = _measuredPageHeight = 0;
        return;
    }
    const int width = toInt32(roundHalfUp(extentOf(itemsPerPage(), &ListRenderer::viewRight)));
    const int height = toInt32(roundHalfUp(extentOf(itemsPerPage(), &ListRenderer::viewBottom)));
    // Both sizes are stored before the test, so the one across the scroll axis is kept up to date
    // although only a change along the axis lays the rows out again.
    const bool isWider = std::exchange(_measuredPageWidth, width) != width;
    const bool isHigher = std::exchange(_measuredPageHeight, height) != height;
    if (!(isHorizontal() ? isWider : isHigher)) return;
    passListProperties();
    updateData();
}

void ListControl::passListProperties() {
    eachRenderer([&](ListRenderer& renderer) { renderer.setListProperties(pageWidth(), pageHeight(), orientation()); });
}

// Zero-based: 9 items at 4 a page give 8 / 4 = 2, and 8 items give 1.
int ListControl::lastPage() const {
    return _dataProvider && _dataProvider->length() > 0 ? (_dataProvider->length() - 1) / itemsPerPage() : 0;
}

int ListControl::page() const {
    if (pageSize() <= 0) return 0;
    const int end = maxScrollPosition();
    // A cropped end may lie within the page before the last. With 9 items, 4 a page of 200 and a
    // last row of 50, the end is 250; the division below would say page 1, but the last page, 2,
    // is showing.
    if (_cropLastPage && end != 0 && scrollPosition() == end) return lastPage();
    return toInt32(std::floor(scrollPosition() / pageSize()));
}

double ListControl::lastPageSize() const {
    if (!_dataProvider || _dataProvider->length() == 0) return 0;
    // Items on the last page: 9 at 4 a page leave 1, while 8 leave a full 4, not 0. Their extent
    // is measured on the first rows of the pool.
    const int rows = (_dataProvider->length() - 1) % itemsPerPage() + 1;
    return extentOf(rows, isHorizontal() ? &ListRenderer::viewRight : &ListRenderer::viewBottom);
}

double ListControl::listSize() const {
    const int length = _dataProvider ? _dataProvider->length() : 0;
    // Never more than one page: 3 items at 4 a page of 200 take 150.
    return pageSize() * std::min(length, itemsPerPage()) / itemsPerPage();
}

void ListControl::calculateMaxScrollPosition() {
    // With 9 items, 4 a page of 200 and a last row of 50, the cropped sum is 200 + 50 = 250, the
    // uncropped one 2 * 200 = 400. A viewport of 150 then adds 50 to either, so the end of the
    // page can be reached.
    const double rows = _cropLastPage ? (lastPage() - 1) * pageSize() + lastPageSize() : lastPage() * pageSize();
    const int end = std::max(toInt32(std::trunc(rows) + roundHalfUp(pageSize() - viewportSize())), 0);
    // Must be read before keepMeasuredMax() gets the new end, or the comparison would no longer
    // tell where the list stood.
    const bool wasAtEnd = scrollPosition() > 0 && scrollPosition() == maxScrollPosition();
    const bool hasOtherEnd = keepMeasuredMax(end);
    const double pitch = pageSize() / itemsPerPage(), pitchBefore = std::exchange(_pitch, pitch);
    const bool hasOtherPages = std::exchange(_laidOutPageSize, pageSize()) != pageSize();
    if (!hasOtherEnd && !hasOtherPages) return;

    // Pages have no rows to spare, so the same items must stay in view.
    int position = scrollPosition();
    // The old pitch turns the position into a row, and the new page size turns that row's page
    // back into a position. At 450 with a pitch of 50 it is row 9, on page 2 of 4 rows each; with
    // pages of 240 the list moves to 480.
    if (hasOtherPages && !doubleRenderers() && pitchBefore > 0 && pitch > 0)
        position = wasAtEnd ? end : toInt32(toInt32(roundHalfUp(position / pitchBefore)) / itemsPerPage() * pageSize());
    // If items are added while the list is at a cropped end, the position stays but is no longer
    // the end. isAtCroppedEnd() recognises it by this value, so the rows keep their items.
    if (wasAtEnd) _formerEnd = position;
    if (position != scrollPosition() || position > end) setScrollPosition(position);
    // firstIndex() depends on the end as well, so the rows may need other items even where the
    // position hasn't moved.
    if (!doubleRenderers() && scrollPosition() > 0) updateData();
    // Comes last, so listeners find position and rows already adjusted.
    if (hasOtherEnd) onMaxScrollPositionChanged().dispatch();
}

// The list itself passes its end to keepMeasuredMax() instead.
void ListControl::setMaxScrollPosition(int) { throw UIError("List calculates its own maxScrollPosition."); }

void ListControl::setCropLastPage(bool crop) {
    if (crop == _cropLastPage) return;
    _cropLastPage = crop;
    calculateMaxScrollPosition();
    updateData();
}

void ListControl::setPageWidth(int width) {
    width = NumberUtils::maxFastInt(width, -1);
    if (width == pageWidth()) return;
    Scroller::setPageWidth(width);
    calculateMaxScrollPosition();
    passListProperties();
}

void ListControl::setPageHeight(int height) {
    height = NumberUtils::maxFastInt(height, -1);
    if (height == pageHeight()) return;
    Scroller::setPageHeight(height);
    calculateMaxScrollPosition();
    passListProperties();
}

void ListControl::setScrollMode(const std::string& mode) {
    if (mode == scrollMode()) return;
    Scroller::setScrollMode(mode);
    // Comes first, because updateData() only fills the rows that exist.
    updateNeededRenderers();
    updateData();
}

void ListControl::setOrientation(const std::string& orientation) {
    if (orientation == this->orientation()) return;
    Scroller::setOrientation(orientation);
    passListProperties();
}

void ListControl::setNativeWidth(double width) {
    Scroller::setNativeWidth(width);
    // Works with the new width, so it must follow the call to the base. It may change how many
    // rows make a page, which the measuring below depends on.
    if (_fitPage) updatePositions();
    eachRenderer([&](ListRenderer& renderer) { renderer.setViewportWidth(width); });
    calculatePageSize();
    passListProperties();
}

void ListControl::setNativeHeight(double height) {
    Scroller::setNativeHeight(height);
    eachRenderer([&](ListRenderer& renderer) { renderer.setViewportHeight(height); });
    calculatePageSize();
    passListProperties();
}

// Scrolling

void ListControl::onScrolled(bool toAnotherPage) {
    // Without double renderers a move within the page leaves the rows as they are.
    if (toAnotherPage || doubleRenderers()) updateData();
}

bool ListControl::isAtCroppedEnd(double position) const {
    if (!_cropLastPage || doubleRenderers()) return false;
    return position == _formerEnd || position - lastPageSize() > maxScrollPosition() - pageSize();
}

/// How far the rows are shifted from their place on the page.
double ListControl::shiftAt(double position) const {
    const int end = maxScrollPosition();
    if (pageSize() <= 0) return 0;
    // Past the end the excess is added to the shift at the end, so it can't wrap into another
    // page: with pages of 200 and the end at 350, position 410 gives 60 + 150 = 210, where the
    // remainder alone would be 10. The inner call gets the end itself, so it goes no deeper.
    if (position > end) return position - end + shiftAt(end);
    // At a cropped end firstIndex() already begins with the right row, so no shift is left. Before
    // the start the remainder is negative, -30 for -30, and the rows move the other way.
    return isAtCroppedEnd(position) ? 0 : std::fmod(position, pageSize());
}

void ListControl::placeContent() {
    // firstIndex() works with scrollPosition(), but the shift follows the wild position.
    const double shift = shiftAt(wildScrollPosition());
    moveViewport(shift);
    const int reach = toInt32(std::ceil(shift));  // a sliver of a row is seen, too
    eachRenderer([&](ListRenderer& renderer) { renderer.setScrollOffset(reach); });
}

const ClassTable& ListControl::classTable() {
    // Created through madeWithFactory, as the list needs a factory for the nested views of its
    // rows.
    static const ClassTable table =
        ClassTable::of<ListControl>("List", Scroller::classTable())
            .property("cropLastPage", "Bool", &ListControl::cropLastPage, &ListControl::setCropLastPage)
            .property("fitPage", "Bool", &ListControl::fitPage, &ListControl::setFitPage)
            .property("rendererPositions", "Array<Position>", &ListControl::rendererPositions,
                      &ListControl::setRendererPositions)
            .signal("controlSignal", "UISignal<Dynamic>")
            .property("dataProvider", "ListProvider", &ListControl::dataProvider, &ListControl::setDataProvider)
            .signal("controlClass", "Class<Dynamic>")
            .property("modelRenderer", "String", &ListControl::modelRenderer, &ListControl::setModelRenderer)
            .property("rendererContext", "Dynamic", &ListControl::rendererContext, &ListControl::setRendererContext)
            .creatable(madeWithFactory<ListControl>);
    return table;
}

}  // namespace brinvale
