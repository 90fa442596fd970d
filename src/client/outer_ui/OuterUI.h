#pragma once

#include <string>

#include "base/Signal.h"

namespace brinvale {

class BaseViewController;
class Error;
class OuterUIScreen;
class UIFactory;

/// The interface that stands before the game: the factory that its screens are built with, and the way to every error
/// screen. There is one from the start-up step that has loaded its package until the run ends.
class OuterUI : public Object {
public:
    static constexpr std::string_view DEFAULT_PRELOADER = "outer-ui.zip";

    /// Takes a factory that is ready, on the display list, and becomes the instance.
    explicit OuterUI(Ref<UIFactory> factory) : _factory(std::move(factory)) {}
    void init() override;

    /// nullptr while there is none.
    static OuterUI* instance();

    UIFactory& factory() const { return *_factory; }

    /// As IGame's.
    void showErrorScreen(const Error* cause, const std::string& errorInfo);
    void showErrorScreenWithData(const std::string& title, const std::string& text, bool reloadApp = true);
    void hideErrorScreen();
    /// Lets the next error show a screen again.
    void markErrorScreenAsClosed() { _isErrorShown = false; }
    BrinvaleSignal<> showErrorSignal;

protected:
    void onDispose() override;

private:
    bool showErrorWindow(const std::string& title, const std::string& text, bool reloadApp);

    Ref<UIFactory> _factory;
    bool _isErrorShown = false;
    Weak<BaseViewController> _errorWindow;
    Ref<OuterUIScreen> _errorScreen;
};

}  // namespace brinvale
