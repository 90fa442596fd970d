#pragma once

#include <string>

#include "base/Signal.h"

namespace brinvale {

/// A network of advertising videos that reward those who watch to the end.
class VideoExtension : public Object {
public:
    /// Starts it for rewarded videos alone; it keeps track of the connection by itself.
    virtual void start(const std::string& applicationKey) = 0;
    virtual std::string version() const = 0;
    virtual void setActive(bool active) = 0;
    virtual bool isReady() const = 0;
    virtual void show(const std::string& placement) = 0;

    UISignal1<bool> onAvailabilityChanged;
    UISignal0 onOpened;
    /// In either order; a video that is closed early has no reward.
    UISignal0 onRewarded, onClosed;
    UISignal2<const std::string&, const std::string&> onShowFailed;  ///< code, description
};

}  // namespace brinvale
