#pragma once

#include <string>

#include "base/Signal.h"

namespace brinvale {

class Bitmap;
class TrackingService;

struct NewsWindowData {
    std::string defId;  ///< empty for the general page
};

/// The game's contact with the life of the program: whether it can be seen, and what a long absence means.
class IAppService : public Object {
public:
    /// In the foreground. A window that has only lost the focus still is.
    virtual bool isActive() const = 0;
    bool render() const { return isActive(); }
    /// Back in the foreground without a restart, while the watch is on.
    UISignal0 onActivated;

    /// While the watch is on, sound pauses in the background and a long absence ends the run. It is off at first, and
    /// while the player signs in outside the game.
    virtual void watchOn() = 0;
    virtual void watchOff() = 0;

    /// Restarts the game, in a later turn.
    virtual void reload() = 0;

    /// Without an id, the general page.
    virtual void openNews(const std::string& defId = {}) = 0;
    virtual void setUpdateNewsCountCallback(const Callback<int>& callback) = 0;
    /// A phone is always on the full screen.
    virtual void toggleFullscreen() = 0;
    /// The whole window, blurred, on the next frame.
    virtual void getScreenshot(const Callback<const Ref<Bitmap>&>& callback) = 0;

    virtual TrackingService& tracking() const = 0;
    /// The screen has a notch.
    virtual bool isIPhoneX() const = 0;
    /// Gives the server the token for push notifications; once a run.
    virtual void requestPushNotificationToken() = 0;
};

}  // namespace brinvale
