#pragma once

#include <string>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class Button;

struct ErrorScreenData {
    std::string title, text;
    bool reloadApp = true;  ///< otherwise the button only closes the window
};

/// Tells of an error. It works in a game that has stopped.
class ErrorScreenControl : public ViewController<ErrorScreenData> {
public:
    void init() override;
    void start() override;
    void close() override;

private:
    void setData(const ErrorScreenData& data) override;
    void confirm();

    Component<Button> _btnReload;
    Component<IHaveText> _lblTitle, _lblText;
};

}  // namespace brinvale
