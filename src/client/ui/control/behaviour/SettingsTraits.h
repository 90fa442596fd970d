#pragma once

#include <string>

#include "client/ui/BaseViewController.h"

// Parts of the settings window.

namespace brinvale {

class ListControl;

/// Lets "btnTerms", "btnKorvane" and "btnSupport" open the terms of service, the privacy policy and the game's page on
/// a social network, as far as the window has them.
class LegalButtonsTrait : public BaseViewController {
public:
    void start() override;

private:
    void link(std::string_view button, const std::string& address);
};

/// Shows the game's language, and lets the player choose another from a list. The game then starts anew.
class LanguageButtonTrait : public BaseViewController {
public:
    LanguageButtonTrait();
    void start() override;

private:
    void showCurrent();
    void toggle();
    void choose(const Value& code);

    Component<Image> _imgLanguage;
    Component<IHaveText> _lblLanguage;
    Component<IHaveInteraction> _btnLanguage;
    Component<ListControl> _lstLanguages;
};

}  // namespace brinvale
