#pragma once

#include "client/outer_ui/OuterUIScreen.h"

namespace brinvale {

class Button;
class IHaveText;

/// Tells of an error while the game's own window for it can't be shown. Its button closes it, and restarts the game
/// unless it was told not to.
class PrettyErrorScreen : public OuterUIScreen {
public:
    PrettyErrorScreen(std::string title, std::string text, bool reloadGame = true);

protected:
    void start() override;

private:
    void confirm();

    std::string _title, _text;
    bool _reloadGame;
    Component<IHaveText> _lblTitle, _lblText;
    Component<Button> _btnReload;
};

}  // namespace brinvale
