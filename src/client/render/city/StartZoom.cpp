/*
 * Sets the screen's chosen zoom far out and tweens it closer until the tween completes or
 * something is clicked. Both lead to finish, which disposes of the object, stopping the tween,
 * before it tells the dispatcher.
 */
#include "client/render/city/StartZoom.h"

#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/render/BaseScreen.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double START_ZOOM_BEGIN = 0.48, START_ZOOM_END = 0.78;
constexpr double START_ZOOM_DELAY = 1, START_ZOOM_DURATION = 3;

}  // namespace

void StartZoom::start() {
    _screen.setChosenZoom(START_ZOOM_BEGIN);
    // Starting at -1 of 3 holds the tween back by 1, so it ends 4 after the start.
    _descent = tweens().to(tweened<&BaseScreen::chosenZoom, &BaseScreen::setChosenZoom>(&_screen), START_ZOOM_END,
                           START_ZOOM_DURATION, easing::sineOut,
                           {.passed = -START_ZOOM_DELAY, .onComplete = on<&StartZoom::finish>(this)});
    context().sharedDispatcher().interactableClicked.addOnce(on<&StartZoom::finish>(this));
}

void StartZoom::finish() {
    dispose();
    context().sharedDispatcher().startZoomFinished.dispatch();
}

void StartZoom::onDispose() { _descent->stop(); }

}  // namespace brinvale
