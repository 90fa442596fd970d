/*
 * Keeps the view of one row in its place and runs the row's controller while the view can be seen.
 * A changed place, viewport, page or scroll offset leads to calculatePosition(), which lays the
 * view out and finds whether it is in sight. A new item comes in through setIndex(). Both paths
 * meet in updateVisibility(), which starts or stops the controller; the item then goes on to it
 * through passItem().
 */
#include "ui/lists/ListRenderer.h"

#include "ui/lists/Scroller.h"

namespace brinvale {

// Hidden to agree with _isVisible, since updateVisibility() does nothing while that flag stays the
// same.
ListRenderer::ListRenderer(const Ref<NestedView>& view) : _view(view) { view->setVisible(false); }

void ListRenderer::onDispose() {
    // The controller ends first, while the view it was given is not yet disposed.
    endController();
    _view->dispose();
    _context = {};
}

// Place

void ListRenderer::setPosition(const Ref<Position>& position) {
    _position = position;
    calculatePosition();
}

void ListRenderer::setListProperties(double pageWidth, double pageHeight, const std::string& orientation) {
    const bool isRow = orientation == Scroller::HORIZONTAL;
    // Only the page's extent along the orientation enters the layout, so a change of the other one
    // is stored without a new pass.
    const bool hasChanged =
        orientation != _orientation || (isRow ? pageWidth != _pageWidth : pageHeight != _pageHeight);
    _pageWidth = pageWidth;
    _pageHeight = pageHeight;
    _orientation = orientation;
    if (hasChanged) calculatePosition();
}

double ListRenderer::viewX() const {
    if (!_position) return 0;
    if (_position->x() != Position::DEFAULT_VALUE)
        return _position->percentX() ? _viewportWidth / 100 * _position->x() : _position->x();
    // Without an x of its own the row begins where the previous one ends, which may in turn ask
    // the one before it. Page offsets stay out of this chain, and its first row begins at 0.
    const auto previous = _previous.lock();
    return previous ? previous->viewRight() : 0;
}

double ListRenderer::viewY() const {
    if (!_position) return 0;
    if (_position->y() != Position::DEFAULT_VALUE)
        return _position->percentY() ? _viewportHeight / 100 * _position->y() : _position->y();
    const auto previous = _previous.lock();
    return previous ? previous->viewBottom() : 0;
}

void ListRenderer::calculatePosition() {
    if (!_position) return;
    const bool isRow = _orientation == Scroller::HORIZONTAL, isColumn = _orientation == Scroller::VERTICAL;
    if (isRow || isColumn) {
        // A position with offset 1, x 20 and a page width of 300 puts the view at 320.
        _view->setX(viewX() + (isRow ? _pageWidth * _position->offset() : 0));
        _view->setY(viewY() + (isColumn ? _pageHeight * _position->offset() : 0));
    }
    if (_position->width() != Position::DEFAULT_VALUE) _view->setWidth(_viewportWidth * _position->width() / 100);
    if (_position->height() != Position::DEFAULT_VALUE) _view->setHeight(_viewportHeight * _position->height() / 100);

    // What has gone out at the start of the page still counts, so that rows don't stop and start with every pixel.
    const double right = _viewportWidth + (isRow ? _scrollOffset : 0);
    // With a viewport of 300 scrolled by 40, a horizontal row at 320 is in sight, as 320 is below
    // 340.
    const double bottom = _viewportHeight + (isColumn ? _scrollOffset : 0);
    _isInSight = _view->x() < right && _view->x() + _view->width() >= 0 && _view->y() < bottom &&
                 _view->y() + _view->height() >= 0;
    updateVisibility();
}

void ListRenderer::updateVisibility() {
    const bool visible = _isInSight && _index != EMPTY;
    if (visible == _isVisible) return;
    // Stored before the controller is called, so that a call back into this method finds the new
    // state and returns.
    _isVisible = visible;
    const auto controller = _controller;
    if (!controller) return _view->setVisible(visible);
    if (visible) {
        controller->setStarted(true);
        _view->setVisible(true);
        controller->setViewVisible(true);
        controller->start();
    } else {
        controller->stop();
        controller->setStarted(false);
        _view->setVisible(false);
        controller->setViewVisible(false);
    }
}

// The row

void ListRenderer::setIndex(int index, const Value& item, bool forceUpdate) {
    if (index == _index && item == _item && !forceUpdate) return;
    _index = index;
    _item = item;
    // This comes before the item is passed: a row whose slot becomes empty is stopped first, and
    // passItem() then doesn't start it again.
    updateVisibility();
    passItem();
}

void ListRenderer::passItem() {
    const auto controller = _controller;
    if (!controller) return;
    // Asked before the stop below clears it. A started row is stopped while its item changes and
    // started again with the new one; a stopped row only gets the data.
    const bool wasStarted = controller->isStarted();
    controller->setDataInternal(_item);
    if (wasStarted) {
        controller->stop();
        controller->setStarted(false);
    }
    controller->setIndex(_index);
    controller->setData(_item);
    if (!wasStarted || controller != _controller) return;  // the row may have closed its own list
    controller->setStarted(true);
    controller->start();
}

void ListRenderer::setController(const Ref<BaseListController>& controller) {
    if (controller == _controller) return;
    endController();
    _controller = controller;
    if (!controller) return;
    // Without a model there is no view to attach yet; setModel() does it later.
    if (!_model.empty()) attachView();
    if (_signal) controller->setSignal(_signal);
    if (!_context.isNone()) controller->setContext(_context);
    passItem();
}

void ListRenderer::endController() {
    // The member is empty before the controller's last calls run, so a nested call can't end it
    // twice.
    if (const auto controller = std::exchange(_controller, nullptr)) end(*controller);
}

void ListRenderer::end(BaseListController& controller) {
    if (controller.isStarted()) {
        controller.stop();
        controller.setStarted(false);
    }
    controller.destroy();
    controller.setDisposed();
}

void ListRenderer::setModel(const std::string& model) {
    if (model == _model) return;
    _model = model;
    const auto controller = _controller;
    const bool wasStarted = controller && controller->isStarted();
    // The same controller is ended on the old view and created again on the new one, so whatever
    // it sets up in create() must bear being repeated.
    if (controller && controller->isCreated()) end(*controller);
    _view->setModelName(model);
    if (!controller || controller != _controller) return;
    attachView();
    if (!wasStarted) return;
    controller->setStarted(true);
    controller->start();
}

void ListRenderer::attachView() {
    _controller->setView(_view);
    _controller->setCreated();
    _controller->create();
}

void ListRenderer::setSignal(const Ref<ListSignal>& signal) {
    _signal = signal;
    if (_controller) _controller->setSignal(signal);
}

void ListRenderer::setContext(const Value& context) {
    if (context == _context) return;
    _context = context;
    if (_controller) _controller->setContext(context);
}

}  // namespace brinvale
