/*
 * Holds callbacks that open windows until the context has windows, then runs them in the order
 * they came. A ticker on the synchronized clock keeps trying until then. The rating box joins the
 * same queue, after its delay and once the city is rendered.
 */
#include "client/controller/Announcer.h"

#include "base/ProcessState.h"
#include "base/Uncaught.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

namespace {

struct RatingAsked {
    bool wasAsked = false;
};

}  // namespace

void Announcer::announce(std::function<void(IWindows&)> open) {
    _waiting.push_back(std::move(open));
    if (context().windows())
        deliver();
    else
        context().synchronizedTime().addTicker(on<&Announcer::deliver>(this));
}

void Announcer::deliver() {
    IWindows* const windows = context().windows();
    if (!windows) return;
    context().synchronizedTime().removeTicker(on<&Announcer::deliver>(this));
    // The queue is swapped for an empty one before the callbacks run, so a callback that announces
    // something can't change the vector being walked.
    for (const auto& open : std::exchange(_waiting, {})) guarded([&] { open(*windows); });
}

void Announcer::askForRating(std::int32_t delay) {
    if (delay > 0)
        context().synchronizedTime().addTrigger(on<&Announcer::showRateBox>(this), delay);
    else
        showRateBox();
}

void Announcer::showRateBox() {
    const ICityView* city = context().cityView();
    if (!city || !city->isRendered())
        return context().sharedDispatcher().goToCity.addOnce(on<&Announcer::showRateBox>(this));
    // The flag is set as it is read, so a second request ends here.
    if (std::exchange(ProcessState::of<RatingAsked>().wasAsked, true)) return;
    announce([](IWindows& windows) { windows.lazyShow(UIView::RATE, WindowLayer::RATE_BOX); });
}

}  // namespace brinvale
