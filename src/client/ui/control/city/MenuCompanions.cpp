#include "client/ui/control/city/MenuCompanions.h"

#include "client/config/GameContext.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/render/city/CityScreen.h"
#include "client/ui/control/pieces/Box.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

namespace {

constexpr double OVERLAY_FADE_SECONDS = 0.4;
constexpr int HAND_PASSES = 3;
constexpr Point HAND_FINGERTIP{0.36, 0.04};  // as fractions of its picture

}  // namespace

void BuildingOverlay::init() {
    bind("grpRoot", _grpRoot);
    bind("imgCenter", _imgCenter);
    bind("imgLeft", _imgLeft);
    bind("imgRight", _imgRight);
    bind("imgTop", _imgTop);
    bind("imgBottom", _imgBottom);
    bind("imgRing", _imgRing);
    bind("grpArrows", _grpArrows);
}

void BuildingOverlay::fill() { _grpArrows->setVisible(building()->isOnGrid()); }

void BuildingOverlay::updateSize(const IBaseControl& menu, double ringSize, double scale) {
    const BuildingModel& house = *building();
    const CityScreen& city = context().cityScreen();
    const auto band = [scale](int iso) { return std::ceil(std::max(iso, 0) * scale); };
    const double width = menu.width(), height = menu.height();
    const double left = band(house.left()), right = band(city.width() - house.right());
    const double top = band(house.top()), bottom = band(city.height() - house.bottom());

    _grpRoot->setWidth(width);
    _grpRoot->setHeight(height);
    setBox(*_imgCenter, {0, 0, width, height});
    setBox(*_imgLeft, {-left, 0, left, height});
    setBox(*_imgRight, {width, 0, right, height});
    setBox(*_imgTop, {-left, -top, left + width + right, top});
    setBox(*_imgBottom, {-left, height, left + width + right, bottom});
    _imgRing->setWidth(ringSize);
    _imgRing->setHeight(ringSize);
    _grpArrows->setWidth(house.look().isoWidth * scale);
    _grpArrows->setHeight(house.look().isoHeight * scale);
}

void BuildingOverlay::show() {
    _grpRoot->setVisible(true);
    _grpRoot->setAlpha(0);
    fade(1);
}

void BuildingOverlay::fade(double alpha) {
    tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(dynamic_cast<UIControl*>(&*_grpRoot)), alpha,
                OVERLAY_FADE_SECONDS, easing::cubicOut,
                {.onComplete = on(this, "faded", [this] { _grpRoot->setVisible(_grpRoot->alpha() > 0); })});
}

void BuildingHand::init() {
    bind("grpRoot", _grpRoot);
    bind("imgHand", _imgHand);
}

void BuildingHand::stop() {
    if (_pass) _pass->stop();
    ViewController::stop();
}

void BuildingHand::setData(const BuildingHandData&) {
    hide();
    _showCount = 0;
}

void BuildingHand::updateSize(const IBaseControl& menu) {
    _grpRoot->setWidth(menu.width());
    _grpRoot->setHeight(menu.height());
}

Point BuildingHand::placeOver(const IBaseControl& control) const {
    const Point middle = control.localToGlobal({control.width() / 2, control.height() / 2});
    const Point origin = _grpRoot->localToGlobal({});
    return {middle.x - origin.x - HAND_FINGERTIP.x * _imgHand->width(),
            middle.y - origin.y - HAND_FINGERTIP.y * _imgHand->height()};
}

void BuildingHand::show() {
    hide();
    if (_showCount >= HAND_PASSES) return;
    ++_showCount;
    const Point from = placeOver(*data().from), to = placeOver(*data().to);
    auto* const hand = dynamic_cast<UIControl*>(&*_imgHand);
    hand->setVisible(true);
    hand->setAlpha(1);
    hand->setX(from.x);
    hand->setY(from.y);
    const TweenStep glide{{{tweened<&UIControl::x, &UIControl::setX>(hand), to.x},
                           {tweened<&UIControl::y, &UIControl::setY>(hand), to.y}},
                          1,
                          easing::cubicIn};
    const TweenStep fade{{{tweened<&UIControl::alpha, &UIControl::setAlpha>(hand), 0}}, 0.3, easing::linear};
    _pass = tweens().sequence({glide, TweenStep::pause(0.3), fade}, {.onComplete = on<&BuildingHand::show>(this)});
}

void BuildingHand::hide() {
    _imgHand->setVisible(false);
    if (_pass) std::exchange(_pass, nullptr)->stop();
}

}  // namespace brinvale
