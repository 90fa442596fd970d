#pragma once

#include <optional>
#include <string>

#include "base/Error.h"
#include "base/Signal.h"

namespace brinvale {

/// A page of the system's own browser engine that lies over the game. It goes when it is disposed.
class WebView : public Object {
public:
    /// The page is about to go somewhere else.
    struct Navigation {
        std::optional<std::string> location;
        bool isPrevented = false;
    };

    virtual void load(const std::string& address) = 0;
    /// In pixels of the stage.
    virtual void setViewport(double x, double y, double width, double height) = 0;

    UISignal0 onComplete;  ///< a page has loaded
    UISignal1<Navigation&> onLocationChanging;
    UISignal1<const Error&> onError;
};

/// The extension of a device that has web views.
class WebViewExtension : public Object {
public:
    /// On the stage, and without a size yet.
    virtual Ref<WebView> open() = 0;
};

}  // namespace brinvale
