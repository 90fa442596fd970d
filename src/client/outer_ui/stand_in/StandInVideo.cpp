/*
 * Plays a pretend video: show() opens a screen whose bar grows by the length of each frame. A full
 * bar dispatches onRewarded and then onClosed, while the close button dispatches onClosed alone.
 */
#include "client/outer_ui/stand_in/StandInVideo.h"

#include "client/outer_ui/OuterUIScreen.h"
#include "platform/Platform.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

/// Runs while the game is in the foreground. Whoever closes it early gets no reward.
class VideoScreen : public OuterUIScreen {
public:
    explicit VideoScreen(StandInVideo& video) : OuterUIScreen("standInVideo"), _video(video) {
        bind("pbTime", _pbTime);
        bind("btnClose", _btnClose);
    }

protected:
    void start() override {
        _pbTime->setMax(StandInVideo::LENGTH_MS);
        _pbTime->setValue(0);
        mapButton(_btnClose, on<&VideoScreen::close>(this));
        platform().loop().onFrame.add(on<&VideoScreen::play>(this));
    }

    void onDispose() override {
        // Takes back what start() added, so that no frame reaches a closed screen.
        if (view()) platform().loop().onFrame.remove(on<&VideoScreen::play>(this));
        OuterUIScreen::onDispose();
    }

private:
    void play(int millis) {
        // Time counts only while the video is active. With frames of 16 ms, the 188th such frame
        // brings the bar to its end.
        if (_video.isActive()) _pbTime->setValue(_pbTime->value() + millis);
        if (_pbTime->value() < StandInVideo::LENGTH_MS) return;
        _video.onRewarded.dispatch();
        close();
    }

    void close() {
        dispose();
        _video.onClosed.dispatch();
    }

    StandInVideo& _video;  // holds this
    Component<IHaveProgress> _pbTime;
    Component<IHaveInteraction> _btnClose;
};

void StandInVideo::show(const std::string&) {
    _screen = make<VideoScreen>(*this);
    const auto tell = [this] {
        _screen->view() ? onOpened.dispatch() : onShowFailed.dispatch("0", "There is no screen to show it on.");
    };
    // The delay of zero lets show() return before its listeners hear of the result.
    platform().timers().after(0, on(_screen.get(), "opened", tell));
}

}  // namespace brinvale
